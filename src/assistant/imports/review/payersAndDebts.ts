import { isOfNoTruck } from '@/assistant/imports/cost-kinds/officeCosts';
import { debtBeside } from '@/assistant/imports/debts/debtsPaid';
import { payAllOrders, payOrders } from '@/assistant/imports/debts/payOrders';
import { anotherCost } from '@/assistant/imports/line-orders/readRowEdit';
import { dayPaidOf } from '@/assistant/imports/payers/dayPaid';
import { FROM_THEIR_FUNDS, fundsThatMayPay } from '@/assistant/imports/payers/fundsSaid';
import { hasPaid, lacksPayer, paymentKnown } from '@/assistant/imports/payers/paymentKnown';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { suppliersOf } from '../importTexts';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted, lineAt } from '../importTypes';
import { firstLines, type Positions } from './bulkPlan';

const MOST_DEBTS = 3;

export function supplierLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const suppliers = suppliersOf(ready);
  const isOne = suppliers.length === 1 && suppliers[0]?.count === ready.length;
  return suppliers.map(({ label, isKnown, count }) => {
    const lines = isOne ? '' : ` · mistari ${count}`;
    return isKnown
      ? `Supplier: ${label} (itaonekana chini ya supplier huyu)${lines}`
      : `⚠ Supplier "${label}" haijulikani — zitaonekana kwenye route tu, si chini ya supplier${lines}`;
  });
}

/** The tills and accounts that have paid, and what is owed: a clerk sees what his paper doesn't say. */
export function payerLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  const sums = new Map<string, { count: number; sum: number }>();
  for (const [state, amount] of ready.flatMap(paymentsOf)) {
    const { count, sum } = sums.get(state) ?? { count: 0, sum: 0 };
    sums.set(state, { count: count + 1, sum: sum + amount });
  }
  return [...sums].map(([state, { count, sum }]) => `${state}: ${formatMoneyWhole(sum)} · mistari ${count}`);
}

const OWED = 'Haijalipwa, itabaki deni';

/** Who has paid how much of a line, and what of it stays owed. */
function paymentsOf(row: ExpenseImportRow): readonly [string, number][] {
  const { paidBy, file, supplierId, supplierLabel } = row;
  if (!hasPaid(paidBy, supplierId)) return [[OWED, file.total]];
  const { label, isFunds, part = file.total } = paidBy;
  const day = dayPaidOf(row) === file.expenseDate ? '' : `, tarehe ${dayPaidOf(row)}`;
  const payment: [string, number] = [`Imelipwa kutoka ${label}${isFunds ? ` kwa ${supplierLabel}` : ''}${day}`, part];
  return part < file.total ? [payment, [OWED, file.total - part]] : [payment];
}

/** Whose a cost without a truck is, who has paid it may tell: the office has what comes out of its till. */
export const asksPayer = (row: ExpenseImportRow) =>
  lacksPayer(row) ||
  ((isOfNoTruck(row) || (row.ofOwner !== undefined && row.status === 'missing_route')) &&
    !row.file.doubt &&
    paymentKnown(row) === null);

const WHO_HAS_PAID = 'kutoka akaunti gani, au ni deni la nani? Sema mf. "petty cash Tunduma" au "deni la …".';
export const ASKS_PAYER = `❔ Imelipwa ${WHO_HAS_PAID}`;

/** One question for all lines of which nobody knows who has paid them, or is owed for them. */
export function payerAsked({ rows }: ExpenseImportSession, issues: Positions): readonly string[] {
  const lines = issues.flatMap((at) => (rows[at] && asksPayer(rows[at]) ? lineAt(rows, at) : []));
  if (lines.length === 0) return [];
  return ['', lines.length === rows.length ? ASKS_PAYER : `❔ Mstari ${lines.join(', ')}: imelipwa ${WHO_HAS_PAID}`];
}

export function fundsLines(open: ExpenseImportSession): readonly string[] {
  const funds = fundsThatMayPay(open);
  const told = `Kwa ${open.supplierLabel} tuna salio ${formatMoneyWhole(funds)}`;
  return funds > 0 ? [`${told}: kama ndilo limelipa, sema "${FROM_THEIR_FUNDS}".`] : [];
}

/** What the books have with a supplier doesn't do for all that he has taken off it. */
export function lackingFunds({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const owed = new Map<string, number[]>();
  for (const at of ready) {
    const { paidBy, supplierLabel } = rows[at] ?? {};
    if (!paidBy?.lacking) continue;
    const held = `${supplierLabel} vitabu vina ${formatMoneyWhole(paidBy.lacking.available, paidBy.lacking.currency)}`;
    owed.set(held, [...(owed.get(held) ?? []), lineAt(rows, at)]);
  }
  return [...owed].map(([held, lines]) => `⚠ Kwa ${held} tu, haitoshi zote: mstari ${lines.join(', ')} inabaki deni.`);
}

export function owedLines(open: ExpenseImportSession): readonly string[] {
  const [order, ...others] = payOrders(open);
  if (order && others.length > 0) {
    const [all] = payAllOrders(open);
    return [
      '',
      `Ziko kwenye vitabu, lakini ${others.length + 1} bado hazijalipwa. ${all ? `Kuzilipa, sema "${all}", au` : 'Kama zimelipwa, sema'} moja moja:`,
      ...firstLines([order, ...others], MOST_DEBTS).map((line) => `  ${line}`),
    ];
  }
  const isOwed = open.rows.some((row) => row.owed && isRowAlreadyPosted(row));
  const said = isOwed ? 'imelipwa na petty cash Tunduma' : order;
  return said ? ['', `Ipo kwenye vitabu, lakini bado haijalipwa. Kama imelipwa, sema "${said}".`] : [];
}

/** A cost that its supplier is still owed is paid, and never booked a second time without a word. */
export function debtLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const paying = ready.flatMap((at) => (rows[at]?.paysOwed ? lineAt(rows, at) : []));
  const [first] = paying;
  const beside = ready.flatMap((at) => (rows[at] ? debtBeside(rows[at], lineAt(rows, at)) : []));
  return [
    ...(first
      ? [
          `Mstari ${paying.join(', ')}: ipo kwenye vitabu kama deni, kwa hiyo inalipwa hiyo, haiandikwi tena. Kama ni nyingine, sema "${anotherCost(first)}".`,
        ]
      : []),
    ...firstLines(beside, MOST_DEBTS),
  ];
}

/** A bill's advance may be in no book yet: whoever pays all of it later pays that twice. */
export function partLines({ rows }: ExpenseImportSession, ready: Positions): readonly string[] {
  const paid = ready.flatMap((at) => {
    const { file, paidBy } = rows[at] ?? {};
    return file?.partPaid && paidBy?.isOwed ? [{ line: lineAt(rows, at), part: file.partPaid }] : [];
  });
  const ofBill = [
    { line: paid.map(({ line }) => line).join(', '), part: paid.reduce((sum, { part }) => sum + part, 0) },
  ];
  return (paid.length > 1 && areOfOneBill(rows) ? ofBill : paid).map(
    ({ line, part }) =>
      `⚠ Mstari ${line}: karatasi inasema ${formatMoneyWhole(part)} imeshalipwa. Kutoka akaunti gani? Sema mf. "petty cash Tunduma", la sivyo yote inabaki deni.`,
  );
}

export function oldBalanceLines(ready: readonly ExpenseImportRow[]): readonly string[] {
  return ready.flatMap(({ file: { oldBalance } }) =>
    oldBalance ? `Deni la nyuma (${formatMoneyWhole(oldBalance)}) halimo: si la bili hii.` : [],
  );
}
