import type { ModuleId } from '@/core/navigation/moduleIds';
import { canViewStaffActivityReport, type RoleNames } from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';

import type { AskedRecords, RecordTopic } from '../../requests/assistantAction';
import { activity, users } from './activity';
import { banks, supplierFunds } from './balances';
import { borderStays, tellBorderStays } from './borderStays';
import { customers, owners, suppliers, tellContacts } from './contacts';
import { ownerBalances, tellAllDebts, tellOwedToSupplier, tellOwnerPosition } from './debts';
import { expenses, monthlyExpenses } from './expenses';
import { bills, deductions, guarantors, leave, loans, staffPapers } from './hrLists';
import { invoices, received, tellInvoice, tellInvoices, tellReceived } from './invoices';
import { board, cargoJobs, fittedTyres } from './loads';
import { breakdowns, personalExpenses, personalRevenues, supplierTransfers } from './movements';
import { moves, tellBankDays } from './moves';
import { orders } from './orders';
import { papers } from './papers';
import { salaries, staff, tellSalaries } from './people';
import { type HeededParts, hasMatchingRecord, type RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { dieselRequests, payRequests } from './requests';
import { result } from './result';
import { stock } from './store';
import { notices, tasks, tellBreakdowns } from './tasks';
import { tellBanks } from './tellBanks';
import { tellExpenses } from './tellExpenses';
import { tellList } from './tellList';
import { trailers } from './trailers';
import { tellTrips, trips } from './trips';
import { drivers, trucks, vehicleValues } from './trucks';
import { unbilled } from './unbilled';

/** Lists that answer questions. Each one defines what can be asked about its records. */
export const recordLists = {
  invoices,
  received,
  trips,
  trucks,
  drivers,
  trailers,
  vehicleValues,
  customers,
  suppliers,
  owners,
  ownerBalances,
  banks,
  supplierFunds,
  moves,
  expenses,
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
  personalRevenues,
} satisfies { readonly [Topic in RecordTopic]?: HeededParts };

interface Telling {
  /** Users need access to this module. */
  readonly moduleId: ModuleId;
  readonly tell: TellRecords;
  /** Only accountants and managers get an answer, because it is about money. */
  readonly isMoney?: true;
  /** The server sends users only the records that they may see. */
  readonly isOwn?: true;
  /** Roles that get an answer, if access to the module isn't enough. */
  readonly isFor?: (role: RoleNames) => boolean;
}

const from = <Row>(list: RecordList<Row>, tell = tellList(list)): Telling => ({ moduleId: list.moduleId, tell });
const money = (moduleId: ModuleId, tell: TellRecords): Telling => ({ moduleId, tell, isMoney: true });
const moneyFrom = <Row>(list: RecordList<Row>, tell = tellList(list)) => money(list.moduleId, tell);

const ofHr = <Row>(list: RecordList<Row>) => ({ ...from(list), isFor: canViewCompanySalaries });

/** The function that answers questions on each topic, and who may ask them. */
export const recordTopics: { readonly [Topic in RecordTopic]: Telling } = {
  invoices: moneyFrom(invoices, tellInvoices),
  invoice: money('invoices', tellInvoice),
  received: moneyFrom(received, tellReceived),
  trips: from(trips, tellTrips),
  trucks: from(trucks),
  drivers: from(drivers),
  trailers: from(trailers),
  banks: moneyFrom(banks, tellBanks),
  bankDays: money('banks', tellBankDays),
  supplierFunds: moneyFrom(supplierFunds),
  owedToSupplier: money('stock-orders', tellOwedToSupplier),
  ownerPosition: money('truck-owners', tellOwnerPosition),
  allDebts: money('invoices', tellAllDebts),
  expenses: moneyFrom(expenses, tellExpenses),
  monthlyExpenses: moneyFrom(monthlyExpenses),
  result: moneyFrom(result),
  orders: moneyFrom(orders),
  moves: moneyFrom(moves),
  supplierTransfers: moneyFrom(supplierTransfers),
  personalExpenses: moneyFrom(personalExpenses),
  payRequests: { ...from(payRequests), isOwn: true },
  dieselRequests: { ...from(dieselRequests), isOwn: true },
  stock: from(stock),
  breakdowns: from(breakdowns, tellBreakdowns),
  customers: from(customers),
  suppliers: from(suppliers),
  owners: from(owners),
  ownerBalances: moneyFrom(ownerBalances),
  vehicleValues: moneyFrom(vehicleValues),
  papers: from(papers),
  staff: from(staff),
  unbilled: from(unbilled),
  salaries: { moduleId: 'hr', tell: tellSalaries, isFor: canViewCompanySalaries },
  deductions: ofHr(deductions),
  loans: ofHr(loans),
  leave: ofHr(leave),
  staffPapers: ofHr(staffPapers),
  guarantors: from(guarantors),
  bills: ofHr(bills),
  tasks: { ...from(tasks), isOwn: true },
  notices: { ...from(notices), isOwn: true },
  activity: { ...from(activity), isFor: canViewStaffActivityReport },
  users: from(users),
  board: from(board),
  cargoJobs: moneyFrom(cargoJobs),
  fittedTyres: from(fittedTyres),
  borderStays: from(borderStays, tellBorderStays),
  personalRevenues: moneyFrom(personalRevenues),
  contacts: { moduleId: 'customers', tell: tellContacts },
};

/** Checks whether the records contain a word or an amount that the chat doesn't recognise. */
export async function isFoundInRecords(
  { about, ...asked }: AskedRecords & { readonly about: RecordTopic },
  token: string,
): Promise<boolean> {
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  const list = lists[about] as RecordList<unknown> | undefined;
  // If the user may not see the records, the answer is no.
  return list !== undefined && hasMatchingRecord(list, token, asked).catch(() => false);
}
