import { banks, supplierFunds } from '@/assistant/answers/records/accounts-debts/balances';
import {
  creditors,
  ownerBalances,
  tellAllDebts,
  tellOwedToSupplier,
  tellOwnerPosition,
} from '@/assistant/answers/records/accounts-debts/debts';
import { exchanges } from '@/assistant/answers/records/accounts-debts/exchanges';
import { moves, tellBankDays } from '@/assistant/answers/records/accounts-debts/moves';
import { tellBanks, tellMoves } from '@/assistant/answers/records/accounts-debts/tellBanks';
import { enteredExpenses, expenses, monthlyExpenses } from '@/assistant/answers/records/costs-invoices/expenses';
import {
  invoices,
  received,
  tellInvoice,
  tellInvoices,
  tellReceived,
} from '@/assistant/answers/records/costs-invoices/invoices';
import { orders } from '@/assistant/answers/records/costs-invoices/orders';
import { payHabits, tellPayHabits } from '@/assistant/answers/records/costs-invoices/payHabits';
import { dieselRequests, payRequests } from '@/assistant/answers/records/costs-invoices/payRequests';
import { result } from '@/assistant/answers/records/costs-invoices/result';
import { tellExpenses } from '@/assistant/answers/records/costs-invoices/tellExpenses';
import { tellOrders } from '@/assistant/answers/records/costs-invoices/tellOrders';
import { tellRequests } from '@/assistant/answers/records/costs-invoices/tellRequests';
import { tellResult } from '@/assistant/answers/records/costs-invoices/tellResult';
import { unbilled } from '@/assistant/answers/records/costs-invoices/unbilled';
import { salaries, staff, tellSalaries } from '@/assistant/answers/records/hr/people';
import { tellBothEnds } from '@/assistant/answers/records/list-answers/bothEnds';
import { tellsColumns } from '@/assistant/answers/records/list-answers/columns';
import { foundRows } from '@/assistant/answers/records/list-answers/recordGroups';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { canTellOfEach } from '@/assistant/answers/records/list-answers/tellOfEach';
import { borderStays, tellBorderStays } from '@/assistant/answers/records/trucks-trips/borderStays';
import { board, cargoJobs, fittedTyres } from '@/assistant/answers/records/trucks-trips/loads';
import { papers, tellPapers } from '@/assistant/answers/records/trucks-trips/papers';
import { tellTrips } from '@/assistant/answers/records/trucks-trips/tellTrips';
import { tellTrucks } from '@/assistant/answers/records/trucks-trips/tellTrucks';
import { trailers } from '@/assistant/answers/records/trucks-trips/trailers';
import { trips } from '@/assistant/answers/records/trucks-trips/trips';
import { drivers, idleTrucks, trucks, vehicleValues } from '@/assistant/answers/records/trucks-trips/trucks';
import { canViewStaffActivityReport, type RoleNames } from '@/core/roles/roles';
import { canApproveMileage, canPostMileagePayment, canViewCompanySalaries } from '@/navigation/roles/hrRights';
import type { AskedRecords, PartOfList, RecordQuestion, RecordTopic } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { tellEnough } from '../money/enough';
import { activity, users } from './activity';
import { customers, owners, suppliers, tellContacts } from './contacts';
import { tellWhetherSo } from './heldAgainstSum';
import { deductions } from './hr/deductions';
import { guarantors } from './hr/guarantors';
import { bills, tellBills } from './hr/hrBills';
import { leave, tellLeave } from './hr/leave';
import { loans } from './hr/loans';
import { mileage } from './hr/mileage';
import { staffPapers } from './hr/staffPapers';
import { breakdowns, locationShares, personalExpenses, personalRevenues, supplierTransfers } from './movements';
import { type HeededParts, holdsWhatIsSought, type RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { stock } from './storeStock';
import { notices, tasks, tellBreakdowns } from './tasks';

/** What is told from a list, which says itself what can be asked of it. */
export const recordLists = {
  invoices,
  received,
  payHabits,
  trips,
  trucks,
  idleTrucks,
  drivers,
  trailers,
  vehicleValues,
  customers,
  suppliers,
  owners,
  ownerBalances,
  creditors,
  banks,
  supplierFunds,
  moves,
  expenses,
  enteredExpenses,
  monthlyExpenses,
  result,
  orders,
  papers,
  payRequests,
  dieselRequests,
  stock,
  supplierTransfers,
  personalExpenses,
  breakdowns,
  staff,
  salaries,
  deductions,
  loans,
  mileage,
  leave,
  staffPapers,
  guarantors,
  bills,
  unbilled,
  tasks,
  notices,
  activity,
  users,
  board,
  cargoJobs,
  fittedTyres,
  borderStays,
  exchanges,
  locationShares,
  personalRevenues,
} satisfies { readonly [Topic in RecordTopic]?: HeededParts };

interface Telling {
  /** The module whose right it needs. */
  readonly moduleId: string;
  readonly tell: TellRecords;
  /** Only those who keep the books, or lead the company, are told of money. */
  readonly isMoney?: true;
  /** The server gives everybody only what is theirs to see. */
  readonly isOwn?: true;
  /** Who may hear it, where the module's right isn't enough. */
  readonly isFor?: (role: RoleNames) => boolean;
}

const from = <Row>(list: RecordList<Row>, tell = tellList(list)): Telling => ({ moduleId: list.moduleId, tell });
const money = (moduleId: string, tell: TellRecords): Telling => ({ moduleId, tell, isMoney: true });
const moneyFrom = <Row>(list: RecordList<Row>, tell = tellList(list)) => money(list.moduleId, tell);

const ofHr = <Row>(list: RecordList<Row>) => ({ ...from(list), isFor: canViewCompanySalaries });

/** Who works out what, and whom it is told. */
export const recordTopics: { readonly [Topic in RecordTopic]: Telling } = {
  invoices: moneyFrom(invoices, tellInvoices),
  invoice: money('invoices', tellInvoice),
  received: moneyFrom(received, tellReceived),
  payHabits: moneyFrom(payHabits, tellPayHabits),
  trips: from(trips, tellTrips),
  trucks: from(trucks, tellTrucks),
  idleTrucks: from(idleTrucks),
  drivers: from(drivers),
  trailers: from(trailers),
  banks: moneyFrom(banks, tellBanks),
  bankDays: money('banks', tellBankDays),
  supplierFunds: moneyFrom(supplierFunds),
  owedToSupplier: money('stock-orders', tellOwedToSupplier),
  enough: money('banks', tellEnough),
  ownerPosition: money('truck-owners', tellOwnerPosition),
  allDebts: money('invoices', tellAllDebts),
  expenses: moneyFrom(expenses, tellExpenses),
  enteredExpenses: moneyFrom(enteredExpenses),
  monthlyExpenses: moneyFrom(monthlyExpenses),
  result: moneyFrom(result, tellResult),
  orders: moneyFrom(orders, tellOrders),
  moves: moneyFrom(moves, tellMoves),
  supplierTransfers: moneyFrom(supplierTransfers),
  personalExpenses: moneyFrom(personalExpenses),
  payRequests: { ...from(payRequests, tellRequests), isOwn: true },
  dieselRequests: { ...from(dieselRequests), isOwn: true },
  stock: from(stock),
  breakdowns: from(breakdowns, tellBreakdowns),
  customers: from(customers),
  suppliers: from(suppliers),
  owners: from(owners),
  ownerBalances: moneyFrom(ownerBalances),
  creditors: moneyFrom(creditors),
  vehicleValues: moneyFrom(vehicleValues),
  papers: from(papers, tellPapers),
  staff: from(staff),
  unbilled: from(unbilled),
  salaries: { moduleId: 'hr', tell: tellSalaries, isFor: canViewCompanySalaries },
  deductions: ofHr(deductions),
  loans: ofHr(loans),
  mileage: { ...from(mileage), isFor: (role) => canApproveMileage(role) || canPostMileagePayment(role) },
  leave: { ...ofHr(leave), tell: tellLeave },
  staffPapers: ofHr(staffPapers),
  guarantors: from(guarantors),
  bills: { ...ofHr(bills), tell: tellBills },
  tasks: { ...from(tasks), isOwn: true },
  notices: { ...from(notices), isOwn: true },
  activity: { ...from(activity), isFor: canViewStaffActivityReport },
  users: from(users),
  board: from(board),
  cargoJobs: moneyFrom(cargoJobs),
  fittedTyres: from(fittedTyres),
  borderStays: from(borderStays, tellBorderStays),
  exchanges: moneyFrom(exchanges),
  locationShares: from(locationShares),
  personalRevenues: moneyFrom(personalRevenues),
  contacts: { moduleId: 'customers', tell: tellContacts },
};

/** What is told of a topic, whether it is asked for or doubted. */
export function tellTopic(about: RecordTopic): TellRecords {
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  const list = lists[about] as RecordList<unknown> | undefined;
  const tell = tellBothEnds(recordTopics[about].tell);
  return list ? tellWhetherSo(list, tell) : tell;
}

/** Do the records that are asked for hold the words, or the amount, that nobody knows otherwise? */
export async function isHeldInRecords(
  { about, ...asked }: AskedRecords & { readonly about: RecordTopic },
  token: string,
): Promise<boolean> {
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  const list = lists[about] as RecordList<unknown> | undefined;
  // What somebody may not read holds nothing for them.
  return list !== undefined && holdsWhatIsSought(list, token, asked).catch(() => false);
}

/** A part of a list as the list takes it: without the days that it adds where a question names none. */
export function asPartOf({ about, ...asked }: RecordQuestion, called: string): PartOfList {
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  const list = lists[about] as RecordList<unknown> | undefined;
  return { ...(list?.meant?.(asked) ?? asked), period: asked.period, about, called };
}

/** How many rows there are of which all that was asked holds, whichever of them would be told. */
export async function countRecords({ about, ...asked }: RecordQuestion, token: string): Promise<number> {
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  const list = lists[about] as RecordList<unknown> | undefined;
  const meant = list?.meant?.(asked) ?? asked;
  const times = (meant.periods ?? [meant.period]).map((period) => ({ ...meant, period }));
  const found = await Promise.all(times.map((each) => (list ? foundRows(list, token, each) : [])));
  return found.flat().length;
}

/** The words by which the rows of a list are chosen: those of one group are alternatives. */
export const choicesIn = (topic: RecordTopic | undefined): readonly (readonly string[])[] =>
  (partsOf(topic)?.only ?? []).map(Object.keys);

/** Can each row of a list tell all of this? */
export function canTell(topic: RecordTopic, columns: readonly Meaning[]): boolean {
  const list = partsOf(topic);
  return list !== undefined && tellsColumns(list, columns);
}

/** Can the rows of a list tell all that is asked of each? */
export function isToldOfEach(topic: RecordTopic, says: readonly string[]): boolean {
  const list = partsOf(topic);
  return list !== undefined && canTellOfEach(list, says);
}

/** Each driver, truck or customer stands there once, and tells all of himself. */
export const isRegister = (topic: RecordTopic) => partsOf(topic)?.oneFor !== undefined;

/** Its rows come to a sum. */
export const isOfMoney = (topic: RecordTopic | undefined) => partsOf(topic)?.moneyOf !== undefined;

function partsOf(topic: RecordTopic | undefined): HeededParts | undefined {
  const lists: { readonly [Topic in RecordTopic]?: HeededParts } = recordLists;
  return topic && lists[topic];
}
