import { daysBetween } from '@/assistant/answers/reading/days';
import { isOfOther, isOfSameSupplier, isOfType, isOnTruck, isSameCost } from '@/assistant/imports/books/sameCost';
import { type ExpenseImportRow, isRowAlreadyPosted, type OwedExpense } from '@/assistant/imports/importTypes';
import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { costKindIn } from '@/records/expenses/costKind';

type Rows = readonly ExpenseImportRow[];

/** They cost the same on every trip. */
const DAILY: ReadonlySet<string> = new Set(['parking', 'toll', 'allowance']);

/** Its user or its paper says that it was paid, from wherever. */
const isPaid = ({ paidBy, file }: ExpenseImportRow, { supplierId }: OwedExpense) =>
  paidBy ? hasPaid(paidBy, supplierId) : file.isPaid === true;

/** The cost that a line is about, of which `amount` was or is to be paid. */
function isFor(row: ExpenseImportRow, cost: OwedExpense, amount: number): boolean {
  const isEarlier = amount === row.file.total && cost.day <= row.file.expenseDate;
  return isEarlier && isOnTruck(row, cost) && !isOfOther(row, cost) && isSameCost(row, { ...cost, total: amount });
}

/** "Part payment of repair bill 20/12": less than is owed of it, to the same supplier */
function paysPartOf(row: ExpenseImportRow, cost: OwedExpense): boolean {
  const { paidFor, partPaid, total, expenseDate } = row.file;
  const isPart = paidFor?.isPart === true && !partPaid && total < cost.unpaid && cost.day <= expenseDate;
  return isPart && isOnTruck(row, cost) && isOfSameSupplier(row, cost) && isOfType(row, cost);
}

function mayPay(row: ExpenseImportRow, cost: OwedExpense): boolean {
  if (paysPartOf(row, cost)) return true;
  const isNamed = row.file.paidFor?.days.includes(cost.day) === true;
  const isInBooks = row.matchedExpenseId === undefined || row.matchedExpenseId === cost.id;
  return isInBooks && isFor(row, cost, cost.unpaid) && (isNamed || !DAILY.has(costKindIn(row.expenseTypeLabel) ?? ''));
}

/** The same paper was handed in before. */
function isPaidBy(row: ExpenseImportRow, cost: OwedExpense): boolean {
  const { total, expenseDate } = row.file;
  const ofDay = cost.paidOn?.filter(({ day }) => day === expenseDate) ?? [];
  const isPartPaid = ofDay.some(({ amount }) => amount === total) && paysPartOf(row, { ...cost, unpaid: cost.total });
  return (ofDay.length > 0 && isFor(row, cost, cost.total)) || isPartPaid;
}

/** Later, the truck may be on its next trip, for which its escort costs the same. */
const MOST_DAYS = 7;

/** Its receipt comes to just what its seller is owed for this truck since a few days. Fuel may be bought again for the same sum. */
const isReceiptOf = (row: ExpenseImportRow, cost: OwedExpense) =>
  row.file.paidFor !== undefined &&
  isOfSameSupplier(row, cost) &&
  costKindIn(cost.typeName) !== 'fuel' &&
  daysBetween(cost.day, row.file.expenseDate) <= MOST_DAYS;

/** Where several are owed, only a day that is named tells which one was paid. */
function isPaymentOf(row: ExpenseImportRow, cost: OwedExpense, isOnly: boolean): boolean {
  const { days = [], isSent = false, isPart = false } = row.file.paidFor ?? {};
  const isTold = row.isPayment === true || days.includes(cost.day);
  return isPaid(row, cost) && (isTold || (isOnly && (isSent || isPart || isReceiptOf(row, cost))));
}

function withDebt(
  row: ExpenseImportRow,
  owed: readonly OwedExpense[],
  taken: ReadonlySet<OwedExpense>,
): ExpenseImportRow {
  const { owed: before, paysOwed, ...bare } = row;
  // A truck that is at home today may have been on its way then.
  const isOfMonth = row.monthly !== undefined && !row.monthly.isOffTrip;
  const isOther = isOfMonth || (row.order ?? row.dollars ?? row.file.currency ?? row.file.doubt);
  if (row.isBooked || row.isNew || isOther || row.file.fileMarkedPosted) return bare;
  // Nobody owes it any more: the payment went out without an answer, or somebody else has paid it.
  const isGone = ({ id }: OwedExpense) => !owed.some((cost) => cost.id === id && cost.unpaid > 0);
  const paid = before && paysOwed && mayPay(row, before) && isGone(before) ? before : undefined;
  const settled = paid ?? owed.find((cost) => isPaidBy(row, cost));
  if (settled) return { ...bare, status: 'posted_ok', matchedExpenseId: settled.id };
  const { days = [] } = row.file.paidFor ?? {};
  const possible = owed.filter((cost) => !taken.has(cost) && mayPay(row, cost));
  const cost = possible.find(({ day }) => days.includes(day)) ?? possible[0];
  if (!cost) return bare;
  if (!isPaymentOf(row, cost, possible.length === 1)) {
    const isOnlyListed = isRowAlreadyPosted(row) && !row.file.paidFor && !row.isPayment;
    return isOnlyListed ? bare : { ...bare, owed: cost };
  }
  const { supplierId = cost.supplierId, supplierLabel = cost.supplierName } = row;
  const { matchedExpenseId: _, maybeBooked: __, ...open } = bare;
  return { ...open, status: 'not_posted', owed: cost, paysOwed: true, supplierId, supplierLabel };
}

/** Lines that pay what the books have as owed are no costs of their own: each debt is paid once. */
export function withDebtsPaid(rows: Rows, owed: readonly OwedExpense[] = []): Rows {
  const taken = new Set<OwedExpense>();
  return rows.map((row) => {
    const now = withDebt(row, owed, taken);
    if (now.paysOwed && now.owed) taken.add(now.owed);
    return now;
  });
}

/** "Escort ya T 221 DVF, 2026-12-21, Ulinzi Escort Services" */
export const debtText = ({ typeName, truck, day, supplierName }: OwedExpense) =>
  [`${typeName || 'gharama'} ya ${truck}`, day, supplierName].filter(Boolean).join(', ');

/** A line that as it stands would be booked beside what is owed already: it may be its payment, or the same bill once more. */
export function debtBeside(row: ExpenseImportRow, line: number): readonly string[] {
  const { owed, paysOwed } = row;
  if (!owed && !paysOwed && row.file.paidFor?.isOld) {
    return [
      `⚠ Mstari ${line}: vitabu havina deni hilo, kwa hiyo itaandikwa kama gharama mpya. Kama siyo, sema "mstari ${line} ruka".`,
    ];
  }
  if (!owed || paysOwed) return [];
  const told = `⚠ Vitabu vina deni la ${formatMoneyWhole(owed.unpaid)} tayari: ${debtText(owed)}.`;
  return [
    isPaid(row, owed)
      ? `${told} Kama mstari ${line} ndio malipo yake, sema "mstari ${line} inalipa deni".`
      : `${told} Kama ni hiyo hiyo, sema "mstari ${line} ruka".`,
  ];
}
