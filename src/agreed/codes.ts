/*
 * The codes in requests and records have names here, and tables use these names as keys. A table that needs a row for every name has
 * a type such as `EachStatus`: a new code does not compile until the table has its row.
 */

type Codes<Name extends string> = Readonly<Record<Name, string>>

type Rows<Name extends string> = { readonly [name in Name]?: unknown }

/** The name of a code. `undefined` for an unknown one. */
export const nameOf = <Name extends string>(codes: Codes<Name>, code: unknown): Name | undefined =>
  (Object.keys(codes) as Name[]).find((name) => codes[name] === code)

/** The row of a code. `undefined` for an unknown one. */
export function rowOf<Name extends string, Table extends Rows<Name>>(
  codes: Codes<Name>,
  table: Table,
  code: unknown,
): Table[Name] | undefined {
  const name = nameOf(codes, code)
  return name && table[name]
}

/** The codes whose rows `isMeant` accepts. By default all that have a row. */
export const codesIn = <Name extends string, Table extends Rows<Name>>(
  codes: Codes<Name>,
  table: Table,
  isMeant: (row: Table[Name]) => boolean = (row) => row !== undefined,
): readonly string[] => (Object.keys(codes) as Name[]).filter((name) => isMeant(table[name])).map((name) => codes[name])
