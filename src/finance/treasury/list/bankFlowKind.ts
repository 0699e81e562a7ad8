import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { cashTransferDescription } from '@/records/treasury/cashTransfers';
import { transferVoucherDateLabel } from '@/records/treasury/transferDay';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { readBankFlowId } from './bankFlowId';

/** Money that moves on the company's own accounts. */
export const bankFlowKind: RecordKind = {
  id: 'bankFlows',
  fits: (flags) => flags.isCashTransferEndpoint || flags.isCashDepositOrWithdraw,
  rowId: readBankFlowId,
  card: {
    header: (flow, list) => (list.opening().flags.isCashTransferEndpoint ? transferHeader(flow) : movementHeader(flow)),
  },
};

/** The title names both accounts already. */
function transferHeader(transfer: Row): Partial<CardHeader> {
  return {
    secondary: joinFilled([transferVoucherDateLabel(transfer, ''), cashTransferDescription(transfer)], ' · '),
    meta: '',
  };
}

/** A title that holds everything is one to be read; the amount and the day have lines of their own. */
function movementHeader(movement: Row): Partial<CardHeader> {
  const account = nestedRecord(movement, 'account');
  const name = account && readBankAccountLabelFromRecord(account);
  if (!name) return {};
  return {
    primary: name,
    secondary: joinFilled([transferVoucherDateLabel(movement, ''), fieldText(movement.method)], ' · '),
  };
}
