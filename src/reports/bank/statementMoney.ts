import { fieldText } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { amountCell, type ReportCell } from '@/reports/writers/reportModel';

/** A table cell with the text of `fmtMoney`, and the number for workbooks. */
export function statementAmountCell(value: unknown, currency: unknown): ReportCell {
  return amountCell(fmtMoney(value, currency), amountValue(fieldText(value)));
}

/** Such as "USD 1,250.50". Text that isn't a number stays unchanged. */
export function fmtMoney(value: unknown, currency: unknown): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  if (!text || !Number.isFinite(amount)) return text;
  return `${normalizeStatementCurrency(currency)} ${formatDeviceNumber(amount, 2)}`;
}
