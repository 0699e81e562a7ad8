import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber, formatMoney, formatWhole } from '@/core/money/moneyText';
import { cutText } from '@/core/text/cutText';
import { readAmount } from '@/records/rowAmounts';
import { pickAuthorisedSupplierNameFromTransfer } from '@/records/treasury/balanceTransfers';
import {
  formatBankAccountListBalance,
  formatBankAccountPickerLabel,
  readBankAccountLabelFromRecord,
} from '@/records/treasury/bankAccountLabels';
import type { Row } from '@/resource-list/contract/row';

import { readPrimary } from './genericLabels';

const ACCOUNT_NAME = fieldList('account_name', 'bank_name');
const DAY = fieldList('date', 'created_at');

export function bankAccountTitle(row: Row, primaryKey: string): string {
  const name = firstFilledText(row, ACCOUNT_NAME) || readPrimary(row, primaryKey);
  return joinFilled([formatBankAccountPickerLabel(row, name), formatBankAccountListBalance(row)], ' · ');
}

/** For example "Kilimo Traders → Pwani Fuel · TZS 5,000". */
export function balanceTransferTitle(row: Row): string {
  const from = pickAuthorisedSupplierNameFromTransfer(row, 'from');
  const to = pickAuthorisedSupplierNameFromTransfer(row, 'to');
  const amount = readAmount(row);
  return joinFilled(
    [
      from || to ? `${from || '?'} → ${to || '?'}` : 'Balance transfer',
      amount === null ? fieldText(row.amount) && `TZS ${fieldText(row.amount)}` : formatMoney(amount),
    ],
    ' · ',
  );
}

interface CashMovement {
  readonly kind: string;
  readonly unnamed: string;
}

function cashMovementTitle({ kind, unnamed }: CashMovement): (row: Row) => string {
  return (row) => {
    const account = nestedRecord(row, 'account');
    const text = fieldText(row.amount);
    const value = amountValue(text);
    const amount = text && Number.isFinite(value) ? formatDeviceNumber(value, 0, 2) : text;
    const title = joinFilled(
      [
        account && readBankAccountLabelFromRecord(account),
        joinFilled([kind, amount], ' '),
        fieldText(row.method),
        firstFilledText(row, DAY).slice(0, 10),
      ],
      ' · ',
    );
    return title === kind ? cutText(fieldText(row.notes), 72) || unnamed : title;
  };
}

export const cashDepositTitle = cashMovementTitle({ kind: 'Deposit', unnamed: 'Cash deposit' });
export const cashWithdrawalTitle = cashMovementTitle({ kind: 'Withdraw', unnamed: 'Cash withdrawal' });

/** Both amounts and the rate, if dollars were paid to a supplier in shillings. Null for other top-ups. */
export function supplierTopupSubtitle(row: Row): string | null {
  const [debit, credit] = [readAmount(row), readAmount({ amount: row.converted_amount ?? row.amount })];
  const isInDollars = fieldText(row.from_account_currency).toUpperCase() === 'USD';
  if (!isInDollars || debit === null || credit === null || debit === credit) return null;
  const rate = fieldText(row.rate);
  return joinFilled(
    [
      `Debit USD ${formatWhole(debit)}`,
      `Supplier +${formatMoney(credit)}`,
      rate && `Rate ${rate}`,
      fieldText(row.supplier_name),
    ],
    ' · ',
  );
}
