import {
  costCalledIn,
  isCostNamed,
  namesStandingCost,
  standingCostPlacesIn,
} from '@/assistant/reading/costs/standingCosts';
import { fieldText } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { normTruckPlate } from '@/records/trucks/plates';
import { beginsWithCommand } from '../../language/commandWords';
import { tidy } from '../../language/phrases';
import type { OrderFrame } from '../order-frame/orderFrame';
import { inShillings, settled, settledAccount } from '../order-frame/settled';
import { carriedBy } from './costShares';
import type { MonthlyExpenseDraft } from './monthlyDraft';
import { expenseNameOf, hydrateMonthlyExpenseFromRow, isDayOfCost, isDayOfOther } from './monthlySearch';
import { owedCostsIn } from './owedCosts';
import { payingAll, readMonthlyExpenses } from './resolveMonthly';
import { trucksOfOwner } from './trucksOfOwner';

/** Who sells insurance is called by it: "bima salama ya mwezi". */
function costOf(supplier = ''): string | undefined {
  const [cost] = standingCostPlacesIn(supplier);
  return cost ? supplier.slice(cost.from, cost.to) : /\b(?:weighbridge|mizani|parking|escort)\b/i.exec(supplier)?.[0];
}

/** "GPS 45k T 403 DGH Ulinzi, monthly" */
export const monthlyCostOrder: OrderFrame<MonthlyExpenseDraft> = {
  slots: {
    company: { takes: ['company'], isOptional: true },
    supplier: { takes: ['supplier'], isOptional: true, isShop: true },
    account: { takes: ['account'], isOptional: true, isRare: true, isNoTown: true },
  },
  facts: ['truck', 'fleet', 'leftOut', 'month', 'whole', 'sharing'],
  needs: [
    ['truck', 'fleet', 'company', 'monthly'],
    ['cost', 'month', 'monthly', 'sharing'],
  ],
  verbs: ['put'],
  topics: ['monthly'],
  // "GPS invoice ya Ulinzi": the supplier has written it.
  besides: ['expense', 'debt', 'bill'],
  isNoted: true,
  isCalled: true,
  isOf: ({ mode }) => mode === 'create',
  async draft({ parties, fleet, leftOut = [], month, amount, day, sharing, purposes, note, ...said }, turn) {
    // "Ofisi imesema, latra 3.3m"
    const called = purposes.find(namesStandingCost) ?? purposes[0];
    // "Bima yake ni 455,000"
    const expenseName = called?.replace(/\s+[yz](?:ake|ao|etu)$/i, '') ?? costOf(parties.supplier?.said);
    const others = purposes.filter((each) => each !== called);
    const [company, supplier] = [settled(parties.company), settled(parties.supplier)];
    const account = settledAccount(parties.account);
    const owners = said.trucks.length === 0 ? fleet : undefined;
    const trucks = owners ? await trucksOfOwner(owners, { leftOut, company: company.label }, turn) : said.trucks;
    // Where nobody can tell whose trucks are meant, they are asked for.
    const [truck] = trucks ?? [];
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
      ...(truck && carriedBy(trucks ?? [])),
      expenseName,
      ...inShillings(amount),
      sharing,
      month: month ?? Number(businessDay().slice(5, 7)),
      date: day ?? businessDay(),
      supplierId: supplier.id,
      supplierLabel: supplier.label,
      accountId: account.id,
      accountLabel: account.label,
      description: note ?? others[0],
    };
  },
};

