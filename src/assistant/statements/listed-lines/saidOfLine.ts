import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { isRowEdit, readRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { DISPUTED, leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { WAITS } from '@/assistant/uploads/told/putOff';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { currenciesIn } from '@/core/money/namedCurrency';
import { currencyIn } from '@/records/documents/sheets/sheetCells';
import type {
  CustomerStatementLine,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { currencySaid } from './statementCurrency';
import { areShillings, isLikelyFare } from './statementInvoice';

const owedFor = ({ amount, dollars }: SpokenLine) => dollars ?? amount;

const CHOOSES = /^(?:ruka|rudisha)\b/;
/** An invoice has its price, truck and day, and no count. */
function changesInvoice(order: string): boolean {
  const { total, unitPrice, truck, expenseDate } = (isRowEdit(order) && readRowEdit(order)) || {};
  return CHOOSES.test(order) || Boolean(total ?? unitPrice ?? truck ?? expenseDate);
}
/** "Usitoe invoice yake leo", "don't invoice it yet" */
const ISN_T_WRITTEN = /\b(?:usi(?!ku\b)\p{L}{3,}|don['’]?t|do not)\s+(?:\p{L}+\s+){0,2}(?:invoice|ankara)\b/iu;
/** "Invoice yake baadaye", but not "bado hawajalipa" */
const isLater = (rest: string) => WAITS.test(rest) && !/\d|lip|\bpa(?:id|y)/i.test(rest);
/** "Hatujawapa invoice" only says why it is among those that are missing. */
const LACKS_INVOICE = /\bha(?:tu|wa|i|zi)ja\p{L}{3,}\s+(?:invoice|ankara)\b/iu;

/** "Hatujawatumia invoice", "bado hatujazitolea invoice", of none in particular: the list has found that out already. */
export const saysInvoicesLack = (words: string) =>
  LACKS_INVOICE.test(words) && !/\d/.test(words) && !leaves(words.replace(/\bbado\b/gi, ' ')) && !asksOfLines(words);

const THAT_DAY = /\b(?:(?:hiyo|that)\s+(?:tarehe|siku|date|day)|(?:tarehe|siku)\s+hiyo)\b/i;

/** "Ilipakia tar 25/12, weka hiyo tarehe", or only its first half of a line that has no day. */
function dayTold(rest: string, { day }: SpokenLine): string | null {
  const [told, another] = dayPlacesIn(rest);
  if (!told || another || (day && !THAT_DAY.test(rest)) || leaves(rest)) return null;
  return /\d/.test(rest.slice(0, told.from) + rest.slice(told.to)) ? null : `tarehe ${told.day}`;
}

export const orderOf = (lines: readonly SpokenLine[]) => (rest: string, line: number, name: string) => {
  if (asksOfLines(rest)) return null;
  // "Mstari 3 ya HC-0385", which is line 5
  const [stated] = invoiceNumbersIn(rest);
  if (stated && lines.some((each) => each.number === stated && each.line !== line)) return null;
  if (DISPUTED.test(rest) || ISN_T_WRITTEN.test(rest) || isLater(rest)) return 'ruka';
  if (LACKS_INVOICE.test(rest)) return 'rudisha';
  const own = lines.find((each) => each.line === line);
  const total = own ? owedFor(own) : 0;
  // "HC-0386 ni shilingi": a file may have its amount in both.
  const currency = currencySaid(rest);
  if (currency) return `jumla ${currency} ${currency === 'TZS' ? own?.amount : total}`;
  // "Toa invoice HC-0982"
  const said = invoiceNumbersIn(name).length > 0 ? rest.replace(/\b(?:invoice|ankara)\b/gi, ' ') : rest;
  const order = orderIn(said, { total });
  return order && changesInvoice(order) ? order : own ? dayTold(rest, own) : null;
};

/** So many times more is another currency. */
const OTHER_CURRENCY = 100;

/** The line as somebody has corrected it; null where its currency may be another one. */
export function corrected<Line extends StatementPart & Partial<CustomerStatementLine>>(
  said: Line,
  order: string,
): Line | null {
  const line = { ...said, unheard: undefined, isUnproven: false };
  const { total, unitPrice, truck, expenseDate } = readRowEdit(order) ?? {};
  const value = total ?? unitPrice;
  if (!value && areShillings(line)) return null;
  if (!value) {
    const dated = expenseDate ? { date: expenseDate, writtenOn: undefined } : {};
    return { ...line, truckHint: truck ?? line.truckHint, ...dated };
  }
  const before = line.amountUsd ?? line.amount;
  const [named] = currenciesIn(order);
  const isLikely = !before || (value < before * OTHER_CURRENCY && before < value * OTHER_CURRENCY);
  if (!named && !isLikely) return null;
  // A line that waited for its price may have its currency; no trip costs so few shillings.
  const likely = isLikelyFare({ amount: value }) ? 'TZS' : 'USD';
  const known = before ? (line.amountUsd ? 'USD' : 'TZS') : (currencyIn(line.words ?? '') ?? likely);
  const isInDollars = (named ?? known) === 'USD';
  const shillings = value === line.amountUsd ? line.amount : undefined;
  const money = isInDollars ? { amountUsd: value, amount: shillings } : { amount: value, amountUsd: undefined };
  // The same figure in another currency: no trip costs 6,800 shillings.
  if (value === before && !isLikelyFare(money)) return null;
  return {
    ...line,
    ...money,
    // What was paid on it is what reached the account.
    ...(line.paid !== undefined && { paid: value }),
    lacksCurrency: undefined,
  };
}
