/*
 * Plays connection events to the monitor and records what it publishes.
 */
import { expect, it, vi } from 'vitest'
import { ConnectivityMonitor } from './ConnectivityMonitor'

it('reports each change of the connection once', () => {
  const onLine = vi.spyOn(window.navigator, 'onLine', 'get')
  const changes: string[] = []
  ConnectivityMonitor.changes.subscribe((result) => changes.push(result))
  ConnectivityMonitor.start()
  // The first false publishes "none", the second equals lastResult and is skipped, and true
  // publishes "wifi".
  for (const isOnline of [false, false, true]) {
    onLine.mockReturnValue(isOnline)
    window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'))
  }
  expect(changes).toEqual(['none', 'wifi'])
  expect(ConnectivityMonitor.lastResult).toBe('wifi')
})