/** "Lipa service contract ya T 919 DBP, 100k kwanza": a cost that waits in the books. */
export const monthlyPaymentOrder: OrderFrame<MonthlyExpenseDraft> = {
  // It is taken out of the funds of whoever is paid, whatever an order says.
  slots: {
    supplier: { takes: ['supplier'], isOptional: true },
    account: { takes: ['account'], isOptional: true },
  },
  facts: ['truck', 'leftOut', 'month', 'whole', 'part'],
  needs: [['truck', 'cost']],
  verbs: ['pay'],
  topics: ['debt'],
  besides: ['monthly', 'expense', 'reduce', 'balance'],
  needsDeed: true,
  isOwed: true,
  isNoted: true,
  isOf: ({ mode }) => mode === 'pay',
  // Another cost is looked for by its words.
  reply: ({ amount, day }) => ({ mode: 'pay', date: day ?? businessDay(), amount: amount?.value }),
  async draft({ parties, trucks, leftOut = [], month, months = [], isWhole, part, amount, day, purposes, note }, turn) {
    const said = [...purposes, parties.supplier?.said].join(' ');
    const told = turn.session.spokenOf.find(({ sort }) => sort === 'cost')?.called ?? '';
    const called = costCalledIn(said) ? said : `${said} ${told}`.trim();
    const ofMonth = months.map((each) => `month ${each}`).join(' ');
    const out = leftOut.map(normTruckPlate);
    const all = await readMonthlyExpenses(turn);
    const isNamed = costCalledIn(called) !== '' || all.some((row) => isCostNamed(expenseNameOf(row), called));
    // "T 617 DAR imelipwa na Juma" tells of a truck, and of none of its costs.
    if (!isNamed && !isWhole && !amount && !part && !month && !beginsWithCommand(turn.words)) return null;
    const rows = all.filter((row) => !out.includes(normTruckPlate(hydrateMonthlyExpenseFromRow(row).plate)));
    const { id: accountId, label: accountLabel } = settledAccount(parties.account);
    const isOfDay = ({ date }: { readonly date: string }) => isDayOfCost(turn.words, date);
    const common = {
      mode: 'pay',
      date: day ?? businessDay(),
      month,
      description: note,
      accountId,
      accountLabel,
    } as const;
    const commonOf = (costs: readonly { readonly date: string }[]) =>
      costs.every(isOfDay) ? { ...common, date: businessDay() } : common;
    const costs =
      amount || part ? [] : owedCostsIn(`${isWhole ? 'zote' : ''} ${called} ${trucks.join(' na ')} ${ofMonth}`, rows);
    if (costs.length > 1) return { ...commonOf(costs), ...payingAll(costs) };
    if (trucks.length > 1) return null;
    // "Lipa service contract": of which truck is asked.
    if (trucks.length === 0) return amount || part ? null : { ...common, expenseName: called.trim() };
    const ofTruck = rows.map(hydrateMonthlyExpenseFromRow).filter(
      ({ unpaid, supplierId, plate }) =>
        unpaid > 0 &&
        supplierId !== '' &&
        // "T 876" may be several.
        normTruckPlate(plate).startsWith(normTruckPlate(trucks[0])),
    );
    // "Lipa ile ya T 221 DVF ya tar 28 kutoka salio la Nuru" is its diesel, and no insurance of the 18th.
    const sellers = parties.supplier?.records.map(({ row }) => fieldText(row.id));
    const fitting = ofTruck.filter(
      ({ supplierId, date }) => sellers?.includes(supplierId) !== false && !isDayOfOther(turn.words, date),
    );
    if (ofTruck.length > 0 && fitting.length === 0) return null;
    const owed = fitting.filter(
      ({ name, month: own }) => (called.trim() === '' || isCostNamed(name, called)) && (month ?? own) === own,
    );
    // Of several months, the day or the amount may tell which is paid.
    const ofAmount = owed.filter(({ unpaid }) => unpaid === amount?.value);
    const [expense, another] = [owed.filter(isOfDay), ofAmount].find(({ length }) => length === 1) ?? owed;
    // "Lipa deni la bima la T 742 DZG", of which nothing is open: the reply says so.
    if (!expense)
      return amount || part ? null : { ...common, expenseSearchQuery: tidy(`${called} ${trucks[0]} ${ofMonth}`) };
    if (part) return another ? null : { ...commonOf([expense]), expense, amount: Math.round(expense.unpaid / part) };
    // "T 103" may be two trucks: the user is asked, as he is for the month.
    const isOneCost = owed.every(({ name }) => name === expense.name);
    const isOneTruck = owed.every(({ plate }) => plate === expense.plate);
    const named = `${expense.name} ${isOneTruck ? expense.plate : trucks[0]}`;
    if (another && isOneCost) return { ...common, expenseSearchQuery: named, amount: amount?.value };
    return another
      ? { ...common, expenseName: named, amount: amount?.value }
      : { ...commonOf([expense]), expense, amount: amount?.value ?? expense.unpaid };
  },
};
