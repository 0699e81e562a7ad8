/** Phones have no mouse pointer that could show a tooltip. */
export function tooltipProps(_text: string): object {
  return {};
}
