import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { Row } from '@/resource-list/contract/row';

const ID = fieldList('id', 'invoice_id', 'uuid');

/** Empty if the row has no id. */
export function readInvoiceId(invoice: Row): string {
  return firstFilledText(invoice, ID);
}
