import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { namesOldBalance } from '@/records/documents/oldBalance';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { withWholePlates } from '../lists/wholePlates';
import { parseSlipBatchAction } from '../money/slips/slipFlows';
import { clausesOf } from '../money/talk/clausesOf';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOnlyAmount } from '../reading/readReplyAmount';
import { dayPlacesIn } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { matters } from '../uploads/eachClause';
import { isInDoubt } from './books';
import { inShillings, rateFor } from './dollarLines';
import { analyseRows } from './expenseComparison';
import { withOwnFunds } from './fundsSaid';
import { buildExpenseImportSession } from './importSession';
import { type ExpenseImportSession, isSettled } from './importTypes';
import { isConfirm, readSupplierCommand } from './importWords';
import { commandIn, isLineOrder } from './lineCommand';
import { amountsInDigits, orderIn } from './lineOrder';
import { payerPlacesIn, saysAllOfIt, saysPartPaid } from './linePayer';
import { HAS_NO_TRIP, mayHaveNoTrip, NOT_OF_TRIP, STANDING } from './monthlyLines';
import { plateOfLine } from './routeResolution';
import { areOfOneBill } from './saidOfBill';
import { POST_ALL } from './saidOfFile';
import { inShillingsSaid } from './saidShillings';
import { isOfFile, LIMITS, wordsIn } from './wordsOfFile';

interface SaidOfReceipt {
  /** What could have stood beside the paper. */
  readonly known: readonly string[];
  /** Corrections, as of any line. */
  readonly rest: string;
}

/** "Bei ni 3,100 na imelipwa na petty cash" */
const AND_PAID = /\s+(?:na|and)\s+(?=(?:i|zi|ya|tu|ni)(?:me|li)\p{L}{3}|(?:was |were |is )?paid\b)/giu;

const IS_OLD = /\b(?:zamani|nyuma|old one|previous one)\b/i;
const IS_SETTLED = new RegExp(
  wrapped`
    \b(?:
      (?:i|li|ya)?(?:ach(?:a|e|ana)|toe|ondoe)|toa|ondoa|bila|si|sio|siyo|usi\w+|leave|skip|without|not|ignore|drop|
      no|paid|\w*(?:li|me)(?:sha)?(?:i|li)?lip(?:a|wa)
    )\b
  `,
  'i',
);

/** "Mbili tu, deni la nyuma acha": of a bill that was read without it, nothing is left to be done for that. */
function withoutOldBalanceSaid(words: string, { rows: [row] }: ExpenseImportSession): string {
  const isDone = (clause: string) =>
    (namesOldBalance(clause) || IS_OLD.test(clause)) && IS_SETTLED.test(clause) && !/\d/.test(clause);
  const clauses = row?.file.oldBalance ? clausesOf(words) : [];
  return clauses.some(isDone) ? clauses.filter((clause) => !isDone(clause)).join(', ') : words;
}

/** "Toa petty cash Dar" says what has paid, and leaves no line out. */
function withPayerTaken(words: string, { payers = [] }: ExpenseImportSession): string {
  const [payer] = payerPlacesIn(words, payers);
  return payer && /^\W*toa\W*$/i.test(words.slice(0, payer.from)) ? `kutoka ${words.slice(payer.from)}` : words;
}

const WAS_OWED = /\b(?:i?liku?wa|ilikua|was|deni|debt)\b/gi;

/** "Ni ile ya tarehe 18, ilikuwa haijalipwa", of a receipt that pays the debt of that day */
function namesDebtPaid(words: string, open: ExpenseImportSession): boolean {
  const [row, another] = open.rows;
  const days = dayPlacesIn(words);
  const rest = days.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);
  const isOfDebt = !another && row?.paysOwed === true && days.some(({ day }) => day === row.owed?.day);
  return isOfDebt && days.length === 1 && isOfFile(rest.replace(WAS_OWED, ' '), open) && !LIMITS.test(rest);
}

