/** Phones have no pointer that rests on a shortened name. */
export function hoverTitle(_text: string): object {
  return {};
}
