import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  exchangedOf,
  isRowAlreadyPosted,
} from '@/assistant/imports/importTypes';
import { applyRowEdit, type RowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isDollarRate, lastRate } from '@/assistant/lists/lastRate';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { type Rate, ratesApart, readForeignRate } from '@/assistant/reading/amounts-days/foreignRate';
import { amountsInDigits, partsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namedRate, readRate } from '@/assistant/statements/new-invoices/dollarRate';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { AS_TODAY, BEYOND_REASON, isAboutRate, isAboutWorth } from '@/core/money/aboutWorth';
import { roundedToCents } from '@/core/money/amounts';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import type { Exchanged } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { figuresAlone, worthSaid } from './worthSaid';

export function isIn(row: ExpenseImportRow, currency: Currency): boolean {
  const isOfIt = [row.file.currency, exchangedOf(row)?.currency].includes(currency);
  return isOfIt && !row.isSkipped && !isRowAlreadyPosted(row);
}

/** So much less than a line costs is no price in shillings. */
const MANY = 20;

/** "Zote ni 46,000" may say it of each. */
const OF_ALL =
  /^(?:(?:ni|na|hapana|the)\s+)*(?:jumla|total)(?:\s+(?:ya|ni|iwe|ilikuwa|is|was|yake|yao|zote|yote|hizi|of|them|all|both|kwa|in|mbili|pamoja))*[\s:=]*$/i;

/** "Jumla ni TZS 92,000", of several lines in one other currency: each of them has its share. */
function rateOfTotal(words: string, { rows }: ExpenseImportSession): Rate | null {
  const left = rows.filter((row) => !row.isSkipped && !isRowAlreadyPosted(row));
  const [currency, other] = new Set(left.map(({ file, dollars }) => (dollars ? 'USD' : (file.currency ?? 'TZS'))));
  const [said, another] = readNamedAmounts(words);
  if (left.length < 2 || !currency || currency === 'TZS' || other || !said?.value || said.isDoubtful || another)
    return null;
  if (!OF_ALL.test(words.slice(0, said.from)) || /[\p{L}\d?]/u.test(words.slice(said.to))) return null;
  const sum = left.reduce((all, { file, dollars }) => all + (dollars?.total ?? file.total), 0);
  const areShillings = said.currency === 'TZS' || (said.currency === null && said.value > sum * MANY);
  return areShillings && sum > 0 ? { currency, rate: said.value / sum } : null;
}

/** "Za dola weka kwa rate ya 2,600", but "parking kwa rate ya 2,600" is about some of them. */
function rateOfAll(words: string): number | null {
  const { rate = null, besides = '' } = namedRate(words) ?? {};
  const saysMore = /\d/.test(besides) || costKindIn(besides) !== null || leaves(besides) || hasQuestionWord(words);
  return saysMore ? null : rate;
}

/** "QIM dollars kwa 2600" */
const AT = /(?<!\p{L})(?:kwa|at|@)\s*$/iu;
/** "Kwa dola tumia 2600", but "toll iwe 2600" is an amount. */
const USED_AS = /(?<!\p{L})(?:dola|dollars?|usd)(?!\p{L})[^\d]*(?:(?<!\p{L})(?:tumia|weka|iwe|use|is)|=)\s*$/iu;

/** "Kama unataka shilingi tumia 2600": too little for any of these costs, and just what a dollar is worth. */
function rateInShillings(words: string, { rows }: ExpenseImportSession): number | null {
  const [said, another] = readNamedAmounts(words);
  const amounts = rows.flatMap((row) => (isIn(row, 'USD') ? (row.dollars?.total ?? row.file.total) : []));
  if (!said?.value || said.isDoubtful || another) return null;
  const before = words.slice(0, said.from);
  const areShillings = currenciesIn(words).includes('TZS') || AT.test(before) || USED_AS.test(before);
  if (!areShillings || /\d/.test(before + words.slice(said.to)) || hasQuestionWord(words)) return null;
  return isDollarRate(said.value) && said.value < Math.min(...amounts) * MANY ? said.value : null;
}

