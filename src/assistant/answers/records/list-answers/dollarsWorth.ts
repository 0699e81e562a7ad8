import type { RecordList } from '@/assistant/answers/records/recordList';
import { readModuleRows } from '@/assistant/exports/moduleRows';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

/** What a dollar was worth on the newest invoice in dollars; 0 where none can be read. */
async function lastRate(token: string): Promise<number> {
  const invoices = await readModuleRows(token, { moduleId: 'invoices', invoiceFilter: 'all' }).catch(() => []);
  const [newest] = invoices
    .filter((invoice) => readableAmount(invoice.total_amount_usd) > 0)
    .sort((a, b) => fieldText(b.invoice_date).localeCompare(fieldText(a.invoice_date)));
  return newest ? readableAmount(newest.total_amount) / readableAmount(newest.total_amount_usd) : 0;
}

/** "Accounts below 5 million": where the records tell no rate, dollars are held against shillings by that of the invoices. */
export async function withDollarsWorth<Row>(
  list: RecordList<Row>,
  token: string,
  { limit, currency }: AskedRecords,
): Promise<RecordList<Row>> {
  const { moneyOf, inDollars, knowsRate } = list;
  const isOfShillings = limit && !limit.currency && !limit.isCount && limit.exactly === undefined && currency !== 'TZS';
  if (!isOfShillings || !moneyOf || !inDollars || knowsRate) return list;
  const rate = await lastRate(token);
  if (rate === 0) return list;
  return {
    ...list,
    moneyOf(row, says) {
      const { tzs, usd, ...money } = moneyOf(row, says);
      return { ...money, tzs, usd, worth: tzs + usd * rate };
    },
  };
}
