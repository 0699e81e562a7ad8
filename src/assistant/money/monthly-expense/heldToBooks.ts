import { isCostCalled, isCostNamed, isSameCostName } from '@/assistant/reading/costs/standingCosts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normTruckPlate } from '@/records/trucks/plates';
import type { Turn } from '../../turn/turn';
import type { Resolved } from '../moneyKind';
import { isPlateAmong, platesOf, splitOf, totalOf } from './costShares';
import { isShared, type MonthlyExpenseDraft } from './monthlyDraft';
import { type FoundExpense, hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { readMonthlyExpenses } from './resolveMonthly';
import { buildRegistrationSplitPayRequests } from './sharedPayment';

type Draft = MonthlyExpenseDraft;

const MOST_NOTES = 3;
/** "Weka 321 pia" names a truck: nothing that is paid by the month costs so few shillings. */
const LEAST_SHARE = 1000;

const costsInBooks = async (turn: Turn): Promise<readonly FoundExpense[]> =>
  (await readMonthlyExpenses(turn)).map(hydrateMonthlyExpenseFromRow);

/** Of what such a cost comes to in the books, an amount is that of each truck, or of all: else the user is asked. */
export async function withSharingOfBooks(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { expenseName = '', amount = 0, sharedPlates = [] } = at.draft;
  const rows = await costsInBooks(turn).catch(() => []);
  const alike = rows.filter(({ name }) => isCostCalled(name, expenseName)).map((each) => each.amount);
  const usual = alike.toSorted((a, b) => a - b)[Math.floor(alike.length / 2)] ?? 0;
  const isNear = (count: number) => amount > 0.6 * usual * count && amount < 1.5 * usual * count;
  const fitting = (
    [
      ['each', 1],
      ['whole', sharedPlates.length],
    ] as const
  ).filter(([, count]) => isNear(count));
  const [only, another] = fitting;
  return only && !another ? { ...at, draft: { ...at.draft, sharing: only[0] } } : at;
}

/**
 * A slip proves a payment: of a cost that the books have as owed, it is no second one. A card that costs less than that is another cost.
 */
export async function asPaymentOfOwed(draft: Draft, turn: Turn): Promise<Draft> {
  const { mode, slipUri, isOfPaper, truckQuery = '', expenseName, amount = 0, month } = draft;
  if (mode !== 'create' || !slipUri || isShared(draft) || !truckQuery || !amount) return draft;
  const costs = await costsInBooks(turn);
  const owed = costs.filter(
    ({ plate, name, unpaid, supplierId }) =>
      supplierId !== '' &&
      normTruckPlate(plate) === normTruckPlate(truckQuery) &&
      (expenseName ? unpaid >= amount && isCostNamed(name, expenseName) : unpaid === amount),
  );
  const alike = owed.filter(({ unpaid }) => unpaid === amount);
  const [expense, another] = alike.length > 0 || isOfPaper ? alike : owed.filter((cost) => cost.month === month);
  if (!expense || another) return draft;
  const { date, description, accountLabel, isFromFunds } = draft;
  return { mode: 'pay', expense, amount, date, description, slipUri, accountLabel, isFromFunds };
}

/** A new cost goes by the name that the books have for it, and whoever has it there already is told: it would be there twice. */
export async function asInBooks(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { mode, truckLabel = '', expenseName = '', month } = at.draft;
  if (mode !== 'create') return at;
  const costs = await costsInBooks(turn).catch(() => []);
  const names = costs.map(({ name }) => name).filter((name) => isSameCostName(name, expenseName));
  const [nameInBooks, another] = new Set(names);
  const plates = isShared(at.draft) ? platesOf(at.draft) : [truckLabel];
  const notes = costs
    .filter((cost) => cost.month === month && isPlateAmong(cost.plate, plates) && isCostNamed(cost.name, expenseName))
    .toSorted((one, other) => other.unpaid - one.unpaid)
    .map(inBooksAlready);
  return {
    ...at,
    draft: { ...at.draft, nameInBooks: another ? undefined : nameInBooks },
    notes: [...at.notes, ...notes.slice(0, MOST_NOTES)],
  };
}

function inBooksAlready({ name, plate, month, unpaid, amount }: FoundExpense): string {
  const there = `⚠️ ${name} ya ${plate}, mwezi ${month}, imo tayari`;
  return unpaid > 0
    ? `${there} na inadaiwa ${formatMoneyWhole(unpaid)}. Kuilipa andika "lipa monthly expense ${name} ${plate}".`
    : `${there}: ${formatMoneyWhole(amount)}, imelipwa. Ndio itaandika nyingine.`;
}

/** Every truck is looked at before the first request goes out. */
export async function checkShares(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { draft } = at;
  const trucks = splitOf(draft);
  if (draft.mode === 'pay') {
    const shared = buildRegistrationSplitPayRequests(draft, await readMonthlyExpenses(turn));
    if ('payments' in shared) return { ...at, draft: { ...draft, payments: shared.payments } };
    const { plates } = shared;
    const names = plates.length < trucks.length ? [`iondoe truck ${plates.join(', ')}`] : [];
    return { ...at, errors: [shared.refusal], names };
  }
  if (Math.round(totalOf(draft)) >= trucks.length * LEAST_SHARE) return at;
  return { ...at, errors: [`Kiasi ni kidogo mno kwa magari ${trucks.length}.`], names: [] };
}
