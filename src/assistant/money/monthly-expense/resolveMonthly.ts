import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { readExpenseId } from '@/records/expenses/expenseId';
import { hasUnconfirmedMonthlyPayment } from '@/records/expenses/monthly/payMonthlyExpense';
import { readRegistrationTrucks } from '@/records/expenses/monthly/registrationTrucks';
import { truckMatchHints, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { loadTruckList } from '@/records/trucks/truckList';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks, loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readReplyShillings } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { oncePerMessage } from '../../turn/oncePerMessage';
import type { Turn } from '../../turn/turn';
import { accountNotFoundMessage, findAccount } from '../accounts';
import { findCompany } from '../companies';
import type { ResolvedDraft } from '../moneyConversationConfig';
import { findSupplier, supplierNameSuggestions, supplierNotFoundMessage } from '../suppliers';
import { buildTruckChoice, findTruck } from '../trucks';
import { hasSeveralPayments, type MonthlyExpenseDraft, type TruckPayment } from './monthlyDraft';
import { hydrateMonthlyExpenseFromRow, pickMonthlyExpenseRow } from './monthlySearch';
import { readMonthNumber } from './months';
import { applyRegistrationSplitTruckCommand, registrationSplitTrucksFromRows } from './registrationSplit';
import type { TruckChanges } from './truckChanges';
import { findUnpaidMonthlyCosts, type UnpaidMonthlyCost } from './unpaidMonthlyCosts';

type Draft = MonthlyExpenseDraft;
type Rows = readonly JsonRecord[];

export const loadMonthlyExpensesOnce = oncePerMessage<Rows>(({ options }) => {
  const reading = fetchCompleteList(options.token ?? '', '/monthly-expenses');
  return loadRequiredList('monthly expenses', reading);
});

const readCompanyTrucks = oncePerMessage(({ options }, asked) =>
  fetchAuthedResource(`/monthly-expenses/registration-name-trucks?${asked}`, options.token ?? '', { priority: true }),
);

function resolved(draft: Draft, errors: readonly string[] = [], names: readonly string[] = []): ResolvedDraft<Draft> {
  return { draft, errors, names, notes: [] };
}

export function buildFullPayments(costs: readonly UnpaidMonthlyCost[]): Partial<Draft> {
  return {
    payments: costs.map(({ id, truckId, plate, name, month, unpaid, paid }): TruckPayment => {
      return { expenseId: id, truckId, plate, name: `${name}, mwezi ${month}`, amount: unpaid, paidBefore: paid };
    }),
    registrationNameLabel: [...new Set(costs.map(({ company }) => company))].join(', '),
    supplierLabel: [...new Set(costs.map(({ supplier }) => supplier))].join(', '),
  };
}

/** Loads the cost that will be corrected or paid. */
export async function resolveExpenseForMutate(draft: Draft, turn: Turn): Promise<ResolvedDraft<Draft>> {
  const { mode, expense: before, expenseSearchQuery = '' } = draft;
  if (hasSeveralPayments(draft) || (!before && !expenseSearchQuery)) return resolved(draft);
  const rows = await loadMonthlyExpensesOnce(turn);
  const several = mode === 'pay' && !before ? findUnpaidMonthlyCosts(expenseSearchQuery, rows) : [];
  if (several.length > 1) return resolved({ ...draft, ...buildFullPayments(several), expenseSearchQuery: undefined });
  const all = rows.map((row) => ({ row, expense: hydrateMonthlyExpenseFromRow(row) }));
  // Paid costs come last, because they needn't be paid again.
  const owedFirst = [
    ...all.filter(({ expense }) => expense.unpaid > 0),
    ...all.filter(({ expense }) => !expense.unpaid),
  ];
  // If the user names a truck, costs of other trucks are never offered.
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
  const isSettled = now.unpaid <= 0 && !hasUnconfirmedMonthlyPayment(now.id);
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
  // The same cost may be unpaid for several months, such as August and October. The user is asked which one is meant.
  if (mode === 'pay' && !before && readMonthNumber(expenseSearchQuery) === null && all.some(isOther)) {
    const expenseName = `${now.name} ${now.plate}`;
    return resolved({ ...draft, expenseSearchQuery: undefined, expenseName, truckLabel: now.plate });
  }
  // While a payment is unconfirmed, the amount paid before it has to stay: a later comparison shows whether the payment
  // was saved.
  const expense = before && hasUnconfirmedMonthlyPayment(now.id) ? { ...now, paid: before.paid } : now;
  // The amount in "lipa … 200000" (pay … 200000) is used as the payment, unless it's more than the unpaid amount.
  const isNewPayment = mode === 'pay' && !before;
  const whole = isNewPayment && readMentionedAmounts(expenseSearchQuery).length === 0 ? expense.unpaid : 0;
  const { amount: typed = whole } = isNewPayment ? readReplyShillings(expenseSearchQuery) : {};
  const isPaid = typed > 0 && typed <= expense.unpaid;
  return resolved({ ...draft, expense, ...(isPaid && { amount: typed }) });
}

