/** For a long pattern that is written on several lines. Removes the line breaks and the indents. */
export function joinPatternLines({ raw }: TemplateStringsArray, ...values: readonly string[]): string {
  return raw.map((text, at) => text.replace(/\n\s*/g, '') + (values[at] ?? '')).join('');
}
