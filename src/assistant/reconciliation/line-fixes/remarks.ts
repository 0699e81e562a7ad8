import { costKindIn } from '@/records/expenses/costKind';

const BY_THE_WAY = /[\s,]+(?:by the way|btw|by mistake|kwa taarifa(?: yako)?|fyi)(?!\p{L})/giu;
const CLAUSES = /(?:\s*[,;]|(?<=\p{L}{2})\.)\s+(?!\d)/u;
/** "Wamekosea kuandika", "benki walikosea", "they wrote it wrong", "typo ya kwao" */
const TELLS_TALE =
  /^(?:(?:\p{L}+\s+)?(?:a|wa|tu|ni|i)(?:li|me|na|ta)\p{L}{2,}|(?:he|she|they|we|i|the bank)\s|(?:typo|kosa|makosa|mistake|error)(?!\p{L}))/iu;

/** What was told of a payment, without what somebody did about it: only what it was for is written into the books. */
export function withoutRemarks(text: string): string {
  const [first = '', ...others] = text.replace(BY_THE_WAY, '').split(CLAUSES);
  const tells = (clause: string) => !TELLS_TALE.test(clause) || /\d/.test(clause) || costKindIn(clause) !== null;
  return [first, ...others.filter(tells)].join(', ');
}
