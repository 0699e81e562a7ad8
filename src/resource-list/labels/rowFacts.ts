import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { readAmount } from '@/records/rowAmounts';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { trackingStatusLabel } from '@/records/trips/tripStatus';
import type { Row } from '@/resource-list/contract/row';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

import { endpointAwareStatus } from './rowStatus';

const DATE = fieldList('date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');
const STATUS = fieldList('status', 'trip_status');

/** The facts that any record may have, as its open details show them. */
export function rowFacts(row: Row, flags: EndpointFlags): readonly string[] {
  const amount = readAmount(row);
  return [
    `Date: ${formatDisplayDateOnly(firstFilledText(row, DATE), '-')}`,
    `Status: ${statusText(row, flags) || '-'}`,
    ...(amount === null ? [] : [`Amount: ${formatMoney(amount)}`]),
  ];
}

function statusText(row: Row, { endpoint, isTripLikeEndpoint }: EndpointFlags): string {
  return isTripLikeEndpoint ? trackingStatusLabel(endpointAwareStatus(row, endpoint)) : firstFilledText(row, STATUS);
}
