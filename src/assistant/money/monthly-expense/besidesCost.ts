import { withoutMonth } from '@/assistant/reading/amounts-days/months';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutCostName } from '@/assistant/reading/costs/standingCosts';
import { withFundsAsSupplier } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { namesItsFunds } from './costPayers';
import { isPlateAmong, splitOf } from './costShares';
import { readTruckChanges } from './leftOutTrucks';
import { isShared, type MonthlyExpenseDraft, paymentsTotal, paysSeveral, type TruckPayment } from './monthlyDraft';
import { withoutSharing } from './sharing';

/** Of a text, what neither a month nor the trucks of a shared cost take. Who is to be left out has to be out. */
export function besidesMonthAndTrucks(words: string, draft: MonthlyExpenseDraft): string {
  if (namesItsFunds(draft, words)) return '';
  const isMonthTaken = draft.month !== undefined || draft.mode === 'pay';
  const named = draft.expense?.name ?? draft.payments?.map(({ name }) => name).join(' ') ?? '';
  const typed = draft.isFromFunds ? withFundsAsSupplier(words) : words;
  const rest = withoutCostName(withoutSharing(isMonthTaken ? withoutMonth(typed) : typed), named);
  if (paysSeveral(draft)) return besidesPayments(rest, draft.payments ?? []);
  return isShared(draft) ? besidesSplit(rest, draft) : rest;
}

const withoutPlates = (words: string, plates: readonly string[]) =>
  platesIn(words)
    .filter((plate) => isPlateAmong(plate, plates))
    .reduce((left, plate) => left.replace(plate, ' '), words);

function besidesPayments(words: string, payments: readonly TruckPayment[]): string {
  const sums = [...payments.map(({ amount }) => amount), paymentsTotal(payments)];
  // What is said to be owed, and is.
  const said = readNamedAmounts(words).filter(({ value }) => value !== null && sums.includes(value));
  const left = said.reduce((rest, { from, to }) => rest.replace(words.slice(from, to), ' '), words);
  return withoutPlates(
    left,
    payments.map(({ plate }) => plate),
  );
}

function besidesSplit(words: string, draft: MonthlyExpenseDraft): string {
  const charged = splitOf(draft).map(({ plate }) => plate);
  const changes = readTruckChanges(words);
  return changes.out.some((plate) => isPlateAmong(plate, charged)) ? words : withoutPlates(changes.rest, charged);
}
