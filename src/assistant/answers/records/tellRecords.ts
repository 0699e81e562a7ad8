import type { RoleNames } from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';

import type { RecordTopic } from '../../requests/assistantAction';
import { supplierFunds, tellBankDays, tellBanks } from './balances';
import { tellContacts } from './contacts';
import { tellAllDebts, tellOwedToSupplier, tellOwnerPosition } from './debts';
import { expenses, monthlyExpenses } from './expenses';
import { tellHowMany } from './howMany';
import { invoices, received, tellInvoice, tellInvoices, tellReceived } from './invoices';
import { breakdowns, personalExpenses, supplierTransfers } from './movements';
import { orders, tellPaidToSupplier } from './orders';
import { papers } from './papers';
import { salaries, staff, tellLoans, tellSalaries } from './people';
import { type HeededParts, type RecordList, tellList } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { dieselRequests, payRequests } from './requests';
import { tellResult } from './result';
import { stock } from './store';
import { trailers } from './trailers';
import { tellTrips, trips } from './trips';
import { drivers, trucks } from './trucks';
import { unbilled } from './unbilled';

/** What is told from a list, which says itself what can be asked of it. */
export const recordLists = {
  invoices,
  received,
  trips,
  trucks,
  drivers,
  trailers,
  supplierFunds,
  expenses,
  monthlyExpenses,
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
  unbilled,
} satisfies { readonly [Topic in RecordTopic]?: HeededParts };

interface Telling {
  /** The module whose right it needs. */
  readonly moduleId: string;
  readonly tell: TellRecords;
  /** Only those who keep the books, or lead the company, are told of money. */
  readonly isMoney?: true;
  /** Whoever else is told of this money. */
  readonly alsoFor?: (role: RoleNames) => boolean;
  /** Who may hear it, where the module's right isn't enough. */
  readonly isFor?: (role: RoleNames) => boolean;
}

const from = <Row>(list: RecordList<Row>, tell = tellList(list)): Telling => ({ moduleId: list.moduleId, tell });
const money = (moduleId: string, tell: TellRecords): Telling => ({ moduleId, tell, isMoney: true });
const moneyFrom = <Row>(list: RecordList<Row>, tell = tellList(list)) => money(list.moduleId, tell);

/** Who works out what, and whom it is told. */
export const recordTopics: { readonly [Topic in RecordTopic]: Telling } = {
  invoices: moneyFrom(invoices, tellInvoices),
  invoice: money('invoices', tellInvoice),
  received: moneyFrom(received, tellReceived),
  trips: from(trips, tellTrips),
  trucks: from(trucks),
  drivers: from(drivers),
  trailers: from(trailers),
  banks: money('banks', tellBanks),
  bankDays: money('banks', tellBankDays),
  supplierFunds: moneyFrom(supplierFunds),
  owedToSupplier: money('stock-orders', tellOwedToSupplier),
  ownerPosition: money('truck-owners', tellOwnerPosition),
  allDebts: money('invoices', tellAllDebts),
  expenses: moneyFrom(expenses),
  monthlyExpenses: moneyFrom(monthlyExpenses),
  result: money('invoices', tellResult),
  orders: moneyFrom(orders),
  paidToSupplier: money('stock-orders', tellPaidToSupplier),
  supplierTransfers: moneyFrom(supplierTransfers),
  personalExpenses: moneyFrom(personalExpenses),
  payRequests: { ...moneyFrom(payRequests), alsoFor: canViewCompanySalaries },
  dieselRequests: from(dieselRequests),
  stock: from(stock),
  breakdowns: from(breakdowns),
  howMany: { moduleId: 'customers', tell: tellHowMany },
  papers: from(papers),
  staff: from(staff),
  unbilled: from(unbilled),
  salaries: { moduleId: 'hr', tell: tellSalaries, isFor: canViewCompanySalaries },
  loans: { moduleId: 'hr', tell: tellLoans, isFor: canViewCompanySalaries },
  contacts: { moduleId: 'customers', tell: tellContacts },
};
