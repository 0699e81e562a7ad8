/** Phones have no mouse pointer that could show a tooltip. */
export function hoverTitle(_text: string): object {
  return {};
}
