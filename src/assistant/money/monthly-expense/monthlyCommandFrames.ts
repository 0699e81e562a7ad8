import { businessDay } from '@/core/time/businessTime';
import { normTruckPlate } from '@/records/trucks/plates';

import { findFixedCostRanges, isCostMentioned } from '../../reading/fixedCosts';
import type { CommandFrame } from '../command-frame/commandFrame';
import { findAccountInCurrency, idOrLabel, joinPurposesAndNote, readShillingAmount } from '../command-frame/idOrLabel';
import { buildTruckChoice } from '../trucks';
import { findOwnerTruckPlates } from './findOwnerTruckPlates';
import { buildSharedCostFields, type MonthlyExpenseDraft } from './monthlyDraft';
import { hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { buildFullPayments, loadMonthlyExpensesOnce } from './resolveMonthly';
import { findUnpaidMonthlyCosts } from './unpaidMonthlyCosts';

/** The cost in a supplier's name: "bima" (insurance) in "Bima Salama". */
function costOf(supplier = ''): string | undefined {
  const [cost] = findFixedCostRanges(supplier);
  return cost ? supplier.slice(cost.from, cost.to) : /\b(?:weighbridge|mizani|parking|escort)\b/i.exec(supplier)?.[0];
}

/** As in "GPS 45k T 403 DGH Ulinzi, monthly". */
export const monthlyCostCommandFrame: CommandFrame<MonthlyExpenseDraft> = {
  slots: {
    company: { takes: ['company'], isOptional: true },
    supplier: { takes: ['supplier'], isOptional: true, isShop: true },
    account: { takes: ['account'], isOptional: true, isRare: true },
  },
  facts: ['truck', 'fleet', 'leftOut', 'month', 'whole', 'sharing'],
  needs: [
    ['truck', 'fleet', 'company', 'monthly'],
    ['cost', 'month', 'monthly', 'sharing'],
  ],
  verbs: ['put'],
  topics: ['monthly'],
  besides: ['expense', 'debt'],
  isNoted: true,
  isCalled: true,
  isUnpaid: true,
  isOf: ({ mode }) => mode === 'create',
  async draft({ parties, fleet, leftOut = [], month, amount, day, sharing, purposes, note, ...said }, turn) {
    const date = day ?? businessDay();
    // The first purpose may not be the cost: "ofisi imesema, latra 3.3m" (the office said, LATRA fees 3.3m).
    const expenseName = purposes.find((each) => costOf(each)) ?? purposes[0] ?? costOf(parties.supplier?.said);
    const others = purposes.filter((each) => each !== expenseName);
    const [company, supplier] = [idOrLabel(parties.company), idOrLabel(parties.supplier)];
    const account = findAccountInCurrency(parties.account);
    const owners = said.trucks.length === 0 ? fleet : undefined;
    const trucks = owners ? await findOwnerTruckPlates(owners, { leftOut, company: company.label }, turn) : said.trucks;
    // If it's unclear whose trucks are meant, the user is asked for them.
    const [truck, another] = trucks ?? [];
    if (truck && company.label && !owners) return null;
    return {
      mode: 'create',
      ...(company.label &&
        !owners && {
          target: 'registration_name',
          registrationNameId: company.id,
          registrationNameLabel: company.label,
          ...(leftOut.length > 0 && { leftOut }),
        }),
      ...(truck && !another && { target: 'truck', ...buildTruckChoice(truck) }),
      ...(another && buildSharedCostFields(trucks ?? [])),
      expenseName,
      ...readShillingAmount(amount),
      sharing,
      month: month ?? Number(date.slice(5, 7)),
      date,
      supplierId: supplier.id,
      supplierLabel: supplier.label,
      accountId: account.id,
      accountLabel: account.label,
      description: joinPurposesAndNote({ purposes: others, note }),
    };
  },
};

/**
 * Pays a cost that is in the books: "lipa service contract ya T 919 DBP, 100k kwanza" (pay the service contract of T
 * 919 DBP, 100k for now).
 */
export const monthlyPaymentCommandFrame: CommandFrame<MonthlyExpenseDraft> = {
  // The money always comes from the supplier's balance, whatever the order says.
  slots: {
    supplier: { takes: ['supplier'], isOptional: true },
    account: { takes: ['account'], isOptional: true },
  },
  facts: ['truck', 'month', 'whole'],
  needs: [['truck', 'cost']],
  verbs: ['pay'],
  topics: ['debt'],
  besides: ['monthly', 'expense', 'reduce'],
  needsDeed: true,
  isOwed: true,
  isNoted: true,
  isOf: ({ mode }) => mode === 'pay',
  // Replies about a different cost are handled by the search, not here.
  reply: ({ amount, day }) => ({ mode: 'pay', date: day ?? businessDay(), amount: amount?.value }),
  async draft({ parties, trucks, month, isWhole, amount, day, purposes, note }, turn) {
    const called = [...purposes, parties.supplier?.said].join(' ');
    const ofMonth = month === undefined ? '' : `month ${month}`;
    const rows = await loadMonthlyExpensesOnce(turn);
    const { id: accountId, label: accountLabel } = findAccountInCurrency(parties.account);
    const common = { mode: 'pay', date: day ?? businessDay(), description: note, accountId, accountLabel } as const;
    const costs = amount
      ? []
      : findUnpaidMonthlyCosts(`${isWhole ? 'zote' : ''} ${called} ${trucks.join(' na ')} ${ofMonth}`, rows);
    if (costs.length > 1) return { ...common, ...buildFullPayments(costs) };
    if (trucks.length > 1) return null;
    // The user is asked for the truck if the order names none: "lipa service contract" (pay the service contract).
    if (trucks.length === 0) return amount ? null : { ...common, expenseName: called.trim() };
    const [expense, another] = rows.map(hydrateMonthlyExpenseFromRow).filter(
      ({ unpaid, supplierId, plate, name, month: own }) =>
        unpaid > 0 &&
        supplierId !== '' &&
        // An incomplete plate such as "T 876" may fit several trucks.
        normTruckPlate(plate).startsWith(normTruckPlate(trucks[0])) &&
        (called.trim() === '' || isCostMentioned(name, called)) &&
        (month ?? own) === own,
    );
    if (!expense) return null;
    if (another) return { ...common, expenseName: `${expense.name} ${expense.plate}` };
    const others = purposes.filter((each) => !isCostMentioned(expense.name, each));
    return {
      ...common,
      expense,
      amount: amount?.value ?? expense.unpaid,
      description: joinPurposesAndNote({ purposes: others, note }),
    };
  },
};
