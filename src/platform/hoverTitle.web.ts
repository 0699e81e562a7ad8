/** Properties for a part that shows a name shortened or not at all: the browser tells it whole on hover. */
export function hoverTitle(text: string): object {
  return { ref: (part: HTMLElement | null) => part?.setAttribute('title', text) };
}
