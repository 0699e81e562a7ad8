/*
 * Works out how many unpaid orders a supplier's prepaid balance can settle. The query picks one
 * supplier from the balances, not from the orders, so a supplier without a balance row isn't
 * found. That supplier's orders are then paid from the balance on paper, one after the other, and
 * the answer reports what is covered and what remains; nothing is sent to the server.
 */
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';

import { formatEnglishCount, includesQuery, sumOf, tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { loadMatchingUnpaidOrders, readUnpaidAmount, type UnpaidOrder } from './unpaidOrders';

const BALANCE = fieldList('available_balance', 'available_amount', 'current_balance', 'balance', 'supplier_balance');
const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const SUPPLIER_ID = fieldList('supplier_id', 'id');

/** Prepaid money that the company still has with a supplier. `balance` is null if the server doesn't state it. */
export interface SupplierBalance {
  readonly id: string;
  readonly name: string;
  readonly balance: number | null;
}

export async function loadSupplierBalances(token: string): Promise<readonly SupplierBalance[]> {
  return (await loadApiRows('/supplier-balances', token)).map((row) => {
    // Null stays apart from 0: a missing balance gets its own answer below, while 0 means that no
    // money is left.
    const balance = amountOrNull(firstPresent(row, BALANCE));
    return {
      id: firstFilledText(row, SUPPLIER_ID),
      name: firstFilledText(row, SUPPLIER_NAME) || 'Supplier',
      balance: balance === null ? null : Math.round(balance),
    };
  });
}

/**
 * Tells how many of a supplier's unpaid orders its balance covers. Stops at the first order that is too large, the
 * oldest first.
 */
export async function answerPayFit(token: string, query: string): Promise<string> {
  if (!query.trim()) {
    return 'Sema supplier. Mfano: "Naweza kulipa KORVEL TYRE" — nitaonyesha order ngapi salio linatosha, kuanzia za zamani.';
  }
  const [orders, balances] = await Promise.all([loadMatchingUnpaidOrders(token, ''), loadSupplierBalances(token)]);
  const supplier = balances.find(({ name }) => includesQuery(query, name));
  if (!supplier) return `Sijapata supplier "${query}" kwenye salio.`;
  if (supplier.balance === null) return `Salio la ${supplier.name} halijaandikwa kwenye mfumo.`;

  // Ids decide if both sides have one. Otherwise the names are compared, with the supplier's name
  // as the query. An order with an empty day sorts first.
  const own = orders
    .filter((order) =>
      order.supplierId && supplier.id ? order.supplierId === supplier.id : includesQuery(supplier.name, order.supplier),
    )
    .sort((a, b) => (a.day < b.day ? -1 : Number(a.day > b.day)));
  let left = supplier.balance;
  const payable: UnpaidOrder[] = [];
  for (const order of own) {
    // An order that equals what is left is still paid, and then leaves 0.
    if (order.unpaid > left) break;
    left -= order.unpaid;
    payable.push(order);
  }
  // The count and the sum cover all payable orders, though at most six are listed.
  return [
    supplier.name,
    `Available balance: ${tzs(supplier.balance)}`,
    `Can pay now: ${formatEnglishCount(payable.length, 'order')} · ${tzs(sumOf(payable, readUnpaidAmount))}`,
    `Balance left after that: ${tzs(left)}`,
    `Unpaid orders on this supplier: ${own.length}`,
    ...payable.slice(0, 6).map(({ number, day, unpaid }) => `• ${number} · ${day} · ${tzs(unpaid)}`),
    ...(payable.length === 0
      ? ['Salio halitoshi order yoyote kamili. Lipa kutoka Suppliers ukiwa na salio zaidi.']
      : []),
  ].join('\n');
}
