import { type Currency, currencyPlacesIn, ownerSaid } from '@/core/money/namedCurrency';
import { hasQuestionWord } from '../language/questionTests';
import { clausesOf } from '../money/talk/clausesOf';
import { analyseRows } from './expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, exchangedOf, isRowAlreadyPosted } from './importTypes';
import { payerPlacesIn } from './linePayer';

/** "Ni kwacha", "zote ziko kwa dola", "all amounts are in USD" */
const IS_IN =
  /(?<!\p{L})(?:ni|(?:zi|i|ya)(?:ko|po)|are|is|in|currency|sarafu)\s+(?:(?:kwa|in|za|ya|zote|yote|all|hela|pesa|fedha|amounts?)\s+)*$/iu;
const DENIED = /(?<!\p{L})(?:si|sio|siyo|not)\s+(?:(?:za|ya|in|kwa)\s+)*$/iu;
/** "… za Kongo", "… of Zambia" */
const OF_ALL = /^\W*(?:(?:tu|zote|yote|all|only|(?:za|ya|of|from)\s+\p{L}+)\W*)*$/iu;

/** The money of all amounts, as a clause without any figure tells it: an account, a rate and some lines have theirs, too. */
function currencyTold(clause: string, { payers = [] }: ExpenseImportSession): Exclude<Currency, 'TZS'> | undefined {
  if (/\d/.test(clause) || hasQuestionWord(clause) || payerPlacesIn(clause, payers).length > 0) return undefined;
  const told = currencyPlacesIn(clause).filter(({ from }) => !DENIED.test(clause.slice(0, from)));
  const [place, another] = told;
  const denied = place ? clause.slice(place.to).replace(/[\s,]*(?:si|sio|siyo|not)\s.*$/iu, '') : '';
  const isOfAll = place && !another && IS_IN.test(clause.slice(0, place.from)) && OF_ALL.test(denied);
  return isOfAll && place.currency !== 'TZS' ? place.currency : undefined;
}

const isPlain = (row: ExpenseImportRow) =>
  (!row.file.currency || row.file.isCurrencyShared) && !exchangedOf(row) && !isRowAlreadyPosted(row);

/** A list that names no money is in shillings, unless its user knows better: "Juma ametuma za Zambia, ni kwacha". */
export function withCurrencySaid(open: ExpenseImportSession, words: string) {
  const clauses = open.rows.every(isPlain) ? clausesOf(words) : [];
  const at = clauses.findIndex((clause) => currencyTold(clause, open) !== undefined);
  const told = currencyTold(clauses[at] ?? '', open);
  // "Alipokuwa Kigali, ni faranga"
  const owner = ownerSaid(told, words);
  const currency = owner && owner !== 'TZS' ? owner : told;
  if (!currency) return { open, rest: words };
  const rows = open.rows.map(({ file: { doubt, ...file }, ...row }) => ({
    ...row,
    file: { ...file, currency, ...(doubt && doubt !== 'too small' && { doubt }) },
  }));
  return { open: analyseRows({ ...open, rows }), rest: clauses.toSpliced(at, 1).join(', ') };
}
