// Services that the first screen does not need: their code is loaded on demand.

export const uploads = () => import('@/media/upload/startUploads')

export const voice = async () => (await import('@/media/capture/AudioRecorderManager')).AudioRecorderManager
