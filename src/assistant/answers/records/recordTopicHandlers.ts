/*
 * Connects each topic of the chat with the function that answers it and with the conditions for
 * asking. One table holds the record lists themselves, the other the handlers, which are mostly
 * built from these lists. The conditions are only declared here, so whoever calls a handler has to
 * apply them first. Some topics, such as a single invoice or contacts, have a handler but no list
 * under their name, and a search for an unknown word finds nothing for them.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import { canViewStaffActivityReport, type RoleNames } from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';

import type { RecordQuestionDetails, RecordTopic } from '../../requests/assistantAction';
import { accountMovementRecords, answerPeriodBalanceQuestion } from './accountMovements';
import { activityRecords, users } from './activityRecords';
import { answerBankAccountQuestion } from './answerBankAccountQuestion';
import { answerExpenseQuestion } from './answerExpenseQuestion';
import { banks, supplierFunds } from './balances';
import { answerBorderStayQuestion, borderStays } from './borderStays';
import { answerContactQuestion, customers, owners, suppliers } from './contacts';
import { createListQuestionHandler } from './createListQuestionHandler';
import { answerAllDebtsQuestion, answerOwnerBalanceQuestion, answerSupplierDebtQuestion, ownerBalances } from './debts';
import { expenses, monthlyExpenses } from './expenses';
import { bills, deductions, guarantors, leave, loans, staffPapers } from './hrLists';
import {
  answerInvoiceListQuestion,
  answerReceivedPaymentQuestion,
  answerSingleInvoiceQuestion,
  invoices,
  received,
} from './invoices';
import { allocationBoardRecords, cargoJobs, fittedTyres } from './loads';
import { breakdowns, personalExpenses, personalRevenues, supplierTransfers } from './movements';
import { orders } from './orders';
import { papers } from './papers';
import { answerSalaryQuestion, salaries, staff } from './people';
import { type AnswerableListParts, hasMatchingRecord, type RecordList } from './recordList';
import type { RecordQuestionHandler } from './recordsAnswer';
import { dieselRequests, payRequests } from './requests';
import { result } from './result';
import { stock } from './store';
import { answerBreakdownQuestion, notificationRecords, tasks } from './tasks';
import { trailers } from './trailers';
import { answerTripQuestion, trips } from './trips';
import { drivers, trucks, vehicleValues } from './trucks';
import { unbilledRouteRecords } from './unbilledRouteRecords';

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
  moves: accountMovementRecords,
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
  unbilled: unbilledRouteRecords,
  tasks,
  notices: notificationRecords,
  activity: activityRecords,
  users,
  board: allocationBoardRecords,
  cargoJobs,
  fittedTyres,
  borderStays,
  personalRevenues,
} satisfies { readonly [Topic in RecordTopic]?: AnswerableListParts };

/**
 * How one topic is answered, and on what conditions. The conditions add up: `isMoney` and `isFor`
 * narrow access further and don't replace the access to the module. A flag is either `true` or
 * left out, so an entry without flags asks for the module alone.
 */
interface Telling {
  /** Users need access to this module. */
  readonly moduleId: ModuleId;
  /**
   * Gets the user's token and the question, and loads the records itself.
   */
  readonly tell: RecordQuestionHandler;
  /** Only accountants and managers get an answer, because it is about money. */
  readonly isMoney?: true;
  /** The server sends users only the records that they may see. */
  readonly isOwn?: true;
  /** Roles that get an answer, if access to the module isn't enough. */
  readonly isFor?: (role: RoleNames) => boolean;
}

/**
 * Builds an entry from a list and takes the module from it, so the right that is needed can't
 * differ from the list's own module. Without a second argument the general handler for lists is
 * created. Topics with special questions pass their own function, as trips and breakdowns do.
 */
const from = <Row>(list: RecordList<Row>, tell = createListQuestionHandler(list)): Telling => ({
  moduleId: list.moduleId,
  tell,
});
/**
 * For answers about money that aren't tied to one list, such as a single invoice or all debts. The
 * module has to be given by hand, because there is no list to take it from.
 */
