const rate = 22050

/** One strike of a soft bar: a bright start that dies away first, then the tone itself. */
interface Strike {
  /** In seconds. */
  at: number
  frequency: number
  /** The tone slides there while it sounds. */
  slideTo?: number
  loudness: number
  /** Seconds until hardly anything is left. */
  length: number
}

const strikeAt = (time: number, { at, frequency, slideTo = frequency, loudness, length }: Strike) => {
  const age = time - at
  if (age < 0 || age > length) return 0
  const phase = 2 * Math.PI * (frequency * age + ((slideTo - frequency) * age * age) / (2 * length))
  const attack = Math.min(age / 0.004, 1)
  const release = Math.min((length - age) / 0.02, 1)
  const body = Math.sin(phase) * Math.exp((-5 * age) / length)
  const brightness = 0.25 * Math.sin(4 * phase) * Math.exp((-16 * age) / length)
  return loudness * attack * release * (body + brightness)
}

/** A WAV file, one channel of 16 bits. */
function wave(strikes: readonly Strike[]): Buffer {
  const seconds = Math.max(...strikes.map(({ at, length }) => at + length))
  const samples = Math.ceil(seconds * rate)
  const file = Buffer.alloc(44 + samples * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + samples * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples * 2, 40)
  for (let i = 0; i < samples; i++) {
    const value = strikes.reduce((sum, strike) => sum + strikeAt(i / rate, strike), 0)
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value)) * 32767), 44 + i * 2)
  }
  return file
}

/** A message has come: two notes, a fourth up. */
export const receiveTone = () =>
  wave([
    { at: 0, frequency: 784, loudness: 0.4, length: 0.4 },
    { at: 0.09, frequency: 1046.5, loudness: 0.45, length: 0.5 },
  ])

/** A message has gone: one short note that lifts off. */
export const sendTone = () => wave([{ at: 0, frequency: 520, slideTo: 1040, loudness: 0.4, length: 0.18 }])
