import { cachedRead } from '@/assistant/answers/reading/cachedRead';
import { loadUnpaidOrders, readCostRows, readList } from '@/assistant/answers/reading/companyLists';
import { dayNumber } from '@/assistant/money/booking/paymentsInBooks';
import { hydrateMonthlyExpenseFromRow } from '@/assistant/money/monthly-expense/monthlySearch';
import { monthsIn } from '@/assistant/reading/amounts-days/months';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { groupBy } from '@/assistant/reconciliation/matching/pairEntries';
import { partsOf } from '@/assistant/reconciliation/matching/sumsInBooks';
import type {
  BankReconFinding,
  BankReconLine,
  PaidCost,
  PaidSupplier,
} from '@/assistant/reconciliation/reconciliationTypes';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';
import { litresOf } from '@/records/documents/receipts/boughtCount';
import { LONGEST_OWED_DAYS } from '@/records/expenses/booking/owedCost';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { readExpense } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import {
  readOrderNumber,
  readOrderSortDate,
  readOrderSupplierId,
  readOrderUnpaidTzs,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { PUT_ASIDE, tradeReader, truckCostIn } from './namedPayments';

/** So near to its payment, a cost that funds have paid may be what the bank has put there for it. */
const PAID_NEAR_DAYS = 14;
const KEPT_MS = 60_000;

/** What a supplier has billed, as the books have it: for a truck, or for the store. */
interface BilledCost {
  readonly id: string;
  readonly supplierId: string;
  readonly plate: string;
  readonly name: string;
  readonly day: string;
  readonly total: number;
  readonly unpaid: number;
  /** Of what trucks cost by the month. */
  readonly month?: number;
  readonly isOrder?: true;
}

function costOfTrip(row: JsonRecord): BilledCost {
  const { id, supplierId, truck: plate, typeName, description, day, total } = readExpense(row);
  const unpaid = routeExpenseUnpaidBalanceTzs(row);
  return {
    id,
    supplierId,
    plate,
    name: typeName || description || fieldText(row.expense_name),
    day,
    total: total ?? 0,
    unpaid,
  };
}

function costOfMonth(row: JsonRecord): BilledCost {
  const { id, supplierId, plate, name, date: day, amount: total, unpaid, month } = hydrateMonthlyExpenseFromRow(row);
  return { id, supplierId, plate, name, day, total, unpaid, month };
}

function costOfOrder(row: JsonRecord): BilledCost {
  const unpaid = readOrderUnpaidTzs(row);
  return {
    ...{ id: readStockOrderId(row), supplierId: readOrderSupplierId(row), plate: '', name: readOrderNumber(row) },
    ...{ day: readOrderSortDate(row), total: unpaid, unpaid, isOrder: true },
  };
}

const PATHS = ['/reports/expenses', '/monthly-expenses', '/stock-orders'];
const loadCostsFrom = cachedRead(PATHS, KEPT_MS, async (token, from) => {
  const [ofTrips, monthly, orders] = await Promise.all([
    readCostRows(token, { from }),
    readList('/monthly-expenses', token),
    loadUnpaidOrders(token),
  ]);
  return [...ofTrips.map(costOfTrip), ...monthly.map(costOfMonth), ...orders.map(costOfOrder)]
    .filter(({ supplierId }) => supplierId !== '')
    .sort((a, b) => a.day.localeCompare(b.day));
});

/** Those that the payments of a statement may be for, the oldest first; null where the books can't be read. */
export function loadBilledCosts(token: string, lines: readonly BankReconLine[]): Promise<readonly BilledCost[] | null> {
  const [first = ''] = lines.map(({ date }) => date).sort();
  return loadCostsFrom(token, addCalendarDays(first, -LONGEST_OWED_DAYS)).catch(() => null);
}

/** "DIESEL T355DNJ PART", "ni sehemu ya deni la mafuta": it buys nothing anew. */
const PAYS_OWED = /\b(?:part|partial|half|sehemu|nusu|awamu|instal+ments?|deni|debts?|owed|arrears)\b/i;

/** "POS NURU PETROLEUM T810DVD" says it by its seller, who sells fuel. */
function tellsWhatFor(words: string, amount: number, trades: readonly (CostKind | null)[]): boolean {
  if (PUT_ASIDE.test(words)) return false;
  const isOfTrade = !PAYS_OWED.test(words) && !trades.includes(null);
  return isOfTrade || costKindIn(words) !== null || litresOf(words, amount) > 1;
}

/** Whoever pays with a card, or a seller's number, buys there and then. */
const PAID_AT_TILL = /\b(?:pos|cards?|kadi|merchant|lipa (?:kwa )?namba|buy goods)\b/i;

/** Paid where a truck passes, and not in parts */
const ON_THE_WAY: ReadonlySet<CostKind | null> = new Set<CostKind>(['toll', 'parking']);

/** "MIZANI WEIGHBRIDGE AGENTS T 160 DXJ mizani" tells beside the name what was bought. */
function tellsBought({ bankLine }: BankReconFinding, suppliers: readonly PaidSupplier[]): boolean {
  const { narration = '' } = bankLine ?? {};
  const names = new Set(suppliers.flatMap(({ label }) => label.toLowerCase().split(/\s+/)));
  // A word of the name that comes again is no name. Banks cut them short.
  const besides = narration
    .toLowerCase()
    .split(/\s+/)
    .filter((word) => {
      const named = [...names].find((name) => word !== '' && name.startsWith(word));
      return named === undefined || !names.delete(named);
    });
  return costKindIn(besides.join(' ')) !== null && !PAYS_OWED.test(narration);
}

/**
 * A cost of another amount may be paid in part, and one that is paid may have taken the funds which the bank has filled up
 * again. Litres, a card, what its user says, and more than is owed for the truck tell a cost of its own.
 */
function mayBeOneOf(costs: readonly BilledCost[], { about, bankLine }: BankReconFinding, isTold: boolean): boolean {
  const { debit = 0, date = '', narration = '' } = bankLine ?? {};
  const owed = costs.reduce((sum, { unpaid }) => sum + unpaid, 0);
  const isToldAnew = about !== undefined && !PAYS_OWED.test(about);
  const isBoughtAnew = isTold || isToldAnew || PAID_AT_TILL.test(narration) || litresOf(narration, debit) > 1;
  const isPart = owed >= debit && !isBoughtAnew;
  return (
    isPart ||
    costs.some(({ total, day }) => total === debit && Math.abs(dayNumber(day) - dayNumber(date)) <= PAID_NEAR_DAYS)
  );
}

/** The only cost of which a line may pay a part, where it says that it does. */
function paidInPart(costs: readonly BilledCost[], words: string, amount: number): BilledCost | undefined {
  const kind = costKindIn(words);
  const isMeant = ({ name, unpaid }: BilledCost) => unpaid > amount && (kind === null || costKindIn(name) === kind);
  const [only, another] = PAYS_OWED.test(words) ? costs.filter(isMeant) : [];
  return another ? undefined : only;
}

function paidOf({ id, name, plate, month, unpaid }: BilledCost, left: number): PaidCost {
  return {
    ...{ id, name: `${name} ${plate}`, isMonthly: month !== undefined, amount: Math.min(unpaid, left) },
    ...(unpaid > left && { partOf: unpaid }),
  };
}

/** Several that are owed for the trucks which a line names, each of them with a share: "T221DVF 900,000 T379DMG 625,000". */
function paidTogether(costs: readonly BilledCost[], plates: readonly string[], amount: number): readonly BilledCost[] {
  const open = costs.flatMap((cost) => (cost.unpaid > 0 ? { cost, amount: cost.unpaid } : []));
  const paid = partsOf(amount, open).map(({ cost }) => cost);
  return plates.every((plate) => paid.some((cost) => truckPlatesMatch(cost.plate, plate))) ? paid : [];
}

const WORK: readonly (CostKind | null)[] = ['repair', 'spares', 'oil'];
/** "Tairi ya T 202 DMW" pays no diesel or insurance of hers; what a garage has put in may be called either way. */
function mayBeOfKind(kind: CostKind | null, { name }: BilledCost): boolean {
  const own = costKindIn(name);
  return kind === null || name === '' || kind === own || (WORK.includes(kind) && WORK.includes(own));
}

/**
 * Whose funds a line reaches that names a supplier: with the bills that it pays, where exactly that much is owed, for the trucks that
 * it names, or the line says that it pays a part. Nobody's, where the books have none of it for its truck: then it is a cost of its
 * own. Each bill is paid once.
 */
export function billedCostReader(costs: readonly BilledCost[] | null, tradeOf = tradeReader([])) {
  const paid = new Set<string>();
  return (finding: BankReconFinding, suppliers: readonly PaidSupplier[]): readonly PaidSupplier[] => {
    const { bankLine: line, about } = finding;
    if (!line || !costs || suppliers.length === 0) return suppliers;
    const open = costs.filter(
      ({ id, supplierId }) => !paid.has(id) && suppliers.some((each) => each.id === supplierId),
    );
    const named = platesIn(about ?? line.narration);
    const { plate } = truckCostIn(finding);
    const plates = named.length > 1 || !plate ? named : [plate];
    const words = [about, line.narration].filter(Boolean).join(' ');

    function withBills(owed: readonly BilledCost[], debit: number): readonly PaidSupplier[] | null {
      const supplier = suppliers.find(({ id }) => owed.length > 0 && owed.every(({ supplierId }) => supplierId === id));
      if (!supplier) return null;
      for (const { id } of owed) paid.add(id);
      const [orders, ofTrucks] = [owed.filter(({ isOrder }) => isOrder), owed.filter(({ isOrder }) => !isOrder)];
      return [
        {
          ...{ id: supplier.id, label: supplier.label },
          ...(orders.length > 0 && { orders: orders.map(({ id, name: number }) => ({ id, number })) }),
          ...(ofTrucks.length > 0 && { costs: ofTrucks.map((cost) => paidOf(cost, debit)) }),
        },
      ];
    }

    if (plates.length === 0) {
      const [only, another] = suppliers;
      const isPutAside = another ?? only?.isGuess ?? only?.isTopup ?? PUT_ASIDE.test(words);
      return (!isPutAside && withBills(billsPaidBy(line.debit, line.date, open), line.debit)) || suppliers;
    }
    const months = monthsIn(line.narration);
    const kind = costKindIn(about ?? '');
    const ofTrucks = open.filter(
      (cost) =>
        plates.some((each) => truckPlatesMatch(cost.plate, each)) &&
        (!cost.month || months.length === 0 || months.includes(cost.month)) &&
        mayBeOfKind(kind, cost),
    );
    const isOfOne = plates.length === 1;
    const only = isOfOne
      ? (ofTrucks.find(({ unpaid }) => unpaid === line.debit) ?? paidInPart(ofTrucks, words, line.debit))
      : undefined;
    const found = withBills(only ? [only] : paidTogether(ofTrucks, plates, line.debit), line.debit);
    if (found) return found;
    const trades = suppliers.map(tradeOf);
    const isTold =
      tellsBought(finding, suppliers) || (trades.every((trade) => ON_THE_WAY.has(trade)) && !PAYS_OWED.test(words));
    const isNew =
      isOfOne &&
      !suppliers.some(({ isTopup }) => isTopup) &&
      tellsWhatFor(words, line.debit, trades) &&
      !mayBeOneOf(ofTrucks, finding, isTold);
    return isNew ? [] : suppliers;
  };
}

/** What is owed to a supplier. */
interface OwedBill {
  readonly id: string;
  readonly day: string;
  readonly unpaid: number;
  /** Of the store, and no truck's. */
  readonly isOrder?: true;
}

/** Among more bills than these, some come to any sum by chance. */
const FEW = 5;

const comesTo = (bills: readonly OwedBill[], amount: number) =>
  bills.reduce((sum, { unpaid }) => sum + unpaid, 0) === amount;

/**
 * The bills that a payment pays where nobody names them: the only one of that amount, all of a day, all orders, all costs of trucks or
 * simply all that come to it, or the only ones of a few.
 */
export function billsPaidBy<Bill extends OwedBill>(
  amount: number,
  day: string,
  bills: readonly Bill[],
): readonly Bill[] {
  const open = bills.filter((bill) => bill.unpaid > 0 && bill.day <= day);
  const same = open.filter(({ unpaid }) => unpaid === amount);
  if (same.length > 0) return same.length === 1 ? same : [];
  const sorts = [({ day: ofDay }: Bill) => ofDay, ({ isOrder }: Bill) => String(isOrder), () => ''];
  const together = sorts.flatMap((sort) => [...groupBy(open, sort).values()]).filter((each) => comesTo(each, amount));
  const [found, another] = new Map(together.map((each) => [each.map(({ id }) => id).join(), each])).values();
  if (found) return another ? [] : found;
  const few = open.length > FEW ? [] : open.map((bill) => ({ bill, amount: bill.unpaid }));
  return partsOf(amount, few).map(({ bill }) => bill);
}
