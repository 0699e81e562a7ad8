/** Adds a tooltip with the whole text to a view that shortens or hides the text. */
export function tooltipProps(text: string): object {
  return { ref: (part: HTMLElement | null) => part?.setAttribute('title', text) };
}
