import type { RecordTopic } from '../../requests/assistantAction';
import { tellBanks, tellSupplierFunds } from './balances';
import { tellContacts } from './contacts';
import { tellAllDebts, tellOwedToSupplier, tellOwnerPosition } from './debts';
import { tellExpenses } from './expenses';
import { tellHowMany } from './howMany';
import { tellInvoice, tellInvoices, tellReceived } from './invoices';
import { tellOrders, tellPaidToSupplier } from './orders';
import { tellPapers } from './papers';
import type { TellRecords } from './recordsAnswer';
import { tellTrip, tellTrips, tellTrucks } from './trips';

/** Who works out what, and the module whose right it needs. */
export const recordTopics: { readonly [Topic in RecordTopic]: readonly [moduleId: string, tell: TellRecords] } = {
  invoices: ['invoices', tellInvoices],
  invoice: ['invoices', tellInvoice],
  received: ['invoices', tellReceived],
  trips: ['trips', tellTrips],
  trip: ['trips', tellTrip],
  trucks: ['trucks', tellTrucks],
  banks: ['banks', tellBanks],
  supplierFunds: ['supplier-balances', tellSupplierFunds],
  owedToSupplier: ['stock-orders', tellOwedToSupplier],
  ownerPosition: ['truck-owners', tellOwnerPosition],
  allDebts: ['invoices', tellAllDebts],
  expenses: ['expenses', tellExpenses],
  orders: ['stock-orders', tellOrders],
  paidToSupplier: ['stock-orders', tellPaidToSupplier],
  howMany: ['customers', tellHowMany],
  papers: ['truck-documents', tellPapers],
  contacts: ['customers', tellContacts],
};
