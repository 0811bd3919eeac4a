// What the first screen does without.

export const uploads = () => import('@/media/upload/startUploads')

export const voice = async () => (await import('@/media/capture/AudioRecorderManager')).AudioRecorderManager
