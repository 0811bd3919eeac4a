import { BehaviorSubject, filter, firstValueFrom } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { AppBloc } from './AppBloc'
import { InitialState } from './states'

/**
 * A holder that loads. Each load takes the place of the one before: nobody waits for an answer that he no longer wants.
 * `Load` is what has to be known of one.
 */
export abstract class LoadingBloc<Load extends object> extends AppBloc {
  private readonly loading = new BehaviorSubject<Load | undefined>(undefined)

  constructor() {
    super(new InitialState())
  }

  /** Tells what it finds, unless another load is awaited by then. */
  protected abstract search(load: Load): Promise<void>
  protected abstract fail(load: Load): void

  /** The load on its way. */
  protected get awaited(): Load | undefined {
    return this.loading.value
  }

  /** Ends when nothing is on its way any more: a load that was dropped ends with the one in its place. */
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