/** Of a receipt, its truck, who has paid it and what it is worth may also be told afterwards; null where nothing is. */
export function saidOfReceipt(said: string, open: ExpenseImportSession): SaidOfReceipt | null {
  const words = withPayerTaken(withOwnFunds(withoutOldBalanceSaid(said, open), open), open);
  if (words === '') return { known: [], rest: POST_ALL };
  const [row, another] = open.rows;
  if (mayHaveNoTrip(open.rows) && isConfirm(words)) return { known: [HAS_NO_TRIP], rest: POST_ALL };
  if (!hasQuestionWord(words) && namesDebtPaid(words, open)) return { known: [], rest: POST_ALL };
  // Of several lines, "parking ya T 103 DQC" says more.
  const mayRepeat =
    !another || (areOfOneBill(open.rows) && clausesOf(words).every((each) => costKindIn(each) === null));
  // "Bima ya mwezi", of what was looked for on a trip
  const isStanding = mayHaveNoTrip(open.rows) && STANDING.test(words);
  if (row && mayRepeat && !isStanding && repeatsReceipt(words, open)) return { known: [], rest: POST_ALL };
  // "Monthly expense hii" is about the paper.
  const isOther = hasQuestionWord(words) || (beginsWithCommand(words) && !NOT_OF_TRIP.test(words));
  const kind = parseSlipBatchAction(words);
  if (!row || another || isOther || (kind && kind !== 'monthly_expense')) return null;
  if (isSettled(row) || isInDoubt(row)) return null;
  const clauses = clausesOf(words.replace(AND_PAID, '. '));
  if (saysPartPaid(words, open)) return { known: [words], rest: POST_ALL };
  if (clauses.length < 2 && orderIn(words) !== null) return null;
  const isWorth = inShillingsSaid(row.file, words) !== row.file;
  const tells = (clause: string) =>
    payerPlacesIn(clause, open.payers ?? []).length > 0 ||
    NOT_OF_TRIP.test(clause) ||
    (isStanding && STANDING.test(clause)) ||
    rateFor(clause, open) !== null ||
    (isWorth && readNamedAmounts(clause).length > 0);
  if (!clauses.some(tells)) return null;
  const hasFigure = (clause: string) => /\d/.test(clause.replace(platesIn(clause)[0] ?? '', '')) && !isWorth;
  // "Lita 300 za petty cash" says more of its line.
  if (clauses.some((clause) => tells(clause) && hasFigure(clause) && !rateFor(clause, open) && !saysSame(clause, open)))
    return null;
  const known = clauses.filter((clause) => tells(clause) || platesIn(clause).length > 0);
  // "45,000", where that could hardly be read, settles it.
  const isAmount = (clause: string) => row.file.doubt === 'amount' && isOnlyAmount(clause);
  const others = clauses.filter((clause) => !known.includes(clause) && (isAmount(clause) || !saysSame(clause, open)));
  const mayChange = (clause: string) =>
    isAmount(clause) ||
    matters(amountsInDigits(clause)) ||
    readSupplierCommand(clause) !== null ||
    commandIn(clause, open) !== clause;
  // "Parking, petty cash Dar", of what the paper calls otherwise; "Fundi Truck Spares" is whom it names.
  const seller: readonly string[] = wordsIn(row.supplierLabel ?? '');
  const isOtherKind = (clause: string) =>
    ![null, costKindIn(row.expenseTypeLabel)].includes(costKindIn(clause)) &&
    !(wordsIn(clause).length > 1 && wordsIn(clause).every((word) => seller.includes(word)));
  const called = others.find((clause) => isOtherKind(clause) && !mayChange(clause));
  if (called && !others.some(mayChange)) return { known, rest: `aina ${called}` };
  // "137,500 tsh, Kasumbalesa Transit Desk" says who was paid, too.
  const orders = others.map((clause) => {
    const order = commandIn(clause, open);
    // "Labour ilikuwa 80,000" is only a part of it.
    return isAmount(clause) || (isLineOrder(order) && costKindIn(clause) === null) ? order : clause;
  });
  return others.some(mayChange) ? { known, rest: orders.join(', ') } : { known: [...known, ...others], rest: POST_ALL };
}

/** "Bima ya 619 DKW", where it is that truck's. */
function withoutTruck(words: string, { rows }: ExpenseImportSession): string {
  const [, number, letters] = /(\d{3})\s?([A-Z]{3})$/.exec(rows[0]?.file.truckHint ?? '') ?? [];
  return number ? words.replace(new RegExp(`\\b(?:T\\s?)?${number}(?:\\s?${letters})?\\b`, 'i'), '') : words;
}

/** "Trip 1051", where it is of that one. */
function withoutTrip(words: string, { rows }: ExpenseImportSession): string {
  const isOwn = (number: string) => ` ${rows[0]?.routeDetail} `.includes(` ${number} `);
  return words.replace(/\b(?:trip|safari|route)\s+(?:(?:ya|no|namba)\s+)?([\d-]+)/gi, (trip, number) =>
    isOwn(number) ? '' : trip,
  );
}