interface LineRate extends Rate {
  /** How many of them make a dollar, where that is what was said. */
  readonly perDollar?: number;
}

const CLAUSES = /[;.!]\s+|,\s+/;
/** "1,450 francs to the dollar", "faranga 2800 ni dola moja"; "kwacha 115 na dola 2600" are two prices in shillings. */
function perDollarIn(words: string): { readonly currency: Currency; readonly count: number } | null {
  for (const clause of words.split(CLAUSES)) {
    const named = currenciesIn(clause);
    const currency = named.find((each) => each !== 'USD' && each !== 'TZS');
    const [count = 0, another] = figuresAlone(clause).filter((figure) => figure !== 1);
    const isRate = named.includes('USD') && !named.includes('TZS') && count > 1 && another === undefined;
    if (currency && isRate) return { currency, count };
  }
  return null;
}
/** "Kwacha 1 ni 110", "rate 110" */
const OF_ONE = /(?<![\d.,])1(?![\d.,])|(?<!\p{L})(?:moja|one|rate|kursi?|kiwango|exchange)(?!\p{L})/iu;

const FRANCS: readonly Currency[] = ['CDF', 'RWF', 'BIF'];

/**
 * In shillings, so many of another currency are worth what a dollar is. "The CDF one was 30 dollars" is what its lines have cost:
 * which of the two is meant, the worth of that money tells.
 */
function ratePerDollar(words: string, { rows }: ExpenseImportSession): LineRate | null {
  const said = perDollarIn(words);
  const waiting = new Set(rows.flatMap(({ file }) => file.currency ?? []));
  const [currency] = [...waiting].filter(
    (each) => each === said?.currency || (said && [each, said.currency].every((one) => FRANCS.includes(one))),
  );
  const ofDollar = rows.find(({ dollars }) => dollars)?.dollars?.rate;
  if (!said || !currency || !ofDollar) return null;
  const { count } = said;
  const written = rows.reduce((sum, row) => (isIn(row, currency) ? sum + row.file.total : sum), 0);
  const areDollars = readNamedAmounts(words).some((named) => named.value === count && named.currency === 'USD');
  const isPrice = areDollars && isAboutWorth(count * ofDollar, written, currency, AS_TODAY);
  const perDollar = isPrice ? written / count : count;
  const rate = ofDollar / perDollar;
  return isAboutRate(rate, currency) ? { currency, rate, perDollar } : null;
}

/** "Bei ya dola 2,600" */
const PRICE_OF_DOLLAR =
  /(?<!\p{L})(?:bei|thamani|price)\s+(?:ya|of)\s+(?:an?\s+|the\s+)?(?:dola|dollars?|usd)(?!\p{L})/iu;

/** What a dollar or a kwacha is worth, where lines wait for that; "kurs 2,600", or a bare figure once it was asked for. */
export function rateFor(typed: string, open: ExpenseImportSession): LineRate | null {
  const words = partsInDigits(typed).replace(PRICE_OF_DOLLAR, 'rate ya dola');
  if (ratesApart(words).length > 1) return null;
  const known = rateOfTotal(words, open) ?? ratePerDollar(words, open);
  // What francs are in dollars is no price in shillings.
  if (known || perDollarIn(words)) return known;
  const waiting = open.rows.flatMap(({ file }) => file.currency ?? []);
  const other = readForeignRate(amountsInDigits(words), waiting);
  // Once its rate is known, "ni kwacha 500" is an amount.
  const isAwaitedFor =
    other &&
    (OF_ONE.test(words) ||
      (waiting.some((each) => each === other.currency) && isAboutRate(other.rate, other.currency)));
  if (other && isAwaitedFor && open.rows.some((row) => isIn(row, other.currency))) return other;
  if (other) return worthSaid(words, open);
  const isBare = /^\W*\d/.test(words);
  const isAwaited =
    open.rows.some((row) => isIn(row, 'USD')) && !(isBare && (open.askedRate === undefined || open.heldEdit));
  const rate = isAwaited ? (readRate(words) ?? rateOfAll(words) ?? rateInShillings(words, open)) : null;
  return rate ? { currency: 'USD', rate } : worthSaid(words, open);
}

