/*
 * Tells what the company owes suppliers and how it stands with customers and truck owners.
 * Supplier debts combine unpaid orders with unpaid expenses in two ways: `debtsTo` lists the
 * single debts of one named supplier, and `creditors` adds them up for all suppliers. They differ
 * on expenses that are also booked as orders: the first counts both and adds lines about them, the
 * second skips the expense. The answer about all debts runs the lists for customers and suppliers
 * side by side and joins their texts, while owner balances are read from reports, one owner at a
 * time or in small groups.
 */
import { answerOwedToUs } from '@/assistant/answers/money/moneyAnswers';
import { bookedTwice, readUnpaidCosts, type UnpaidCost } from '@/assistant/answers/money/unpaidCosts';
import { loadOrders, unpaidOf } from '@/assistant/answers/orders/unpaidOrders';
import { firstLines, sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { readList } from '@/assistant/answers/reading/companyLists';
import { daysBetween } from '@/assistant/answers/reading/days';
import { createSources, SOURCE } from '@/assistant/answers/reading/sources';
import { invoices } from '@/assistant/answers/records/costs-invoices/invoices';
import { tellExpenses } from '@/assistant/answers/records/costs-invoices/tellExpenses';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { inShillings, type RecordList, rowsOf } from '@/assistant/answers/records/recordList';
import { isWithin, rowsBehind, scopeOf, type TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { parseTruckOwnersListRows } from '@/records/owners/ownerDirectory';
import { truckOwnerReportUserId } from '@/records/owners/ownerIdentity';
import {
  fetchTruckOwnerListBalanceForRow,
  fetchTruckOwnerListBalanceFromReport,
  type TruckOwnerListBalance,
} from '@/records/owners/ownerListBalances';
import { ownerPositionText } from '@/records/owners/ownerPositions';
import { openTruckOwnerPeriod } from '@/records/owners/truckOwnerPeriod';
import { banks, fundsText, SUPPLIER_TYPES, supplierFunds } from './balances';

const MOST_DEBTS = 12;

/** What the company owes a supplier, for orders and for expenses. The money of one branch pays nothing at another. */
export const tellOwedToSupplier: TellRecords = async (token, asked) => {
  // Of several, their sums are told.
  const most = asked.names.length > 1 ? 0 : MOST_DEBTS;
  // Each supplier is handled alone, so that its funds are compared only with its own debts. The
  // order of the names is kept, and a failure for one supplier fails the whole answer.
  const each = await Promise.all(asked.names.map((name) => debtsTo(token, { ...asked, names: [name] }, most)));
  const sum = each.length > 1 ? [`Jumla tunadaiwa nao: ${tzs(sumOf(each, ({ owed }) => owed))}`] : [];
  return {
    message: [...each.map(({ message }) => message), ...sum].join('\n\n'),
    ...rowsBehind(
      'stock-orders',
      `Tunadaiwa na ${scopeOf(asked)}`,
      each.flatMap(({ rows }) => rows),
    ),
  };
};

/** "Ipi ya zamani zaidi?", "which is the biggest one?" */
function debtRanked<Debt extends { readonly open: number }>(inOrder: readonly Debt[], says: AskedRecords['says']) {
  // Sorts a copy, because the first and last entries of `inOrder` must stay the oldest and newest
  // debts. The checks run in order, so "longest" wins over "most". Without any of these words
  // `debt` is undefined, and the caller writes no headline.
  const bySize = [...inOrder].sort((a, b) => b.open - a.open);
  if (says.includes('longest')) return { rank: 'la zamani zaidi', debt: inOrder[0] };
  if (says.includes('last')) return { rank: 'la karibuni zaidi', debt: inOrder.at(-1) };
  if (says.includes('most')) return { rank: 'kubwa zaidi', debt: bySize[0] };
  return { rank: 'dogo zaidi', debt: says.includes('least') ? bySize.at(-1) : undefined };
}

async function debtsTo(token: string, asked: AskedRecords, most: number) {
  const sources = createSources();
  const ids = asked.names.map(({ id }) => id);
  const names = asked.names.map(({ name }) => name);
  // The text can do without the funds, but not without orders and expenses: if either of those
  // can't be loaded, the whole call rejects.
  const [orders, unpaid, funds] = await Promise.all([
    loadOrders(token, ''),
    readUnpaidCosts(token, asked.names),
    sources.read(SOURCE.suppliers, rowsOf(supplierFunds, token, { names: asked.names, says: [] })),
  ]);
  // The period limits orders and expenses by their day. The funds aren't limited by it.
  const isOfThen = ({ day }: { readonly day: string }) => isWithin(day, asked);
  // An order belongs to the supplier if either its id or its name matches, so one of the two is
  // enough.
  const own = orders.filter(
    (order) => (ids.includes(order.supplierId) || names.includes(order.supplier)) && isOfThen(order),
  );
  const ofTrips = unpaid.ofTrips.filter(isOfThen);
  const monthly = unpaid.monthly.filter(isOfThen);
  const unpaidCosts = [...ofTrips, ...monthly];
  const ofOrders = own.map(({ day, number, unpaid: open }) => ({ day, of: number, open }));
  // Comparing days as text puts the oldest first. The list, the oldest debt and `debtRanked` all
  // rely on this order.
  const debts = [...ofOrders, ...unpaidCosts].sort((a, b) => a.day.localeCompare(b.day));
  const lineOf = ({ day, of, open }: (typeof debts)[number]) =>
    `${day} · ${of} · siku ${daysBetween(day, businessDay())} · ${tzs(open)}`;
  const lines = debts.map((debt) => `• ${lineOf(debt)}`);
  // When orders are asked about, expenses are left out of the ranking. Comparing with `===` works
  // because sorting moves the same objects and doesn't copy them.
  const { rank, debt } = debtRanked(
    asked.says.includes('orders') ? debts.filter((each) => ofOrders.some((order) => order === each)) : debts,
    asked.says,
  );
  const [oldest] = debts;
  const inBoth = bookedTwice(
    own.map(({ number }) => number),
    unpaidCosts,
  );
  const owed = sumOf(own, unpaidOf) + sumOf(unpaidCosts, ({ open }) => open);
  // "Salio linatosha?"
  const suffices = ({ available_amount, available_amount_usd }: JsonRecord) => {
    // With 450,000 left at the supplier and 500,000 owed, this is -50,000, and the text says that
    // 50,000 is missing. Exactly 0 counts as enough.
    const left = readableAmount(available_amount) - owed;
    // Of some days, it isn't all that is owed.
    const isUnsure = asked.period !== undefined || inBoth.length > 0 || readableAmount(available_amount_usd) !== 0;
    // No verdict is given if nothing is owed or the comparison can't be relied on: a period hides
    // other debts, double bookings may raise the sum, and dollars aren't part of `left`.
    if (owed === 0 || isUnsure) return '';
    return left < 0 ? `, haitoshi: pungufu ${tzs(-left)}` : ', inatosha kulipa yote';
  };
  const costsText = (costs: readonly UnpaidCost[]) => `${costs.length} · ${tzs(sumOf(costs, ({ open }) => open))}`;
  return {
    owed,
    rows: debts.map(({ day, of, open }) => ({ supplier: names[0], date: day, description: of, unpaid_amount: open })),
    message: [
      ...(debt ? [`Deni ${rank} — ${scopeOf(asked)}: ${lineOf(debt)}`, ''] : []),
      `Tunadaiwa na ${scopeOf(asked)}:`,
      `• Order hazijalipwa: ${own.length} · ${tzs(sumOf(own, unpaidOf))}`,
      `• Expenses hazijalipwa: ${costsText(ofTrips)}`,
      ...(monthly.length > 0 ? [`• Monthly expenses hazijalipwa: ${costsText(monthly)}`] : []),
      ...(oldest ? [`• Deni la zamani zaidi: ${oldest.day}`] : []),
      ...(funds ?? []).map((row) => `• Pesa yetu iliyobaki kwao: ${fundsText(row)}${suffices(row)}`),
      ...(most > 0 && lines.length > 0 ? ['', 'Za zamani kwanza:', ...firstLines(lines, most)] : []),
      ...inBoth,
      ...sources.unreadLines(),
    ].join('\n'),
  };
}

/** Who owes whom, the company or the owner of trucks. */
export const tellOwnerPosition: TellRecords = async (token, { names }) => {
  // A balance that comes back empty is reported as unreadable for that owner, and the others are
  // still told.
  const lines = names.map(async ({ id, name }) => {
    const balance = await fetchTruckOwnerListBalanceFromReport(id, token, openTruckOwnerPeriod());
    return `${name}: ${balance ? ownerPositionText(balance.available) : 'salio halikusomeka.'}`;
  });
  return { message: (await Promise.all(lines)).join('\n') };
};

const OF_ACCOUNTS = ['banks', 'balance', 'report'];

/** What others owe the company, and what it owes; beside what lies in its accounts, where that is asked, too. */
export const tellAllDebts: TellRecords = async (token, { says, plate }) => {
  // "T 103 DQC ina madeni?" may ask for what it still has to pay, as for what its customers have.
  if (plate) {
    const [costs, owed] = await Promise.all([
      tellExpenses(token, { names: [], says: ['owing'], plate }),
      tellList(invoices)(token, { names: [], says: ['unpaid'], plate }),
    ]);
    // Only the messages are joined. Everything else in the result, such as the rows behind it,
    // comes from the expenses.
    return { ...costs, message: `${costs.message}\n\n${owed.message}` };
  }
  const isOfAccounts = OF_ACCOUNTS.some((word) => says.includes(word));
  const all = { names: [], says: [] };
  // The customers' list is run for its rows only; its message isn't used, as `owedToUs` already
  // tells that side.
  const [accounts, owedToUs, ofCustomers, ofSuppliers] = await Promise.all([
    isOfAccounts ? tellList(banks)(token, all) : null,
    answerOwedToUs(token),
    tellList(invoices)(token, { names: [], says: ['unpaid', 'customers'] }),
    tellList(creditors)(token, all),
  ]);
  // The first list with rows becomes the main one and the rest go beside it. If the customers'
  // list has none, the suppliers' list moves up.
  const [behind, ...beside] = [ofCustomers, ofSuppliers].flatMap((side) => side.behind ?? []);
  const parts = [...(accounts ? [accounts.message] : []), owedToUs, ofSuppliers.message];
  return { message: parts.join('\n\n'), behind, beside };
};

type Creditor = {
  readonly supplier: string;
  /**
   * Filled in only after the sums are complete. It has the field name that the filters in
   * `SUPPLIER_TYPES` read, so they work on these rows too.
   */
  readonly supplier_type?: string;
  readonly ofOrders: number;
  readonly ofCosts: number;
};

const owedTo = ({ ofOrders, ofCosts }: Creditor) => ofOrders + ofCosts;

/** What the company owes each supplier, for orders and expenses together. */
export const creditors: RecordList<Creditor> = {
  title: 'Tunadaiwa na suppliers',
  moduleId: 'stock-orders',
  async read(token) {
    const [orders, costs, suppliers] = await Promise.all([
      loadOrders(token, ''),
      readUnpaidCosts(token),
      loadSuppliersForAssistant(token),
    ]);
    // Orders are renamed to the supplier's display name through their id, so that they fall under
    // the same key as expenses booked under that name.
    const nameOf = new Map(suppliers.map((row) => [fieldText(row.id), supplierDisplayName(row)]));
    // Holds the number of each loaded order, whatever is still unpaid on it. An expense of 80,000
    // that refers to one of these orders is skipped below, and only the unpaid part of the order
    // counts.
    const ordered = new Set(orders.map(({ number }) => number));
    const sums = new Map<string, Creditor>();
    // An omitted part counts as 0 and leaves the other sum as it was: 200 for an order and then 50
    // for an expense give 200 and 50 under one supplier.
    const add = (supplier: string, { ofOrders = 0, ofCosts = 0 }: Partial<Creditor>) => {
      const known = sums.get(supplier);
      const both = { ofOrders: (known?.ofOrders ?? 0) + ofOrders, ofCosts: (known?.ofCosts ?? 0) + ofCosts };
      sums.set(supplier, { supplier, ...both });
    };
    for (const { supplierId, supplier, unpaid } of orders)
      add(nameOf.get(supplierId) ?? supplier, { ofOrders: unpaid });
    // What is booked as an order and as an expense is owed once.
    for (const { supplier, open, order } of [...costs.ofTrips, ...costs.monthly])
      if (!ordered.has(order)) add(supplier, { ofCosts: open });
    // Keyed by display name, like the sums. A supplier who isn't in the list gets no type and
    // therefore fits none of the type filters.
    const typeOf = new Map(suppliers.map((row) => [supplierDisplayName(row), fieldText(row.supplier_type)]));
    // Suppliers with nothing left to pay are dropped, and the largest debt comes first.
    return [...sums.values()]
      .flatMap((each) => (owedTo(each) > 0 ? { ...each, supplier_type: typeOf.get(each.supplier) } : []))
      .sort((a, b) => owedTo(b) - owedTo(a));
  },
  only: [SUPPLIER_TYPES],
  of: { supplier: ({ supplier }) => [supplier] },
  moneyOf: (row) => inShillings(owedTo(row)),
  lineOf(row) {
    const { supplier, ofOrders, ofCosts } = row;
    // The split is shown only if both parts are above zero; otherwise it would repeat the total.
    const parts = ofOrders > 0 && ofCosts > 0 ? ` (order ${tzs(ofOrders)}, expenses ${tzs(ofCosts)})` : '';
    return `${supplier}: ${tzs(owedTo(row))}${parts}`;
  },
  cellsOf: (row) => ({ supplier: row.supplier, orders: row.ofOrders, expenses: row.ofCosts, total: owedTo(row) }),
};

export const answerWeOwe = async (token: string) => (await tellList(creditors)(token, { names: [], says: [] })).message;

const AT_ONCE = 8;

/** Where the company stands with all owners. */
export const ownerBalances: RecordList<TruckOwnerListBalance & { readonly ownerId: string }> = {
  title: 'Wamiliki',
  moduleId: 'truck-owners',
  async read(token) {
    const rows = parseTruckOwnersListRows(await readList('/reports/truck-owners', token));
    const balances: (TruckOwnerListBalance & { readonly ownerId: string })[] = [];
    // Each owner needs a request of its own, so they are loaded in groups: 20 owners make groups
    // of 8, 8 and 4, and each group waits for the one before.
    for (let at = 0; at < rows.length; at += AT_ONCE) {
      const next = rows.slice(at, at + AT_ONCE);
      const read = next.map(async (row) => ({
        ownerId: truckOwnerReportUserId(row),
        ...(await fetchTruckOwnerListBalanceForRow(row, token, openTruckOwnerPeriod())),
      }));
      balances.push(...(await Promise.all(read)));
    }
    // Sorts by size whichever side owes, with unreadable balances treated as 0.
    return balances.sort((a, b) => Math.abs(b.available ?? 0) - Math.abs(a.available ?? 0));
  },
  only: [
    {
      owing: ['wanaotudai', ({ available }) => (available ?? 0) > 0],
      owed: ['tunaowadai', ({ available }) => (available ?? 0) < 0],
    },
  ],
  of: { owner: ({ ownerName, ownerId }) => [ownerName, ownerId] },
  // The amount loses its sign here, so the direction must be taken from `available`.
  moneyOf: ({ available }) => inShillings(Math.abs(available ?? 0)),
  // Above zero the company owes the owner, and below zero the owner owes the company: -40,000 is
  // told as "tunamdai" with 40,000. Null means that the balance couldn't be read and is kept apart
  // from a real 0.
  lineOf: ({ ownerName, available }) =>
    `${ownerName}: ${available === null ? 'salio halikusomeka' : `${available < 0 ? 'tunamdai' : 'anatudai'} ${tzs(Math.abs(available))}`}`,
  cellsOf: ({ ownerName, phone, available }) => ({ owner: ownerName, phone, position: available }),
};
