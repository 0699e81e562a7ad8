import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  exchangedOf,
  isRowAlreadyPosted,
} from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readForeignRate } from '@/assistant/reading/amounts-days/foreignRate';
import { isAboutRate } from '@/core/money/aboutWorth';
import { type Currency, currencyPlacesIn, ownerSaid } from '@/core/money/namedCurrency';
import type { CostDoubt } from '@/records/documents/expenseFileRow';

/** "Ni kwacha", "zote ziko kwa dola", "all amounts are in USD" */
const IS_IN =
  /(?<!\p{L})(?:ni|(?:zi|i|ya)(?:ko|po)|are|is|in|currency|sarafu)\s+(?:(?:kwa|in|za|ya|zote|yote|all|hela|pesa|fedha|amounts?)\s+)*$/iu;
const DENIED = /(?<!\p{L})(?:si|sio|siyo|not)\s+(?:(?:za|ya|in|kwa)\s+)*$/iu;
/** "… za Kongo", "… of Zambia" */
const OF_ALL = /^\W*(?:(?:tu|zote|yote|all|only|(?:za|ya|of|from)\s+\p{L}+)\W*)*$/iu;

/** The money of all amounts, as a clause without any figure tells it: an account, a rate and some lines have theirs, too. */
function currencyTold(clause: string, { payers = [], rows }: ExpenseImportSession): Currency | undefined {
  if (/\d/.test(clause) || hasQuestionWord(clause) || payerPlacesIn(clause, payers).length > 0) return undefined;
  const told = currencyPlacesIn(clause).filter(({ from }) => !DENIED.test(clause.slice(0, from)));
  const [place, another] = told;
  const denied = place ? clause.slice(place.to).replace(/[\s,]*(?:si|sio|siyo|not)\s.*$/iu, '') : '';
  const before = place ? clause.slice(0, place.from) : '';
  // "Kwacha, 110"
  const isOfAll = place && !another && (IS_IN.test(before) || !before.trim()) && OF_ALL.test(denied);
  const isAnswer = rows.some(({ file }) => file.doubt === 'currency');
  return isOfAll && (isAnswer || place.currency !== 'TZS') ? place.currency : undefined;
}

const isPlain = (row: ExpenseImportRow) =>
  (!row.file.currency || row.file.isCurrencyShared) && !exchangedOf(row) && !isRowAlreadyPosted(row);

function inCurrency(open: ExpenseImportSession, currency: Currency): ExpenseImportSession {
  const settled: readonly (CostDoubt | undefined)[] = currency === 'TZS' ? ['currency'] : ['currency', 'too small'];
  const rows = open.rows.map(({ file: { doubt, ...file }, ...row }) => ({
    ...row,
    file: {
      ...file,
      ...(currency !== 'TZS' && { currency }),
      ...(!settled.includes(doubt) && { doubt }),
    },
  }));
  return analyseRows({ ...open, rows });
}

/** A list that names no money is in shillings, unless its user knows better: "Juma ametuma za Zambia, ni kwacha". */
export function withCurrencySaid(open: ExpenseImportSession, words: string) {
  const clauses = open.rows.every(isPlain) ? clausesOf(words) : [];
  const at = clauses.findIndex((clause) => currencyTold(clause, open) !== undefined);
  const told = currencyTold(clauses[at] ?? '', open);
  // "Alipokuwa Kigali, ni faranga"
  const owner = ownerSaid(told, words);
  const currency = owner ?? told;
  return currency
    ? { open: inCurrency(open, currency), rest: clauses.toSpliced(at, 1).join(', ') }
    : { open, rest: words };
}

/** "Kwacha 112 kila moja", of a list whose amounts are too small for shillings: whoever tells the rate tells the money, too. */
export function withMoneyOfRate(open: ExpenseImportSession, words: string): ExpenseImportSession {
  const areSmall = open.rows.every((row) => isPlain(row) && row.file.doubt === 'too small');
  const [told, another] = areSmall ? clausesOf(words).flatMap((clause) => readForeignRate(clause) ?? []) : [];
  return told && !another && told.currency !== 'TZS' && isAboutRate(told.rate, told.currency)
    ? inCurrency(open, told.currency)
    : open;
}
