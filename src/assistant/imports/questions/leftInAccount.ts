import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isOfAccount,
  isRowAlreadyPosted,
  type Payer,
} from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { asksWhatIsLeftThen } from '@/assistant/uploads/questions/leftThen';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** "Itatosha?", "does it have enough for this?", "will that cover them?" */
const ASKS_ENOUGH =
  /(?<!\p{L})(?:(?:i|zi|ya|li|pa|ha(?:i|zi|ya|li))(?:na|ta)?tosh(?:a|i|eleza)|enough|suffic\p{L}+|cover)(?!\p{L})/iu;
/** "Inatosha kulipa Gurudumu?", "enough for 2m?": that is none of the list. */
const FOR_OTHER =
  /\d|(?<!\p{L})(?:ku?lipa|pay|for)\s+(?!(?:hi[iz]i|hizo|hiyo|haya|hayo|zote|yote|all|this|these|that|those|them|it|the (?:list|file|whole))(?!\p{L}))/iu;
/** "Je", "?" or a word that asks */
const asks = (words: string) =>
  words.includes('?') || hasQuestionWord(words) || /^\W*(?:will|does|is|je)\s/i.test(words);

/** "Tunabaki na ngapi kwao?", "hela yetu iliyoko kwao", "with them": the supplier of the list keeps it. */
const WITH_THEM = /(?<!\p{L})(?:kwao|kwake|[yzl]ao|with (?:them|him)|their)(?!\p{L})/iu;

/** An account or a supplier's funds, and the lines that it pays. */
interface Source extends Pick<Payer, 'label' | 'balance'> {
  readonly pays: (row: ExpenseImportRow) => boolean;
}

/** The one that a question names, else the only one that pays lines of the list. */
function sourceAsked(words: string, open: ExpenseImportSession, waiting: readonly ExpenseImportRow[]): Source | null {
  const { rows, payers = [], funds: balance, supplierLabel: label } = open;
  if (balance && label && WITH_THEM.test(words))
    return { label, balance, pays: ({ paidBy }) => paidBy?.isFunds === true };
  const paying = waiting.flatMap(({ paidBy }) => (isOfAccount(paidBy) && !paidBy.isOwed ? paidBy.id : []));
  const named = payerPlacesIn(words, payers, true).map(({ payer }) => payer.id);
  const [id, another] = new Set(named.length > 0 ? named : paying);
  const account = payers.find((payer) => payer.id === id);
  // What was booked off this list has changed the balance since.
  const isOld = rows.some(({ isBooked, paidBy }) => isBooked && paidBy?.id === id);
  return account && !another && !isOld ? { ...account, pays: ({ paidBy }) => paidBy?.id === id } : null;
}

/** Has the account enough for the open list, and what will be left in it? Null where that isn't asked, or nobody can tell. */
export function tellLeftInAccount(words: string, open: ExpenseImportSession): string | null {
  if (!asks(words) || FOR_OTHER.test(words) || !(ASKS_ENOUGH.test(words) || asksWhatIsLeftThen(words))) return null;
  const waiting = open.rows.filter((row) => !row.isSkipped && !isRowAlreadyPosted(row));
  const source = sourceAsked(words, open, waiting);
  if (source?.balance === undefined) return null;
  // Whoever names one that has paid none of them thinks of paying all from there.
  const paid = waiting.some(source.pays) ? waiting.filter(source.pays) : waiting;
  if (paid.length === 0 || paid.some(({ file }) => file.currency || file.total <= 0)) return null;
  const sum = paid.reduce((total, { paidBy, file }) => total + (paidBy?.part ?? file.total), 0);
  const left = source.balance - sum;
  return [
    left >= 0
      ? `Inatosha: ${source.label} itabaki na ${formatMoneyWhole(left)}.`
      : `Haitoshi: ${source.label} inapungukiwa ${formatMoneyWhole(-left)}.`,
    `Salio ni ${formatMoneyWhole(source.balance)}, na mistari ${paid.length} ya orodha hii ni ${formatMoneyWhole(sum)}.`,
  ].join('\n');
}
