import { LETTERS_OF_PLATE, TANZANIAN } from './fleetPlates';

/** "DZB 381", for T 381 DZB */
const TURNED = new RegExp(String.raw`(?<![\w./-]|\d )(${LETTERS_OF_PLATE}) ?(\d{3})(?![\w/-]|[.,]\d)`, 'g');
const LEAST_LINES = 2;

/** Where a list has its trucks letters first, and no other ones, as everybody else writes them; each as long as it was. */
export function withPlatesTurned(lines: readonly string[]): readonly string[] {
  const turned = lines.filter((line) => line.search(TURNED) >= 0);
  const hasPlates = lines.some((line) => line.search(TANZANIAN) >= 0);
  if (hasPlates || turned.length < LEAST_LINES) return lines;
  return lines.map((line) =>
    line.replace(TURNED, (typed, letters: string, digits: string) => `T${digits}${letters}`.padEnd(typed.length)),
  );
}
