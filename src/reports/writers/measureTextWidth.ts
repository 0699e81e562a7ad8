/** Widths of letters that are narrower or wider than a digit, in the font of the workbooks. */
const WIDTHS: readonly (readonly [letters: string, width: number])[] = [
  [" .,:;!|'()[]ijlI", 0.55],
  ['tfr-/', 0.7],
  ['ABCDEFGHKLNOPQRSTUVXYZ&', 1.2],
  ['MWmw@%—', 1.65],
];
const widths = new Map(WIDTHS.flatMap(([letters, width]) => [...letters].map((letter) => [letter, width] as const)));

/** In digits, the unit of column widths in spreadsheets. */
export function measureTextWidth(text: string): number {
  let width = 0;
  for (const letter of text) width += widths.get(letter) ?? 1;
  return width;
}