/** All lines in that currency, or those at some places, with what it is worth in shillings. */
export function inShillings(
  open: ExpenseImportSession,
  { currency: of, rate, perDollar }: LineRate,
  places?: readonly number[],
): ExpenseImportSession {
  let before = 0;
  const rows = open.rows.map((row, at): ExpenseImportRow => {
    if (!isIn(row, of) || places?.includes(at) === false) return row;
    const { currency: _, exchanged: __, ...file } = row.file;
    const written = exchangedOf(row)?.total ?? file.total;
    // Rounded as they add up: together they are worth their total.
    const total = Math.round((before + written) * rate) - Math.round(before * rate);
    before += written;
    // Of dollars, those that a line may mean stay as its paper has them.
    const amounts = of === 'USD' ? file.amounts : file.amounts?.map((amount) => Math.round(amount * rate));
    const inDollars = perDollar
      ? { total: roundedToCents(written / perDollar), rate: rate * perDollar }
      : { total: written, rate };
    const isOfDollars = of === 'USD' || perDollar !== undefined;
    // What was paid of it is in the same money.
    const worthOf = (part: number) => Math.round((part * total) / file.total);
    const { partPaid, datedPart } = file;
    return {
      ...row,
      ...(isOfDollars && { dollars: inDollars }),
      file: {
        ...file,
        ...(!isOfDollars && { exchanged: { currency: of, total: written, rate } }),
        ...{ total, unitPrice: Math.round(total / file.qty), ...(amounts && { amounts }) },
        ...(partPaid && { partPaid: worthOf(partPaid) }),
        ...(datedPart && { datedPart: { ...datedPart, part: worthOf(datedPart.part) } }),
      },
    };
  });
  return analyseRows({ ...open, rows, ...(of === 'USD' && { askedRate: undefined }) });
}

/** "Kwacha 110 na dola 2600, zimetoka petty cash Tunduma": each rate is a clause of its own. */
export const clausesWithRates = (words: string) => clausesOf(partsInDigits(words)).flatMap(ratesApart);

/** "Kwacha ni 110", beside lines that wait for that; `rest` is what else was said. */
export function withRateSaid(open: ExpenseImportSession, words: string) {
  const clauses = clausesWithRates(words);
  const others = clauses.filter((clause) => rateFor(clause, open) === null);
  const rates = clauses.flatMap((clause) => rateFor(clause, open) ?? []);
  if (rates.length === 0) return { open, rest: words };
  return { open: rates.reduce((now, rate) => inShillings(now, rate), open), rest: others.join(', ') };
}

/** What is found to be in kwacha once their rate was told is worth as much. */
function atRateOfOthers(open: ExpenseImportSession): ExpenseImportSession {
  return open.rows.reduce((now, { file: { currency } }, at) => {
    const known = now.rows.flatMap(({ file: { exchanged } }) => (exchanged?.currency === currency ? exchanged : []))[0];
    return currency && known ? inShillings(now, { currency, rate: known.rate }, [at]) : now;
  }, open);
}

/** At the rate that its paper tells, or that of the other lines, else the last one of the books: whoever knows a better one says it. */
export async function withLastRate(before: ExpenseImportSession, token: string): Promise<ExpenseImportSession> {
  const open = atRateOfOthers(before);
  if (!open.rows.some(({ file }) => file.currency === 'USD')) return open;
  const told = open.rows.reduce(
    (now, { file }, at) =>
      file.currency === 'USD' && file.rate ? inShillings(now, { currency: 'USD', rate: file.rate }, [at]) : now,
    open,
  );
  const left = told.rows.flatMap(({ file }, at) => (file.currency === 'USD' ? at : []));
  if (left.length === 0) return told;
  const rate = told.rows.find(({ dollars }) => dollars)?.dollars?.rate ?? (await lastRate(token));
  return rate > 0 ? inShillings(told, { currency: 'USD', rate }, left) : told;
}

