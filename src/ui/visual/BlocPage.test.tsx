/*
 * Loads a page again under a filled-in input and checks that its content is hidden meanwhile, not
 * unmounted. The input is uncontrolled, so the typed text lives in the DOM element alone and would
 * be lost with it.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, RefreshEvent } from '@/core/bloc/events'
import { DataState, FlagState, InitialState } from '@/core/bloc/states'
import { BlocPage } from './BlocPage'

class NoteBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    // Brings no data, so the spinner stays until the test itself adds a `LoadEvent`.
    if (event instanceof RefreshEvent) yield new FlagState()
    if (event instanceof LoadEvent) yield new DataState({ data: `note ${event.key}` })
  }
}

it('keeps what was typed into its content while it loads again', async () => {
  const bloc = new NoteBloc()
  const screen = await render(
    <BlocPage
      bloc={bloc}
      loadKey={7}
      buildContent={(state) => <input aria-label={state instanceof DataState ? state.data : ''} />}
    />,
  )
  const field = screen.getByLabelText('note 7')
  await field.fill('typed')
  await bloc.add(new RefreshEvent())
  await expect.element(field).not.toBeVisible()
  await expect.element(screen.getByRole('img', { name: '加载中' })).toBeInTheDocument()
  // The same key again, because `field` finds the input by the label `note 7`.
  await bloc.add(new LoadEvent({ key: 7 }))
  await expect.element(field).toHaveValue('typed')
  await expect.element(field).toBeVisible()
})