export async function resolveMonthlyExpenseDraft(draft: Draft, token: string): Promise<ResolvedDraft<Draft>> {
  const { truckQuery, truckId, supplierLabel = '', accountLabel = '' } = draft;
  const lacks = {
    truck: Boolean(truckQuery) && !truckId,
    company: Boolean(draft.registrationNameLabel) && !draft.registrationNameId && !draft.sharedPlates,
    supplier: supplierLabel !== '' && !draft.supplierId,
    account: accountLabel !== '' && !draft.accountId,
  };
  const [trucks, companies, suppliers, banks] = await Promise.all([
    lacks.truck ? loadRequiredList('trucks', loadTruckList(token)) : [],
    lacks.company ? loadRequiredList('registration names', loadRegistrationNames(token)) : [],
    lacks.supplier
      ? loadRequiredList('suppliers', loadSuppliersForAssistant(token, supplierSearchHintFromLabel(supplierLabel)))
      : [],
    lacks.account ? loadRequiredList('akaunti za benk', loadBanks(token)) : [],
  ]);

  const errors: string[] = [];
  let next = draft;
  if (lacks.truck) {
    const found = findTruck(trucks, draft);
    next = { ...next, ...found.choice };
    // An unclear plate is asked about first, and on its own.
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
    else errors.push(supplierNotFoundMessage(suppliers, supplierLabel));
  }
  if (lacks.account) {
    const account = findAccount(banks, accountLabel);
    if (account) next = { ...next, accountId: account.id, accountLabel: account.label };
    else errors.push(accountNotFoundMessage(banks, accountLabel));
  }
  const names = [
    ...(lacks.company && !next.registrationNameId ? companies.map(registrationNameLabel) : []),
    ...(lacks.supplier && !next.supplierId ? supplierNameSuggestions(suppliers, supplierLabel) : []),
  ];
  return resolved(next, errors.filter(Boolean), names);
}

/** Only the named trucks share the cost: "kwa T 103 DQC na T 810 DVD" (for T 103 DQC and T 810 DVD). */
export async function resolveSharedTrucks(draft: Draft, token: string): Promise<ResolvedDraft<Draft>> {
  const { sharedPlates = [] } = draft;
  if (sharedPlates.length === 0) return resolved(draft);
  const trucks = await loadRequiredList('trucks', loadTruckList(token));
  const named = sharedPlates.map((plate) => ({ plate, ...findTruck(trucks, buildTruckChoice(plate)) }));
  const unknown = named.flatMap(({ plate, truck }) => (truck ? [] : plate));
  if (unknown.length > 0) return resolved(draft, [`Sikupata lori ${unknown.map((plate) => `"${plate}"`).join(', ')}.`]);
  const companies = named.flatMap(({ truck }) => (truck ? readTruckRegistrationName(truck) : []));
  return resolved({
    ...draft,
    registrationNameLabel: [...new Set(companies)].join(', '),
    splitTrucks: named.flatMap(({ truck }) => (truck ? { id: fieldText(truck.id), plate: truckRowPlate(truck) } : [])),
  });
}

/** Loads the trucks that belong to the company on the day of the cost. Trucks that were left out stay out. */
export async function ensureRegistrationSplitLoaded(draft: Draft, turn: Turn): Promise<ResolvedDraft<Draft>> {
  const { registrationNameId, registrationNameLabel: name = '', date, splitTruckIds = [] } = draft;
  if (!registrationNameId) return resolved(draft);
  const asked = { registration_name: name, registration_name_id: registrationNameId, as_of_date: date };
  const asking = readCompanyTrucks(turn, String(new URLSearchParams(asked)));
  const reply = await loadRequiredList(`magari ya ${name}`, asking);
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
  // Trucks of other companies don't share the cost anyway.
  const known = others.length > 0 ? (await loadTruckList(turn.options.token ?? '')).map(truckRowPlate) : [];
  const out = leftOut.filter((plate) => isAmong(plate, ofCompany) || !isAmong(plate, known));
  const { draft: without, error } = applyTruckChanges(whole, { out, back: [], isAll: false });
  // If a truck to leave out wasn't found, the user is asked before anything is charged.
  return error ? resolved({ ...next, leftOut }, [error]) : resolved(without);
}

/** Removes trucks from a shared cost, or adds them again. If there is an error, nothing changes. */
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
