import type { Call } from '../call.ts'
import { optionName } from '../entries/seriesSettings.ts'
import type { Ground } from '../ground.ts'
import { cityOf, nameOf, regionOf } from '../map/divisions.ts'
import { codeOf, isSameRegion } from '../map/isSameRegion.ts'
import type { Account } from '../tables/people.ts'
import { plainText } from './findByWords.ts'
import { readText } from './readKeywords.ts'

const mostNearby = 10

/** First the user of that name, then users with exactly that nickname, then those whose nickname contains it. */
export function searchUsers({ store, relations }: Ground, call: Call): Account[] {
  const text = readText(call, 'keywords')
  const fans = ({ username }: Account) => relations.followersOf.count(username)
  const isCalledSo = ({ nickname }: Account) => plainText(nickname) === text
  return store.tables.accounts
    .all()
    .filter((account) => !account.isBanned)
    .filter(({ username, nickname }) => username === text || plainText(nickname).includes(text))
    .sort(
      (one, other) =>
        Number(other.username === text) - Number(one.username === text) ||
        Number(isCalledSo(other)) - Number(isCalledSo(one)) ||
        Number(other.isPhotographer) - Number(one.isPhotographer) ||
        fans(other) - fans(one),
    )
}

/** Photographers who live or work in a city, with what they offer. */
export function photographersNear({ store, relations }: Ground, city: string) {
  if (nameOf(city) === undefined) return []
  const { name } = cityOf(regionOf(city))
  const seriesOf = ({ username }: Account) =>
    relations
      .entriesOf(username)
      .filter((entry) => entry.kind === 'series')
      .filter((series) => series.isOnSale && !series.isDeleted)
  const isThere = (account: Account) =>
    account.location.split(',').includes(name) ||
    seriesOf(account).some(({ form }) => isSameRegion(codeOf(form.limit), city))
  return store.tables.accounts
    .all()
    .filter((account) => account.isPhotographer && !account.isBanned && isThere(account))
    .sort((one, other) => relations.followersOf.count(other.username) - relations.followersOf.count(one.username))
    .slice(0, mostNearby)
    .map((account) => {
      const styles = seriesOf(account).flatMap(({ form }) => form.style)
      return { nickname: account.nickname, style: [...new Set(styles)].flatMap((code) => optionName(code) ?? []) }
    })
}
