import { BehaviorSubject, filter, firstValueFrom } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { AppBloc } from './AppBloc'
import { sameContent } from './sameContent'
import { InitialState } from './states'

/**
 * A state holder that loads. The latest load wins: answers to earlier ones are ignored, unless nothing is shown yet. `Load` describes one
 * load; its `key` tells what is loaded.
 */
export abstract class LoadingBloc<Load extends { key: unknown }> extends AppBloc {
  private readonly loading = new BehaviorSubject<Load | undefined>(undefined)

  constructor() {
    super(new InitialState())
  }

  /** Fetches, and emits the result if the answer `stillCounts`. */
  protected abstract search(load: Load): Promise<void>
  protected abstract fail(load: Load): void
  protected abstract get hasContent(): boolean

  /** The load that is running. */
  protected get awaited(): Load | undefined {
    return this.loading.value
  }

  /**
   * Whether to show the answer to a load. The latest load always counts. An earlier one of the same key counts if it brings `content` while
   * nothing is shown yet: else each new load would prolong the wait.
   */
  protected stillCounts(load: Load, content: unknown): boolean {
    if (this.awaited === load) return true
    if (!this.awaited || !content || this.hasContent) return false
    return sameContent([load.key], [this.awaited.key])
  }

  /** Resolves when no load is running any more. So a load that was replaced by another one ends together with that. */
  protected async settled() {
    await firstValueFrom(this.loading.pipe(filter((load) => !load)))
  }

  override close() {
    super.close()
    this.loading.next(undefined)
  }

  protected async begin(load: Load) {
    if (this.isClosed) return
    this.loading.next(load)
    try {
      await this.search(load)
    } catch (error) {
      AppLogger.error(error, this.constructor.name)
      if (this.awaited === load) this.fail(load)
    }
    if (this.awaited === load) this.loading.next(undefined)
  }
}
