/** What a file has more of the same. It waits, and a reply takes one of these in. */
export interface LeftParts {
  readonly are: 'Karatasi' | 'Akaunti';
  /** Whose all of them are. */
  readonly name?: string;
  readonly parts: readonly string[];
}

const MOST_CHIPS = 3;

/** What takes a part in. */
export function partRequest({ are }: LeftParts, part: string): string {
  return `${are} ${part}`;
}

/** How a reply tells of what is left in its file. */
export function tellOfLeft(left: LeftParts) {
  const { are, parts } = left;
  const [first] = parts;
  if (first === undefined) return { note: '', chips: [], left: undefined };
  const note =
    `⚠️ Faili ina ${are.toLowerCase()} nyingine: ${parts.join(', ')}. ` +
    `Kuisoma moja, sema "${partRequest(left, first)}".`;
  return { note, chips: parts.slice(0, MOST_CHIPS).map((part) => partRequest(left, part)), left };
}