/** Below that, nobody can tell by its size whether a figure is in shillings. */
const LEAST_RATE = 5;
/** In shillings, more than a single thing costs on the road. */
const TOO_MUCH = 20_000_000;

/** Its words may keep what was paid: "Parking (RWF 5,000)". */
function withExchanged(row: ExpenseImportRow, before: Exchanged, now: Exchanged | undefined): ExpenseImportRow {
  if (before.currency === 'USD') return { ...row, dollars: now && { total: now.total, rate: now.rate } };
  const paid = formatMoneyWithCents(before.total, before.currency);
  const description = row.file.description.replace(
    paid,
    formatMoneyWithCents(now?.total ?? row.file.total, now?.currency),
  );
  return { ...row, file: { ...row.file, description, exchanged: now } };
}

/**
 * "Kiasi 118" or "bei 118", of a line of ZMW 1,150 that waits for its shillings: so few are what one of them is worth, and
 * "kiasi 1,200" is its amount in kwacha.
 */
function editWaiting(row: ExpenseImportRow, edit: RowEdit): ExpenseImportRow {
  const { currency, total: written, doubt, qty } = row.file;
  const { unitPrice = 0, total = unitPrice * qty } = edit;
  const figure = edit.total ?? unitPrice;
  const isSaid = edit.currency !== undefined || doubt === 'amount' || edit.qty !== undefined;
  if (!currency || figure === 0 || written === 0 || isSaid || isAboutWorth(total, written, currency))
    return applyRowEdit(row, edit);
  if (!isAboutRate(figure, currency, AS_TODAY)) return applyRowEdit(row, { ...edit, currency });
  const worth = { ...edit, unitPrice: undefined, total: Math.round(written * figure), currency: 'TZS' } as const;
  const shillings = applyRowEdit(row, worth);
  const exchanged = { currency, total: written, rate: figure };
  return currency === 'USD'
    ? { ...shillings, dollars: { total: written, rate: figure } }
    : { ...shillings, file: { ...shillings.file, exchanged } };
}

/** "Shilingi 1", of a line of MWK 92,000 that waits for its shillings: a rate, or misheard, and never what it has cost. */
export function askIfSoLittle({ file }: ExpenseImportRow, edit: RowEdit): string | null {
  const { currency, total: written, doubt, qty } = file;
  const { unitPrice = 0, total = unitPrice * (edit.qty ?? qty) } = edit;
  const isSaid = edit.currency === 'TZS' && total > 0 && written > 0 && doubt !== 'amount';
  if (!currency || !isSaid || isAboutWorth(total, written, currency, BEYOND_REASON)) return null;
  const [paid, worth] = [formatMoneyWithCents(written, currency), formatMoneyWithCents(total)];
  return `${paid} haiwezi kuwa ${worth}, kwa hiyo sijabadilisha kitu. ${currency} 1 ni shilingi ngapi?`;
}

