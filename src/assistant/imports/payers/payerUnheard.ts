import { isTown } from '@/assistant/answers/logistics/places';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { asksForRecords } from '@/assistant/language/questionTests';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { asksOfAccount, payerPlacesIn } from './linePayer';

type Payers = Pick<ExpenseImportSession, 'rows' | 'payers'>;

/** "Out of operations", "zimetoka Kilimo": one word of an account, behind what only money comes from */
const FROM =
  /(?<!\p{L})(?:(?:paid|came|taken)\s+(?:out of|from|by)|out of|(?:i|zi|ya)(?:me|li)(?:to[ak]a|lipwa)(?:\s+(?:na|kwenye|kutoka))?)\s+(\p{L}{3,})/giu;
const TILL = /(?<!\p{L})petty\s*cash(?!\p{L})/iu;

/** How the account is called that a message says has paid: "" where several are called so. */
function payerIn(said: string, { payers = [] }: Payers): string | undefined {
  if (asksOfLines(said) || asksForRecords({ text: said, words: said }) || asksOfAccount(said, payers)) return undefined;
  const found = payerPlacesIn(said, payers).find(({ payer }) => !payer.isOwed);
  if (found) return found.payer.isFunds ? 'salio letu' : found.payer.label;
  const isOfPayer = ([, name = '']: RegExpExecArray) =>
    !isTown(name) && payers.some(({ words }) => words.includes(name.toLowerCase()));
  return TILL.test(said) || [...said.matchAll(FROM)].some(isOfPayer) ? '' : undefined;
}

/** "Baadhi petty cash Dar": until it is clear which lines that has paid, none is booked as owed, or as paid from elsewhere. */
export const namesPayer = (said: string, open: Payers) => payerIn(said, open) !== undefined;

export const lacksPayers = ({ rows }: Payers) => rows.some(({ paidBy, isSkipped }) => !paidBy && !isSkipped);

/** Has somebody told since then what has paid some lines? */
export const isPayerTold = ({ rows: before }: Payers, { rows: after }: Payers) =>
  after.some(({ paidBy }, at) => paidBy !== undefined && paidBy.id !== before[at]?.paidBy?.id);

/** Asks which lines were paid so; null where nothing was said of that. */
export function askWhatWasPaid(said: string, open: Payers): string | null {
  const named = payerIn(said, open);
  const from = named || open.payers?.[0]?.label;
  return named === undefined
    ? null
    : `❔ Ulisema "${said}", na sikuelewa ni mistari ipi imelipwa hivyo. Sema mfano "zote zimetoka ${from}" au "mstari 1 kutoka ${from}".`;
}
