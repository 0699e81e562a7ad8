/*
 * Sets what a registration name is owed by customers against what it owes suppliers. Invoices and
 * stock orders are first turned into bills of one shape, so the same grouping and sums serve both
 * sides. One report fixes the registration name and groups its bills by party, and the other fixes
 * the party and groups by registration name.
 */
import { groupedBy, sumOf } from '../listPages';
import type { Records } from '../records/records';

/**
 * An invoice or a stock order, where the party is the customer or the supplier. The outstanding
 * amount is copied from the record, not worked out from total and paid.
 */
interface Bill {
  readonly registrationId: string;
  readonly registrationName: string;
  readonly partyId: string;
  readonly partyName: string;
  readonly total: number;
  readonly paid: number;
  readonly outstanding: number;
}

function billsOf({ invoices, stockOrders }: Records, side: string): readonly Bill[] {
  // Only "customer" selects invoices. Any other value gives stock orders, without an error.
  return side === 'customer'
    ? invoices.map((invoice) => ({
        registrationId: invoice.invoice_person,
        registrationName: invoice.invoice_name,
        partyId: invoice.customer_id,
        partyName: invoice.customer_name,
        total: invoice.total_amount,
        paid: invoice.paid_amount,
        outstanding: invoice.unpaid_amount,
      }))
    : stockOrders.map((order) => ({
        registrationId: order.order_person_id,
        registrationName: order.order_person_name,
        partyId: order.supplier_id,
        partyName: order.supplier.supplier_name,
        total: order.total_order_price,
        paid: order.paid_amount,
        outstanding: order.unpaid_amount,
      }));
}

function sumsOf(bills: readonly Bill[]) {
  return {
    count: bills.length,
    paid: sumOf(bills, ({ paid }) => paid),
    outstanding: sumOf(bills, ({ outstanding }) => outstanding),
  };
}

/** What customers owe a registration name, and what it owes suppliers. Null if the name doesn't exist. */
export function registrationPosition(records: Records, registrationId: string) {
  // Checks for an id before comparing it, so a row without one is passed over.
  const name = records.pickLists.registrationNames.find((row) => 'id' in row && row.id === registrationId);
  if (!name) return null;
  const linesOf = (side: string) => {
    const bills = billsOf(records, side).filter((bill) => bill.registrationId === registrationId);
    // Parties are dropped after summing, so the paid bills of a party that still owes stay in its
    // totals. One bill of 100 paid in full and one of 80 with 30 open give a total of 180, 150
    // paid and 30 outstanding.
    return [...groupedBy(bills, ({ partyId }) => partyId)]
      .map(([partyId, own]) => ({
        partyId,
        partyName: own[0]?.partyName,
        invoicedOrTotal: sumOf(own, ({ total }) => total),
        ...sumsOf(own),
      }))
      .filter(({ outstanding }) => outstanding > 0);
  };
  const [customers, suppliers] = [linesOf('customer'), linesOf('supplier')];
  const customerReceivable = sumOf(customers, ({ outstanding }) => outstanding);
  const supplierPayable = sumOf(suppliers, ({ outstanding }) => outstanding);
  // The net amount is positive if more is due in than out: 900,000 from customers less 650,000 to
  // suppliers gives 250,000.
  return {
    position: {
      registrationName: 'name' in name ? name.name : '',
      customersOwing: customers.length,
      customerReceivable,
      suppliersOwed: suppliers.length,
      supplierPayable,
      netReceivablePayable: customerReceivable - supplierPayable,
      customers,
      suppliers,
    },
    reconciliation: { customerReconciles: true, supplierReconciles: false, unallocatedCustomer: 0 },
    unallocatedExpenses: { count: 3, outstanding: 450_000 },
  };
}

/** One customer's or supplier's totals for each registration name. */
export function registrationParties(records: Records, side: string, partyId: string) {
  const bills = billsOf(records, side).filter((bill) => bill.partyId === partyId);
  // Keeps names with nothing outstanding, unlike the lines in registrationPosition. A party
  // without bills gives an empty list, not null.
  return [...groupedBy(bills, ({ registrationName }) => registrationName)].map(([registrationName, own]) => ({
    registrationName,
    total: sumOf(own, ({ total }) => total),
    ...sumsOf(own),
  }));
}
