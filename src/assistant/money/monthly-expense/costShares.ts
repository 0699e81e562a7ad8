import { typedTruck } from '@/assistant/money/names/trucks';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import { normTruckPlate } from '@/records/trucks/plates';
import { isShared, type MonthlyExpenseDraft } from './monthlyDraft';
import { shareOf, type TruckShare } from './ownShares';
import { type RegistrationSplitTruck, selectedRegistrationSplitTrucks } from './registrationSplit';

/** However they are written: "T 125 DEF", "t125def" */
export function isPlateAmong(plate: string, plates: readonly string[]): boolean {
  return plates.some((each) => normTruckPlate(each) === normTruckPlate(plate));
}

/** A cost of several trucks that were named. */
export function sharedBy(plates: readonly string[]): Partial<MonthlyExpenseDraft> {
  const nobody = { truckId: undefined, truckQuery: undefined, truckLabel: undefined, nearPlates: undefined };
  const anew = { registrationNameId: undefined, registrationNameLabel: undefined, splitTruckIds: undefined };
  return { ...nobody, ...anew, target: 'registration_name', sharedPlates: plates };
}

/** Whoever carries a new cost now, in place of those before. */
export function carriedBy([plate = '', ...others]: readonly string[]): Partial<MonthlyExpenseDraft> {
  const alone = { target: 'truck', sharedPlates: undefined, splitTrucks: undefined, ...typedTruck(plate) } as const;
  return { ...sharedBy([plate, ...others]), ...(others.length === 0 && alone) };
}

export function splitOf({ splitTrucks = [], splitTruckIds }: MonthlyExpenseDraft): readonly RegistrationSplitTruck[] {
  return selectedRegistrationSplitTrucks(splitTrucks, splitTruckIds);
}

/** Whoever carries the cost. */
export function platesOf(draft: MonthlyExpenseDraft): readonly string[] {
  return isShared(draft) ? splitOf(draft).map(({ plate }) => plate) : platesIn(draft.truckLabel ?? '');
}

/** What each truck of a shared cost carries. */
export function sharesOf(draft: MonthlyExpenseDraft): readonly number[] {
  const { amount = 0, sharing, ownShares } = draft;
  const trucks = splitOf(draft);
  const alike = sharing === 'each' ? trucks.map(() => amount) : splitAmountAcrossCount(amount, trucks.length);
  const own = ownShares?.beside === amount ? ownShares : undefined;
  return own ? trucks.map(({ plate }, at) => shareOf(plate, own) ?? alike[at] ?? 0) : alike;
}

/** What all trucks of a cost carry together. */
export function totalOf(draft: MonthlyExpenseDraft): number {
  return isShared(draft) && splitOf(draft).length > 0
    ? sharesOf(draft).reduce((sum, share) => sum + share, 0)
    : (draft.amount ?? 0);
}

/** Do the trucks carry alike? */
export function isEven(draft: MonthlyExpenseDraft): boolean {
  const shares = sharesOf(draft);
  return Math.max(...shares) - Math.min(...shares) <= 1;
}

/**
 * The cost with what a reply says that single trucks of it carry. Of a total, the last one carries the rest; null where
 * more of them aren't told.
 */
export function withOwnShares(draft: MonthlyExpenseDraft, said: readonly TruckShare[]): MonthlyExpenseDraft | null {
  const { amount = 0, sharing, ownShares } = draft;
  const own = { beside: amount, shares: [...said, ...(ownShares?.beside === amount ? ownShares.shares : [])] };
  if (sharing === 'each') return { ...draft, ownShares: own };
  const trucks = splitOf(draft);
  const told = trucks.reduce((sum, { plate }) => sum + (shareOf(plate, own) ?? 0), 0);
  const [untold, another] = trucks.filter(({ plate }) => shareOf(plate, own) === undefined);
  if (another || (untold && told >= amount)) return null;
  const rest = untold ? [{ plate: untold.plate, amount: amount - told }] : [];
  const total = untold ? amount : told;
  return { ...draft, amount: total, ownShares: { beside: total, shares: [...own.shares, ...rest] } };
}
