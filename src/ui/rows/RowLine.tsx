import { isValidElement } from 'react'
import { Text, type TextProps } from '@/ui/Text'

/** A line of a row: a text gets the given look, another view brings its own. */
export function RowLine({ children, ...look }: TextProps) {
  if (isValidElement(children)) return children
  return (
    <Text lines={1} {...look}>
      {children}
    </Text>
  )
}
