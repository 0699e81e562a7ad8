import { currenciesIn } from '@/core/money/namedCurrency';
import type { CustomerStatementLine } from '@/records/invoices/customerStatementLines';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { orderIn } from '../imports/lineOrder';
import { readRowEdit } from '../imports/rowEdits';
import { hasQuestionWord } from '../language/questionTests';
import { platesIn } from '../reading/readReplyPlate';
import { hearOrders } from '../uploads/eachClause';
import { withLineNumbers } from '../uploads/lineOrdinals';
import { exceptNamed, readerOfLines } from '../uploads/readerOfLines';
import type { SpokenLine } from '../uploads/spokenLine';
import { tellsOwnPayment } from './besideWork';
import { saysAgreed } from './statementCommands';
import { type CustomerStatementDraft, numbersThatAre, summed } from './statementDraft';
import { partText } from './statementInvoice';

export interface SaidOfInvoices {
  readonly draft: CustomerStatementDraft;
  /** What has become of them, and what nobody has understood. */
  readonly told: string;
  readonly isAllHeard: boolean;
}

function spokenLines({ lines }: CustomerStatementDraft): readonly SpokenLine[] {
  return lines.map(({ invoiceNumber, words = '', amount, amountUsd, truckHint = '', date = '' }, at) => ({
    ...{ line: at + 1, words, amount: amountUsd ?? amount ?? 0, truck: truckHint, day: date, number: invoiceNumber },
  }));
}

/** "HC-0982 bado hawajakubali" */
const DISPUTED = /\b(?:(?:ha|hawa|hatu)ja(?:kubali|afiki|patana|thibitish)\w*|(?:a|wa)mekataa|ha(?:wa)?taki)\b/i;
const CHANGES = /^(?:ruka|jumla|bei|lori|tarehe)\b/;

function orderOf(rest: string, _: number, name: string): string | null {
  if (hasQuestionWord(rest)) return null;
  if (DISPUTED.test(rest)) return 'ruka';
  // "Toa invoice HC-0982"
  const order = orderIn(invoiceNumbersIn(name).length > 0 ? rest.replace(/\b(?:invoice|ankara)\b/gi, ' ') : rest);
  return order && CHANGES.test(order) ? order : null;
}

/** So many times more is another currency. */
const OTHER_CURRENCY = 100;

/** The line as somebody has corrected it; null where its currency may be another one. */
function corrected(line: CustomerStatementLine, order: string): CustomerStatementLine | null {
  const { total, unitPrice, truck, expenseDate } = readRowEdit(order) ?? {};
  const value = total ?? unitPrice;
  if (!value) return { ...line, truckHint: truck ?? line.truckHint, date: expenseDate ?? line.date };
  const before = line.amountUsd ?? line.amount;
  const [named] = currenciesIn(order);
  const isLikely = !before || (value < before * OTHER_CURRENCY && before < value * OTHER_CURRENCY);
  if (!named && !isLikely) return null;
  const isInDollars = (named ?? (line.amountUsd ? 'USD' : 'TZS')) === 'USD';
  return {
    ...line,
    ...(isInDollars ? { amountUsd: value, amount: undefined } : { amount: value, amountUsd: undefined }),
    // What was paid on it is what reached the account.
    ...(line.paid !== undefined && { paid: value }),
    lacksCurrency: undefined,
  };
}

/** The list with these lines, and without what isn't among them. */
function withLines(draft: CustomerStatementDraft, lines: readonly CustomerStatementLine[]): CustomerStatementDraft {
  const rows = draft.result.rows.flatMap((row) => {
    const line = lines.find(({ invoiceNumber }) => invoiceNumber === row.query);
    const { amount: statementAmount, amountUsd: statementAmountUsd, truckHint, date } = line ?? {};
    return line ? { ...row, statementAmount, statementAmountUsd, statementTruck: truckHint, statementDate: date } : [];
  });
  return { ...draft, lines, result: summed(rows) };
}

const CLAUSES = /[,;.]\s+|\s+(?:na|and)\s+/i;

