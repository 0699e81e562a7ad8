/** A long pattern that stands on several lines: their breaks and indents are no part of it. */
export function wrapped({ raw }: TemplateStringsArray, ...places: readonly string[]): string {
  return raw.map((text, at) => text.replace(/\n\s*/g, '') + (places[at] ?? '')).join('');
}
