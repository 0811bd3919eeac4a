/*
 * Runs keepLastBundle twice on a temporary folder of empty files, to show which names survive each
 * build.
 */
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { keepLastBundle } from './keepLastBundle'

it('keeps the files of the last whole build beside the new ones, and no older ones', () => {
  const folder = mkdtempSync(join(tmpdir(), 'bundle-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const write = (...names: string[]) => {
    for (const name of names) for (const ending of ['', '.br']) writeFileSync(join(folder, name + ending), '')
    return names
  }
  // Neither the .br copies nor the .last list end in js.
  const found = () => readdirSync(folder).filter((name) => /js$/.test(name))
  // Files of an earlier version, which kept no list.
  write('start-1.js', 'same.js')
  keepLastBundle(folder, write('start-2.js', 'same.js'))
  // Without a list, whatever lies in the folder counts as the previous build, so start-1.js stays.
  expect(found()).toEqual(['same.js', 'start-1.js', 'start-2.js'])
  // A build that failed.
  write('start-3.js')
  keepLastBundle(folder, write('start-4.js', 'same.js'))
  // The list named start-2.js and same.js, so start-1.js and start-3.js are gone.
  expect(found()).toEqual(['same.js', 'start-2.js', 'start-4.js'])
  expect(readdirSync(folder)).toContain('start-2.js.br')
})
