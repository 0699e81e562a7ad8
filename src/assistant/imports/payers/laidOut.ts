import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { payerPlacesIn } from './linePayer';

/** "Mfukoni kwake", "kwa hela yangu mwenyewe", "out of his own pocket" */
const OWN_MONEY =
  /(?<!\p{L})(?:mfuko\p{L}*\s+(?:kw|mw|w)a(?:ke|ngu|o)|(?:hela|pesa|fedha|cash)\s+[yz]a(?:ke|ngu|o)(?:\s+(?:mwenyewe|wenyewe|binafsi))?|(?:his|her|their|my)\s+own\s+(?:money|pockets?|cash))(?!\p{L})/iu;
/** "Tutamrudishia Ijumaa", "we'll refund him" */
const GETS_BACK =
  /(?<!\p{L})(?:(?:tu|ni|a|wa)ta(?:m|mu|wa|ni)?rudishi\p{L}+|arudishiwe|(?:refund|reimburse|pay)\s+(?:him|her|them|me)(?:\s+back)?|gets?\s+it\s+back)(?!\p{L})/iu;
/** "Hatumrudishii", "hatumdai" */
const KEEPS_IT = /(?<!\p{L})h(?:a|u)\p{L}*(?:rudishi|dai)\p{L}*/iu;

const OWED = 'bado hatujalipa';

/** "Dereva alilipa mfukoni kwake, tutamrudishia": whoever has laid a cost out gets it back, and until then it is owed. */
export function withLaidOut(words: string, { rows, payers = [] }: ExpenseImportSession): string {
  const isLaidOut = (clause: string) => OWN_MONEY.test(clause) || GETS_BACK.test(clause);
  const clauses = clausesOf(words);
  const isSaid = clauses.some(isLaidOut) && !KEEPS_IT.test(words) && !words.includes('?');
  if (!isSaid || !areOfOneBill(rows) || payerPlacesIn(words, payers).length > 0) return words;
  return [...clauses.filter((clause) => !isLaidOut(clause)), OWED].join(', ');
}
