import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readExpenseId } from '@/records/expenses/expenseId';
import { isPaymentOpen } from '@/records/expenses/monthly/payMonthlyExpense';
import { readRegistrationTrucks } from '@/records/expenses/monthly/registrationTrucks';
import { truckMatchHints, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';

import { loadBanks, loadRegistrationNames } from '../../lists/moneyLists';
import { neededList } from '../../lists/neededList';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { readShillings } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { oncePerMessage } from '../../turn/oncePerMessage';
import type { Turn } from '../../turn/turn';
import { accountNotFound, findAccount } from '../accounts';
import { findCompany } from '../companies';
import type { Resolved } from '../moneyKind';
import { findSupplier, supplierNames, supplierNotFound } from '../suppliers';
import { findTruck, typedTruck } from '../trucks';
import type { TruckChanges } from './leftOutTrucks';
import { type MonthlyExpenseDraft, paysSeveral, type TruckPayment } from './monthlyDraft';
import { hydrateMonthlyExpenseFromRow, pickMonthlyExpenseRow } from './monthlySearch';
import { monthIn } from './months';
import { type OwedCost, owedCostsIn } from './owedCosts';
import { applyRegistrationSplitTruckCommand, registrationSplitTrucksFromRows } from './registrationSplit';

type Draft = MonthlyExpenseDraft;
type Rows = readonly JsonRecord[];

export const readMonthlyExpenses = oncePerMessage<Rows>(({ options }) => {
  const reading = fetchAuthedResource('/monthly-expenses', options.token ?? '').then(normalizeApiListResponse);
  return neededList('monthly expenses', reading);
});

const readCompanyTrucks = oncePerMessage(({ options }, asked) =>
  fetchAuthedResource(`/monthly-expenses/registration-name-trucks?${asked}`, options.token ?? '', { priority: true }),
);

function resolved(draft: Draft, errors: readonly string[] = [], names: readonly string[] = []): Resolved<Draft> {
  return { draft, errors, names, notes: [] };
}

/** Each of several costs in full. */
export function payingAll(costs: readonly OwedCost[]): Partial<Draft> {
  return {
    payments: costs.map(({ id, truckId, plate, name, month, unpaid, paid }): TruckPayment => {
      return { expenseId: id, truckId, plate, name: `${name}, mwezi ${month}`, amount: unpaid, paidBefore: paid };
    }),
    registrationNameLabel: [...new Set(costs.map(({ company }) => company))].join(', '),
    supplierLabel: [...new Set(costs.map(({ supplier }) => supplier))].join(', '),
  };
}

/** The cost that is corrected or paid, as the books have it now. */
export async function resolveExpenseForMutate(draft: Draft, turn: Turn): Promise<Resolved<Draft>> {
  const { mode, expense: before, expenseSearchQuery = '' } = draft;
  if (paysSeveral(draft) || (!before && !expenseSearchQuery)) return resolved(draft);
  const rows = await readMonthlyExpenses(turn);
  const several = mode === 'pay' && !before ? owedCostsIn(expenseSearchQuery, rows) : [];
  if (several.length > 1) return resolved({ ...draft, ...payingAll(several), expenseSearchQuery: undefined });
  const all = rows.map((row) => ({ row, expense: hydrateMonthlyExpenseFromRow(row) }));
  // What is paid already stands last: it isn't paid again.
  const owedFirst = [
    ...all.filter(({ expense }) => expense.unpaid > 0),
    ...all.filter(({ expense }) => !expense.unpaid),
  ];
  // Whose truck is named is never answered with the cost of another one.
  const plates = platesIn(expenseSearchQuery).map(normTruckPlate);
  const isOfNamed = ({ expense }: (typeof all)[number]) =>
    plates.length === 0 || plates.includes(normTruckPlate(expense.plate));
  const searched = (mode === 'pay' ? owedFirst : all).filter(isOfNamed).map(({ row }) => row);
  const row = before
    ? rows.find((each) => readExpenseId(each) === before.id)
    : pickMonthlyExpenseRow(searched, expenseSearchQuery);
  if (!row) {
    const message = `Sikupata monthly expense "${before?.name ?? expenseSearchQuery}". Fungua monthly expenses kuangalia jina sahihi.`;
    return resolved(
      { ...draft, expense: undefined, expenseSearchQuery: undefined },
      [message],
      ['Fungua monthly expenses'],
    );
  }
  const now = hydrateMonthlyExpenseFromRow(row);
  const isSettled = now.unpaid <= 0 && !isPaymentOpen(now.id);
  if (mode === 'pay' && (isSettled || !now.supplierId)) {
    const message = isSettled
      ? `Gharama "${now.name}" ya ${now.plate} imeshalipwa yote. Taja nyingine, au ghairi.`
      : `Gharama "${now.name}" haina supplier — weka supplier kwenye monthly expenses kwanza.`;
    return resolved(
      { ...draft, expense: undefined, expenseSearchQuery: undefined },
      [message],
      ['Fungua monthly expenses'],
    );
  }
  const isOther = ({ expense }: (typeof all)[number]) =>
    expense.unpaid > 0 && expense.name === now.name && expense.plate === now.plate && expense.month !== now.month;
  // The insurance of August and that of October are owed: nobody knows which is meant.
  if (mode === 'pay' && !before && monthIn(expenseSearchQuery) === null && all.some(isOther)) {
    const expenseName = `${now.name} ${now.plate}`;
    return resolved({ ...draft, expenseSearchQuery: undefined, expenseName, truckLabel: now.plate });
  }
  // While a payment has no answer, what was paid before it tells whether it is there.
  const expense = before && isPaymentOpen(now.id) ? { ...now, paid: before.paid } : now;
  // "Lipa … 200000" says what to pay as well, unless it is more than what is owed.
  const isNewPayment = mode === 'pay' && !before;
  const whole = isNewPayment && readNamedAmounts(expenseSearchQuery).length === 0 ? expense.unpaid : 0;
  const { amount: typed = whole } = isNewPayment ? readShillings(expenseSearchQuery) : {};
  const isPaid = typed > 0 && typed <= expense.unpaid;
  return resolved({ ...draft, expense, ...(isPaid && { amount: typed }) });
}

/** The names of a draft to records, all in one turn. */
export async function resolveMonthlyExpenseDraft(draft: Draft, token: string): Promise<Resolved<Draft>> {
  const { truckQuery, truckId, supplierLabel = '', accountLabel = '' } = draft;
  const lacks = {
    truck: Boolean(truckQuery) && !truckId,
    company: Boolean(draft.registrationNameLabel) && !draft.registrationNameId && !draft.sharedPlates,
    supplier: supplierLabel !== '' && !draft.supplierId,
    account: accountLabel !== '' && !draft.accountId,
  };
  const [trucks, companies, suppliers, banks] = await Promise.all([
    lacks.truck ? neededList('trucks', readTruckList(token)) : [],
    lacks.company ? neededList('registration names', loadRegistrationNames(token)) : [],
    lacks.supplier
      ? neededList('suppliers', loadSuppliersForAssistant(token, supplierSearchHintFromLabel(supplierLabel)))
      : [],
    lacks.account ? neededList('akaunti za benk', loadBanks(token)) : [],
  ]);

  const errors: string[] = [];
  let next = draft;
  if (lacks.truck) {
    const found = findTruck(trucks, draft);
    next = { ...next, ...found.choice };
    // The plate comes first: its question is the whole reply.
    if (!found.truck && found.isNear) return resolved(next, [found.alert], found.choice.nearPlates);
    if (!found.truck) errors.push(`Sikupata lori "${truckQuery}". ${truckMatchHints(trucks)}`, found.alert);
  }
  if (lacks.company) {
    const company = findCompany(companies, draft.registrationNameLabel ?? '');
    if (company) {
      const { id, label, rest } = company;
      const expenseName = next.expenseName || rest || undefined;
      next = { ...next, registrationNameId: id, registrationNameLabel: label, expenseName };
    } else errors.push(`Sikupata registration name "${draft.registrationNameLabel}".`);
  }
  if (lacks.supplier) {
    const supplier = findSupplier(suppliers, supplierLabel);
    if (supplier) next = { ...next, supplierId: supplier.id, supplierLabel: supplier.label };
    else errors.push(supplierNotFound(suppliers, supplierLabel));
  }
  if (lacks.account) {
    const account = findAccount(banks, accountLabel);
    if (account) next = { ...next, accountId: account.id, accountLabel: account.label };
    else errors.push(accountNotFound(banks, accountLabel));
  }
  const names = [
    ...(lacks.company && !next.registrationNameId ? companies.map(registrationNameLabel) : []),
    ...(lacks.supplier && !next.supplierId ? supplierNames(suppliers, supplierLabel) : []),
  ];
  return resolved(next, errors.filter(Boolean), names);
}

/** "Kwa T 103 DQC na T 810 DVD": only these carry the cost. */
export async function findSharedTrucks(draft: Draft, token: string): Promise<Resolved<Draft>> {
  const { sharedPlates = [] } = draft;
  if (sharedPlates.length === 0) return resolved(draft);
  const trucks = await neededList('trucks', readTruckList(token));
  const named = sharedPlates.map((plate) => ({ plate, ...findTruck(trucks, typedTruck(plate)) }));
  const unknown = named.flatMap(({ plate, truck }) => (truck ? [] : plate));
  if (unknown.length > 0) return resolved(draft, [`Sikupata lori ${unknown.map((plate) => `"${plate}"`).join(', ')}.`]);
  const companies = named.flatMap(({ truck }) => (truck ? readTruckRegistrationName(truck) : []));
  return resolved({
    ...draft,
    registrationNameLabel: [...new Set(companies)].join(', '),
    splitTrucks: named.flatMap(({ truck }) => (truck ? { id: fieldText(truck.id), plate: truckRowPlate(truck) } : [])),
  });
}

/** The trucks that stand under the company name on the day of the cost; those that were left out stay out. */
export async function ensureRegistrationSplitLoaded(draft: Draft, turn: Turn): Promise<Resolved<Draft>> {
  const { registrationNameId, registrationNameLabel: name = '', date, splitTruckIds = [] } = draft;
  if (!registrationNameId) return resolved(draft);
  const asked = { registration_name: name, registration_name_id: registrationNameId, as_of_date: date };
  const asking = readCompanyTrucks(turn, String(new URLSearchParams(asked)));
  const reply = await neededList(`magari ya ${name}`, asking);
  const splitTrucks = registrationSplitTrucksFromRows(readRegistrationTrucks(reply));
  const left = splitTruckIds.filter((id) => splitTrucks.some((truck) => truck.id === id));
  const next = { ...draft, splitTrucks, splitTruckIds: left.length > 0 ? left : undefined };
  if (splitTrucks.length === 0) {
    return resolved(next, [`Hakuna magari chini ya registration "${name}" tarehe ${date}.`]);
  }
  const { leftOut = [], ...whole } = next;
  const isAmong = (plate: string, plates: readonly string[]) =>
    plates.some((each) => normTruckPlate(each) === normTruckPlate(plate));
  const ofCompany = splitTrucks.map(({ plate }) => plate);
  const others = leftOut.filter((plate) => !isAmong(plate, ofCompany));
  // Trucks of other companies are out already.
  const known = others.length > 0 ? (await readTruckList(turn.options.token ?? '')).map(truckRowPlate) : [];
  const out = leftOut.filter((plate) => isAmong(plate, ofCompany) || !isAmong(plate, known));
  const { draft: without, error } = applyTruckChanges(whole, { out, back: [], isAll: false });
  // Nobody is charged before it is known who isn't.
  return error ? resolved({ ...next, leftOut }, [error]) : resolved(without);
}

/** The split after trucks were taken out of it, or back into it; an error says why nothing was changed. */
export function applyTruckChanges(draft: Draft, { out, back, isAll }: Pick<TruckChanges, 'out' | 'back' | 'isAll'>) {
  const { splitTrucks: available = [] } = draft;
  const commands = [
    ...(isAll ? ['magari yote'] : []),
    ...out.map((plate) => `iondoe truck ${plate}`),
    ...back.map((plate) => `ongeza truck ${plate}`),
  ];
  let selectedIds = draft.splitTruckIds ?? [];
  const messages: string[] = [];
  for (const text of commands) {
    const adjusted = applyRegistrationSplitTruckCommand({ text, available, selectedIds });
    if (adjusted.error) return { draft, messages, error: adjusted.error };
    selectedIds = adjusted.selectedIds;
    messages.push(adjusted.message ?? '');
  }
  return { draft: commands.length > 0 ? { ...draft, splitTruckIds: selectedIds } : draft, messages };
}