/** "Tarehe 17, balance yao", where that is its day, and what has paid it. */
function withoutDayAndPayer(words: string, { rows: [row], payers = [] }: ExpenseImportSession): string {
  const { label, isOfOther, part } = row?.paidBy ?? {};
  const isOtherPart = part !== undefined && saysAllOfIt(words);
  const same = [
    ...dayPlacesIn(words).filter(({ day }) => day === row?.file.expenseDate),
    ...payerPlacesIn(words, payers).filter(({ payer }) => label === payer.label && !isOfOther && !isOtherPart),
  ];
  return same
    .toSorted((one, other) => other.from - one.from)
    .reduce((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, words);
}

/** "Tairi 2", where they are two. */
function saysSame(words: string, open: ExpenseImportSession): boolean {
  const clause = withoutDayAndPayer(withoutTrip(withoutTruck(words, open), open), open);
  const totals = open.rows.map(({ file, dollars }) => [file.total, dollars?.total ?? 0]);
  const sums = [0, 1].map((at) => totals.reduce((sum, each) => sum + (each[at] ?? 0), 0));
  const figures = [...sums, ...open.rows.flatMap(({ file }) => [file.qty, file.unitPrice, file.total])];
  const isKnown = (figure: string) => figures.includes(Number(figure.replaceAll(',', '')));
  const isCount = (word: string) => (countWord(word) ?? 0) > 1 && isKnown(`${countWord(word)}`);
  const said = amountsInDigits(clause)
    .replace(/\p{L}+/gu, (word) => (isCount(word) ? '' : word))
    .replace(/\d[\d,]*/g, (figure) => (isKnown(figure) ? '' : figure));
  return said !== words && isOfFile(said, open);
}

/** "T 726 DLK haijalipwa", "check trip 1170" */
const SAYS_MORE = /\?|\b(?:ha(?:tu|wa|zi|i|u|li|ya)\p{L}+|bado|missing|unpaid|check|kagua)\b/iu;

/** "Trip 1170", "road toll 632 DFU, mizani": whoever only names what stands in the summary agrees with it. */
function repeatsReceipt(words: string, open: ExpenseImportSession): boolean {
  const clauses = clausesOf(words);
  const isSame = clauses.map((clause) => saysSame(clause, open));
  const isAllOfIt = clauses.every((clause, at) => isSame[at] || isOfFile(clause, open));
  return isAllOfIt && isSame.includes(true) && !SAYS_MORE.test(words) && !LIMITS.test(words);
}

/** The receipt, read again with that beside it. */
export async function withSaidOfReceipt(
  { known }: SaidOfReceipt,
  open: ExpenseImportSession,
  token: string,
): Promise<ExpenseImportSession> {
  const [row] = open.rows;
  if (!row || known.length === 0) return open;
  // What was recorded as a cost of the month stays one.
  const ofMonth = row.monthly && !row.monthly.isOffTrip ? [`monthly expense hii, ${row.monthly.name}`] : [];
  const words = [...known, ...ofMonth].join(', ');
  const [plate = ''] = platesIn(await withWholePlates(words, token));
  // Who has paid is known by now, whatever its paper says.
  const { isFromDeposit: _, ...own } = inShillingsSaid(row.file, words);
  const file = {
    ...own,
    ...(row.paidBy && { paidFrom: undefined }),
    supplierName: row.supplierLabel ?? row.file.supplierName,
    truckHint: formatSystemTruckPlate(plate) || row.file.truckHint,
  };
  const read = await buildExpenseImportSession(token, open.fileName, [file], { words });
  const { dollars } = file.total === row.file.total ? row : {};
  const { isSkipped, isNew, possibleTrucks } = row;
  const rows = read.rows.map((now) => ({
    ...now,
    paidBy: now.paidBy ?? row.paidBy,
    ...(dollars && { dollars }),
    ...(isSkipped && { isSkipped }),
    ...(isNew && { isNew }),
    ...(possibleTrucks && !plateOfLine(now.file) && { possibleTrucks }),
  }));
  const compared = { ...read, rows, skipped: open.skipped };
  const now = isNew ? analyseRows(compared) : compared;
  const [rate] = known.flatMap((clause) => rateFor(clause, now) ?? []);
  return rate ? inShillings(now, rate) : now;
}
