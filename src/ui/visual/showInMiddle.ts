/** Scrolls a list so that one of its rows stands in the middle. What lies around the list stays where it is. */
export function showInMiddle(list: Element | null, row: Element | null | undefined) {
  if (!list || !row) return
  const frame = list.getBoundingClientRect()
  list.scrollTop += row.getBoundingClientRect().top - frame.top - frame.height / 2
}