/** "Ni 200 sio 180", of a line in dollars or kwacha. Who names its shillings books those. */
export function editExchanged(row: ExpenseImportRow, edit: RowEdit): ExpenseImportRow {
  const { file } = row;
  const { currency } = edit;
  const exchanged = exchangedOf(row);
  if (!exchanged) return editWaiting(row, edit);
  if (currency && !['TZS', exchanged.currency].includes(currency))
    return applyRowEdit(withExchanged(row, exchanged, undefined), edit);
  const { rate } = exchanged;
  // One of those that the paper may mean is in its own money.
  const amounts = (row.dollars && file.amounts) ?? [];
  const worth = Math.max(file.total, ...amounts.map((amount) => amount * rate));
  const isLikelyIn = (figure: number) =>
    rate < LEAST_RATE ||
    amounts.includes(figure) ||
    (worth > 0 ? figure * Math.sqrt(rate) < worth : figure * rate < TOO_MUCH);
  const isSaidIn = (figure = 0) => figure > 0 && (currency ? currency !== 'TZS' : isLikelyIn(figure));
  const [total, unitPrice] = [edit.total, edit.unitPrice].map((figure) =>
    isSaidIn(figure) ? Math.round((figure ?? 0) * rate) : figure,
  );
  const areShillings = [total, unitPrice].some(
    (figure) => figure && (figure === edit.total || figure === edit.unitPrice),
  );
  const changed = applyRowEdit(row, { ...edit, total, unitPrice, currency: undefined });
  const left = { ...exchanged, total: roundedToCents(changed.file.total / rate) };
  return withExchanged(changed, exchanged, areShillings ? undefined : left);
}

/** Above the yes: a rate that is far from the usual one was misheard, or has another currency. */
export function oddRates(ready: readonly ExpenseImportRow[]): readonly string[] {
  const odd = ready.flatMap((row) => {
    const { currency = 'TZS', rate = 1 } = exchangedOf(row) ?? {};
    return isAboutRate(rate, currency) ? [] : `${currency} 1 = ${formatMoneyWithCents(rate)}`;
  });
  return odd.length > 0 ? [`⚠ Angalia rate: ${[...new Set(odd)].join(', ')}?`] : [];
}

/** Beside the review: how lines in dollars are booked. */
export function rateText({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  const rated = rows.flatMap((row) => (row.dollars?.total && isIn(row, 'USD') ? row.dollars : []));
  if (rated.length === 0) return [];
  const sum = rated.reduce((all, { total }) => all + total, 0);
  const rates = [...new Set(rated.map(({ rate }) => formatWithCents(rate)))].join(' na ');
  return [
    '',
    `Mistari ${rated.length} ni ya dola (${formatMoneyWithCents(sum, 'USD')}), kwa rate ${rates}. Kama ni nyingine, andika mf. **rate 2,650**.`,
  ];
}

function sumIn(open: ExpenseImportSession, currency: Currency) {
  const rows = open.rows.filter((row) => isIn(row, currency) && row.file.currency === currency);
  return { count: rows.length, sum: rows.reduce((all, { file }) => all + file.total, 0) };
}

/** Only of the dollar the books know the last rate. */
function askForOthers(open: ExpenseImportSession): readonly string[] {
  const others = new Set(
    open.rows.flatMap(({ file }) => (file.currency && file.currency !== 'USD' ? file.currency : [])),
  );
  return [...others].flatMap((currency) => {
    const { count, sum } = sumIn(open, currency);
    return count > 0
      ? `Mistari ${count} iko kwa ${currency} (${formatMoneyWithCents(sum, currency)}). Sema "${currency} 1 ni shilingi …".`
      : [];
  });
}

/** One question for the rate of all lines in each currency; null where there are none. */
export async function askForRate(open: ExpenseImportSession, token: string) {
  const others = askForOthers(open);
  const { count, sum } = sumIn(open, 'USD');
  if (count === 0) return others.length > 0 ? { message: others.join('\n'), askedRate: undefined } : null;
  const askedRate = await lastRate(token);
  const proposal = askedRate > 0 ? `rate ${formatWithCents(askedRate)}` : 'rate 2600';
  const last = askedRate > 0 ? ' (ya mwisho kwenye mfumo)' : '';
  const message =
    `Mistari ${count} iko kwa dola (${formatMoneyWithCents(sum, 'USD')}). Dola moja ni shilingi ngapi? ` +
    `Andika **${proposal}**${last}: yote itabadilishwa kuwa TZS.`;
  return { message: [message, ...others].join('\n'), askedRate };
}
