import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { formatSupplierBalanceDisplay, parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter, createStoredAmountReader } from './endpointRules';

const ITEM_NAME = fieldList(
  'item_name',
  'stock_item.item_name',
  'stockItem.item_name',
  'item.item_name',
  'item.name',
  'name',
);
const CATALOGUE_NAME = fieldList('item_name', 'name');
const CODE = fieldList('code', 'sku');
const ON_HAND = ['in_stock', 'quantity'];

/** The name of an item in stock. Empty if the row has none. */
export function readStockInventoryItemName(row: Row): string {
  return firstFilledText(row, ITEM_NAME);
}

export const stockTitle = createFactLineFormatter(
  ' · ',
  ['', (row) => readStockInventoryItemName(row) || 'Unnamed item'],
  ['On hand now: ', ON_HAND],
);

const textOfPrice = (price: number | null) => (price === null ? '' : formatMoneyWhole(price));

export const stockSubtitle = createFactLineFormatter(
  ' · ',
  ['Lifetime issued (cumulative out): ', ['total_used']],
  ['Reference unit price: ', ({ price }) => textOfPrice(amountOrNull(price))],
);

export const stockMeta = createFactLineFormatter(
  ' | ',
  ['', () => 'Tip: “On hand” = available now · “Lifetime issued” = all-time quantity moved out, not remaining.'],
  ['On hand (qty): ', ON_HAND],
  ['Lifetime issued (qty): ', ['total_used']],
);

export function stockItemTitle(row: Row): string {
  const code = firstFilledText(row, CODE);
  return firstFilledText(row, CATALOGUE_NAME) || (code && `Catalog item · code ${code}`);
}

export const orderTitle = createFactLineFormatter(
  ' · ',
  ['Order ', ['order_number']],
  ['', ['supplier.supplier_name']],
  ['', ({ order_date }) => formatDisplayDateOnly(order_date, '')],
);

const money = (value: unknown) => fieldText(value) && formatSupplierBalanceDisplay(value);

export const orderSubtitle = createFactLineFormatter(
  ' · ',
  ['Type: ', ({ order_type }) => codeToWords(fieldText(order_type))],
  ['Payment: ', ['payment_status']],
  ['Total: ', ({ total_order_price }) => money(total_order_price)],
  ['Unpaid: ', ({ unpaid_amount }) => money(unpaid_amount)],
  ['Paid: ', ({ paid_amount }) => (parseMoneyDigitsOnly(paid_amount) > 0 ? money(paid_amount) : '')],
);

export const orderPaymentTitle = createFactLineFormatter(
  ' · ',
  ['Order ', ['order.order_number']],
  ['Paid: ', createStoredAmountReader(['amount_paid'])],
  ['', ({ payment_date }) => fieldText(payment_date).slice(0, 10)],
);

/** Purchases for a customer show that instead of their payment status. */
export function orderStatusLabel({ order_type, payment_status }: Row): string {
  return fieldText(order_type).toLowerCase() === 'purchase_for_customer'
    ? 'Purchase for Customer'
    : fieldText(payment_status);
}
