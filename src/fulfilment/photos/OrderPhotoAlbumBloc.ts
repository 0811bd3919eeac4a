import { BehaviorSubject } from 'rxjs'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { InitialState, MessageState, ValueState } from '@/core/bloc/states'
import { OrderApi } from '@/orders/OrderApi'
import type { SwitchSetting } from '@/ui/dialogs/ActionSheet'

/** Forbids the photographer to show an album. */
export class ShareRestrictionNotice implements SwitchSetting {
  readonly title = '不允许摄影师分享'
  readonly isOn: BehaviorSubject<boolean>

  constructor(isOn: boolean) {
    this.isOn = new BehaviorSubject(isOn)
  }
}

/** The settings of an order's album. An `UpdateEvent` brings one that was switched; a `MessageState` tells that it was refused. */
export class OrderPhotoAlbumBloc extends AppBloc {
  settings: ShareRestrictionNotice[] = []
  private refusals = 0

  constructor(private readonly orderId: string) {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof LoadEvent) {
      const permission = await OrderApi.fetchAlbumPermission(this.orderId)
      if (permission) this.settings = [new ShareRestrictionNotice(permission.allow_camerist_share === '1')]
      yield new ValueState({ value: this.settings })
    }
    if (event instanceof UpdateEvent) {
      const { isOn }: ShareRestrictionNotice = event.value
      const response = await OrderApi.saveCameristShare(this.orderId, isOn.value ? '1' : '0')
      if (response.ok) return
      // As it was.
      isOn.next(!isOn.value)
      yield new MessageState({ text: response.reason, sequence: ++this.refusals })
    }
  }
}
