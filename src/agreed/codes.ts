/*
 * What travels as a code has a name here, and tables have their rows by the names. One that needs a row for each is typed so, as by
 * `EachStatus`: a new code does not compile before it stands there.
 */

type Codes<Name extends string> = Readonly<Record<Name, string>>

type Rows<Name extends string> = { readonly [name in Name]?: unknown }

/** The name of a code, as it comes from outside. */
export const nameOf = <Name extends string>(codes: Codes<Name>, code: unknown): Name | undefined =>
  (Object.keys(codes) as Name[]).find((name) => codes[name] === code)

/** The row of a code. Nothing for one that is none. */
export function rowOf<Name extends string, Table extends Rows<Name>>(
  codes: Codes<Name>,
  table: Table,
  code: unknown,
): Table[Name] | undefined {
  const name = nameOf(codes, code)
  return name && table[name]
}

/** The codes whose rows are meant: all that have one, unless told otherwise. */
export const codesIn = <Name extends string, Table extends Rows<Name>>(
  codes: Codes<Name>,
  table: Table,
  isMeant: (row: Table[Name]) => boolean = (row) => row !== undefined,
): readonly string[] => (Object.keys(codes) as Name[]).filter((name) => isMeant(table[name])).map((name) => codes[name])
