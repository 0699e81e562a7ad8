import { fieldText } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { amountCell, type ReportCell } from '@/reports/writers/reportModel';

/** The same for a table: its workbook takes the number. */
export function moneyCell(value: unknown, currency: unknown): ReportCell {
  return amountCell(fmtMoney(value, currency), amountValue(fieldText(value)));
}

/** Such as "USD 1,250.50". What is no number stays as it is, and nothing stays empty. */
export function fmtMoney(value: unknown, currency: unknown): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  if (!text || !Number.isFinite(amount)) return text;
  return `${normalizeStatementCurrency(currency)} ${formatDeviceNumber(amount, 2)}`;
}
