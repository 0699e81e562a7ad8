import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { trackingStatusLabel } from '@/records/trips/tripStatus';
import type { Row } from '@/resource-list/contract/row';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

import { rowMoney, rowMoneyText } from './rowMoney';
import { endpointAwareStatus } from './rowStatus';

const DATE = fieldList('date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');
const STATUS = fieldList('status', 'trip_status');

/** The facts that any record may have, as its open details show them. */
export function rowFacts(row: Row, flags: EndpointFlags): readonly string[] {
  const money = rowMoney(row);
  return [
    `Date: ${formatDisplayDateOnly(firstFilledText(row, DATE), '-')}`,
    `Status: ${statusText(row, flags) || '-'}`,
    ...(money ? [`Amount: ${rowMoneyText(money)}`] : []),
  ];
}

function statusText(row: Row, { endpoint, isTripLikeEndpoint }: EndpointFlags): string {
  return isTripLikeEndpoint ? trackingStatusLabel(endpointAwareStatus(row, endpoint)) : firstFilledText(row, STATUS);
}
