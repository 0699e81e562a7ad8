/*
 * Matches a question against one fixed shape (a which-word, a verb of lacking, a fact's name) and
 * filters the entries by that fact's field.
 */
import type { FileEntry } from './fileEntries';

const WHICH = String.raw`(?:ni\s+)?(?:(?:mstari|invoice|safari|line|trip)\s+)?(?:ipi|zipi|upi|gani|which(?:\s+(?:ones?|lines?|trips?))?)`;
const LACKS = String.raw`(?:ha(?:i|zi|u)na|(?:i|zi|u)si(?:yo|zo|o)\s+na|lacks?|ha(?:s|ve)\s+no)`;
const FACTS = [
  ['amount', 'bei|kiasi|price|amount'],
  ['truck', 'lori|gari|truck|plate'],
  ['day', 'tarehe|siku|date|day'],
] as const;

/** "Ipi haina bei?": the lines that lack it; null where that isn't asked. */
export function linesLacking(question: string, entries: readonly FileEntry[]): readonly FileEntry[] | null {
  // Anchored at both ends: "ipi haina bei?" matches, but a further word, as in "ipi haina bei
  // leo", gives null.
  const asked = FACTS.find(([, names]) =>
    new RegExp(String.raw`^\W*(?:(?:na|je|and|so)\W+)*${WHICH}\s+${LACKS}\s+(?:an?\s+)?(?:${names})s?\W*$`, 'i').test(
      question,
    ),
  );
  // An amount of 0 counts as lacking too. An empty array means none lack it, which tellOfFile
  // answers with "hakuna"; on null it tries other readings.
  return asked ? entries.filter((entry) => !entry[asked[0]]) : null;
}