const money = (moduleId: ModuleId, tell: RecordQuestionHandler): Telling => ({ moduleId, tell, isMoney: true });
/**
 * The same as `from`, but marked as money. A new list with amounts that not everyone may see
 * belongs here, since `from` sets no such mark.
 */
const moneyFrom = <Row>(list: RecordList<Row>, tell = createListQuestionHandler(list)) => money(list.moduleId, tell);

/**
 * Access to the module isn't enough for these lists: the role must also pass the test for company
 * salaries. The spread comes first, so that the condition is added to a complete entry.
 */
const ofHr = <Row>(list: RecordList<Row>) => ({ ...from(list), isFor: canViewCompanySalaries });

/** The function that answers questions on each topic, and who may ask them. */
export const recordTopicHandlers: { readonly [Topic in RecordTopic]: Telling } = {
  invoices: moneyFrom(invoices, answerInvoiceListQuestion),
  invoice: money('invoices', answerSingleInvoiceQuestion),
  received: moneyFrom(received, answerReceivedPaymentQuestion),
  trips: from(trips, answerTripQuestion),
  trucks: from(trucks),
  drivers: from(drivers),
  trailers: from(trailers),
  banks: moneyFrom(banks, answerBankAccountQuestion),
  bankDays: money('banks', answerPeriodBalanceQuestion),
  supplierFunds: moneyFrom(supplierFunds),
  owedToSupplier: money('stock-orders', answerSupplierDebtQuestion),
  ownerPosition: money('truck-owners', answerOwnerBalanceQuestion),
  allDebts: money('invoices', answerAllDebtsQuestion),
  expenses: moneyFrom(expenses, answerExpenseQuestion),
  monthlyExpenses: moneyFrom(monthlyExpenses),
  result: moneyFrom(result),
  orders: moneyFrom(orders),
  moves: moneyFrom(accountMovementRecords),
  supplierTransfers: moneyFrom(supplierTransfers),
  personalExpenses: moneyFrom(personalExpenses),
  payRequests: { ...from(payRequests), isOwn: true },
  dieselRequests: { ...from(dieselRequests), isOwn: true },
  stock: from(stock),
  breakdowns: from(breakdowns, answerBreakdownQuestion),
  customers: from(customers),
  suppliers: from(suppliers),
  owners: from(owners),
  ownerBalances: moneyFrom(ownerBalances),
  vehicleValues: moneyFrom(vehicleValues),
  papers: from(papers),
  staff: from(staff),
  unbilled: from(unbilledRouteRecords),
  salaries: { moduleId: 'hr', tell: answerSalaryQuestion, isFor: canViewCompanySalaries },
  deductions: ofHr(deductions),
  loans: ofHr(loans),
  leave: ofHr(leave),
  staffPapers: ofHr(staffPapers),
  guarantors: from(guarantors),
  bills: ofHr(bills),
  tasks: { ...from(tasks), isOwn: true },
  notices: { ...from(notificationRecords), isOwn: true },
  activity: { ...from(activityRecords), isFor: canViewStaffActivityReport },
  users: from(users),
  board: from(allocationBoardRecords),
  cargoJobs: moneyFrom(cargoJobs),
  fittedTyres: from(fittedTyres),
  borderStays: from(borderStays, answerBorderStayQuestion),
  personalRevenues: moneyFrom(personalRevenues),
  contacts: { moduleId: 'customers', tell: answerContactQuestion },
};

/** Checks whether the records contain a word or an amount that the chat doesn't recognise. */
export async function isFoundInRecords(
  { about, ...asked }: RecordQuestionDetails & { readonly about: RecordTopic },
  token: string,
): Promise<boolean> {
  // `satisfies` keeps the exact keys of `recordLists`, so TypeScript wouldn't allow a lookup by
  // every topic. The wider type allows it and makes a topic without a list come out as undefined.
  const lists: { readonly [Topic in RecordTopic]?: unknown } = recordLists;
  // Which list this is becomes known only at run time, so its row type is given up here. A topic
  // without a list gives false below, and so does any rejected search, whatever the reason: a lost
  // connection looks the same as a word that wasn't found.
  const list = lists[about] as RecordList<unknown> | undefined;
  // If the user may not see the records, the answer is no.
  return list !== undefined && hasMatchingRecord(list, token, asked).catch(() => false);
}
