import { AppBloc, type BlocEvent } from './AppBloc'
import { ListUpdateEvent, LoadEvent } from './events'
import { InitialState, ListState, ValueState } from './states'

/**
 * The option that was picked in a form: a `ListUpdateEvent` with a value makes it a `ListState`, one without a value a
 * `ValueState`. Where places are chosen it also holds the phone's own: `LoadEvent({ key: 'refresh_location' })` finds it.
 */
export class OptionSelectBloc<Place extends { city?: string }> extends AppBloc {
  /** None as long as it is unknown. */
  location?: Place

  constructor(private readonly findPlace?: () => Promise<Place | undefined>) {
    super(new InitialState())
  }

  /** For the eye only: requests take the city of `location`. */
  get locationText(): string {
    return this.location?.city || '定位失败'
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof ListUpdateEvent) {
      yield event.list === undefined ? new ValueState() : new ListState({ value: event.list })
    }
    if (event instanceof LoadEvent && event.key === 'refresh_location') {
      this.location = await this.findPlace?.()
      yield new ListState({ value: this.location })
    }
  }
}