/** "T 249 DGQ ni QT-0384": a trip without an invoice gets its number, and is one of the list then. */
function withNumbersGiven(words: string, draft: CustomerStatementDraft): SaidOfInvoices | null {
  const parts = draft.lines.flatMap(({ unnumbered = [] }) => unnumbered);
  const clauses = parts.length > 0 ? words.split(CLAUSES) : [];
  const numbered = parts.flatMap((part) => {
    const clause = clauses.find((each) =>
      platesIn(each).some((plate) => truckPlatesMatch(plate, part.truckHint ?? '')),
    );
    const [invoiceNumber, another] = invoiceNumbersIn(clause ?? '');
    return invoiceNumber && !another ? { ...part, part, invoiceNumber } : [];
  });
  if (numbered.length === 0) return null;
  const left = parts.filter((part) => numbered.every((each) => each.part !== part));
  const added = numbered.map(({ part: _, ...line }, at) => ({ ...line, rowIndex: -at - 1 }));
  const [first, ...others] = draft.lines.map(({ unnumbered: _, ...line }) => line);
  const lines = [...(first ? [{ ...first, ...(left.length > 0 && { unnumbered: left }) }] : []), ...others, ...added];
  const rows = added.map(({ invoiceNumber: query }) => ({ query, status: 'not_posted' as const, matches: [] }));
  const now = withLines({ ...draft, result: summed([...draft.result.rows, ...rows]) }, lines);
  const told = added.map((line) => `✓ ${line.invoiceNumber}: ${partText(line)}.`);
  return { draft: now, told: told.join('\n'), isAllHeard: true };
}

/** "Wamekubali zote isipokuwa HC-0822" */
const AGREED_BUT = /^.*?\b(?=(?:zote|yote|all|everything)\b)/i;

/**
 * What a message orders of the invoices on a list, each named by its number, truck, day or amount: first of those that are
 * missing. The list shows no numbers of its lines: "ya pili" names none.
 */
export function saidOfInvoices(words: string, draft: CustomerStatementDraft): SaidOfInvoices | null {
  if (hasQuestionWord(words) || tellsOwnPayment(words)) return null;
  const numbered = withNumbersGiven(words, draft);
  if (numbered) return numbered;
  const said = withLineNumbers(words).replace(/\b(?:mstari|line|row)\s+\d+\b[\s:,–-]*/gi, ' ');
  const all = spokenLines(draft);
  const missing = new Set(numbersThatAre(draft, 'not_posted'));
  const open = all.filter(({ number = '' }) => missing.has(number));
  const but = saysAgreed(words) ? exceptNamed(words.replace(AGREED_BUT, ''), all) : [];
  const heard =
    but.length > 0
      ? { orders: but.map((line) => ({ line, order: 'ruka' })), unread: [] }
      : (hearOrders(said, readerOfLines(open, orderOf)) ?? hearOrders(said, readerOfLines(all, orderOf)));
  if (!heard) return null;
  const told: string[] = [];
  const unread = heard.unread.map((clause) => `"${clause}"`);
  const lines = draft.lines.flatMap((line, at) => {
    const orders = heard.orders.flatMap((each) => (each.line === at + 1 ? each.order : []));
    if (orders.length === 0) return line;
    if (orders.includes('ruka')) {
      told.push(`✓ ${line.invoiceNumber} imeachwa nje.`);
      return [];
    }
    let now = line;
    for (const order of orders) {
      const next = corrected(now, order);
      if (!next) unread.push(`"${line.invoiceNumber}: ${order}" (shilingi au dola?)`);
      now = next ?? now;
    }
    if (now !== line) told.push(`✓ ${line.invoiceNumber}: ${partText(now)}.`);
    return now;
  });
  const left = unread.map((clause) => `❔ Sikuelewa ${clause}: sijabadilisha kitu kwa hilo.`);
  const changed = withLines(draft, lines);
  return {
    draft: { ...changed, agreedToPost: draft.agreedToPost || saysAgreed(words.replace(DISPUTED, '')) },
    told: [...told, ...left].join('\n'),
    isAllHeard: unread.length === 0,
  };
}
