type Letter<Question> = { id: number; question: Question }
type Reply<Answer> = { id: number; answer: Answer } | { id: number; error: Pick<Error, 'name' | 'message'> }

interface Waiting<Answer> {
  resolve(answer: Answer): void
  reject(error: Error): void
}

/** Sends requests to a worker that answers them by `answerQuestions`. */
export class WorkerLink<Question, Answer> {
  private readonly waiting = new Map<number, Waiting<Answer>>()
  private nextId = 1
  /** Set when the worker has stopped: the reason. */
  ended: Error | undefined

  constructor(private readonly worker: Worker) {
    worker.onmessage = ({ data }: MessageEvent<Reply<Answer>>) => {
      const asked = this.waiting.get(data.id)
      this.waiting.delete(data.id)
      if ('error' in data) asked?.reject(Object.assign(new Error(data.error.message), { name: data.error.name }))
      else asked?.resolve(data.answer)
    }
    worker.onerror = (event) => this.end(new Error(event.message || 'The worker could not be loaded'))
  }

  ask(question: Question): Promise<Answer> {
    if (this.ended) return Promise.reject(this.ended)
    return new Promise((resolve, reject) => {
      const id = this.nextId++
      this.waiting.set(id, { resolve, reject })
      this.worker.postMessage({ id, question } satisfies Letter<Question>)
    })
  }

  /** Stops the worker at once. Requests without an answer fail with `reason`. */
  end(reason: Error) {
    this.ended = reason
    this.worker.terminate()
    for (const { reject } of this.waiting.values()) reject(reason)
    this.waiting.clear()
  }
}

/** The worker's side. Requests are not queued: one can begin while an earlier one is still waiting for something. */
export function answerQuestions<Question, Answer>(answer: (question: Question) => Answer | Promise<Answer>) {
  self.onmessage = async ({ data }: MessageEvent<Letter<Question>>) => {
    const { id, question } = data
    try {
      self.postMessage({ id, answer: await answer(question) } satisfies Reply<Answer>)
    } catch (error) {
      const { name, message } = error instanceof Error ? error : new Error(String(error))
      self.postMessage({ id, error: { name, message } } satisfies Reply<Answer>)
    }
  }
}
