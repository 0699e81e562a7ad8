/** Sheets or accounts in a file that aren't read yet. The user can ask for each. */
export interface UnreadParts {
  readonly are: 'Karatasi' | 'Akaunti';
  /** The customer to whom all sheets of the file belong. */
  readonly name?: string;
  readonly parts: readonly string[];
}

const MOST_CHIPS = 3;

/** The message that asks for a part, such as "Karatasi Sheet2" (sheet Sheet2). */
export function buildPartRequest({ are }: UnreadParts, part: string): string {
  return `${are} ${part}`;
}

export function offerUnreadParts(left: UnreadParts) {
  const { are, parts } = left;
  const [first] = parts;
  if (first === undefined) return { note: '', chips: [], left: undefined };
  const note =
    `⚠️ Faili ina ${are.toLowerCase()} nyingine: ${parts.join(', ')}. ` +
    `Kuisoma moja, sema "${buildPartRequest(left, first)}".`;
  return { note, chips: parts.slice(0, MOST_CHIPS).map((part) => buildPartRequest(left, part)), left };
}
