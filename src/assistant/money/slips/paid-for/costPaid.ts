import { readCostRows } from '@/assistant/answers/reading/companyLists';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import { costInBooks } from '@/assistant/money/orders/tripDebt';
import { isInFull, isSamePayee } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { hasLeft, type SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';
import { LONGEST_OWED_DAYS } from '@/records/expenses/booking/owedCost';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { isForBalance } from './paidAhead';

/** Some write down what a driver got a few days later, or before. */
const DAYS_APART = 3;

/**
 * What was sent to a supplier or a driver pays what the books have of just so much for him: what is owed comes first, and what was
 * paid about that day is this payment. A driver's money is a cost of his truck, also where they have nothing of it yet.
 */
export async function withCostPaid(slip: SlipBatchItem, turn: Turn, names: PartyNames): Promise<SlipBatchItem> {
  const { hints, invoices = [] } = slip;
  const { beneficiary = '', amount, currency = 'TZS', date, truckPlate } = hints;
  const isSent = hasLeft(slip) && invoices.length === 0 && isInFull(beneficiary) && amount && date;
  if (!isSent || currency !== 'TZS' || isForBalance(slip, turn.words, names)) return slip;
  const token = turn.options.token ?? '';
  const trucks = await readTruckList(token).catch(() => []);
  // "IBRAHIM PALLANG": a wallet cuts off long names.
  const isDriver = (name: string) =>
    isSamePayee(name, beneficiary) || normalizeAssistantText(name).startsWith(normalizeAssistantText(beneficiary));
  const [driven, another] = trucks.filter(({ driver_name }) => isDriver(fieldText(driver_name)));
  const own = another ? '' : fieldText(driven?.registration_number);
  const rows = await readCostRows(token, { from: addCalendarDays(date, -LONGEST_OWED_DAYS) }).catch(() => []);
  const theirs = rows
    .map(costInBooks)
    .filter(
      ({ truck, supplierName }) =>
        (!truckPlate || truckPlatesMatch(truckPlate, truck)) &&
        (supplierName ? isSamePayee(supplierName, beneficiary) : own !== '' && truckPlatesMatch(own, truck)),
    );
  const owed = theirs.filter(({ unpaid, day }) => unpaid === amount && day <= date);
  const paid = theirs.filter(
    ({ total, day }) =>
      total === amount && day >= addCalendarDays(date, -DAYS_APART) && day <= addCalendarDays(date, DAYS_APART),
  );
  const [cost, other] = owed.length > 0 ? owed : paid;
  if (cost && !other) {
    const { truck, typeName: called, supplierName: supplier } = cost;
    return { ...slip, cost: { truck, called, supplier } };
  }
  return own && !cost ? { ...slip, cost: { truck: own, called: '', supplier: '' } } : slip;
}
