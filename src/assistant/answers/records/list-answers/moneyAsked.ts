import type { RecordList } from '@/assistant/answers/records/recordList';
import { lastRate } from '@/assistant/lists/lastRate';
import type { AskedRecords } from '@/assistant/requests/assistantAction';

/** "Accounts below 5 million": where the records tell no rate, dollars are held against shillings by that of the invoices. */
async function withDollarsWorth<Row>(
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

/** Whoever asks for dollars isn't told of shillings, though he may limit them by what they are worth there. */
export async function inAskedMoney<Row>(
  whole: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<RecordList<Row>> {
  const list = await withDollarsWorth(whole, token, asked);
  const { currency, limit } = asked;
  const { moneyOf, litresOf } = list;
  // "Top 10 by litres": the first is who got most of them.
  const isRanked = ['most', 'least'].some((rank) => asked.says.includes(rank)) && !asked.says.includes('perUnit');
  if (asked.isByLitre && isRanked && moneyOf && litresOf)
    return { ...list, moneyOf: (row, says) => ({ ...moneyOf(row, says), worth: litresOf([row]) }) };
  if (!currency || !moneyOf) return list;
  return {
    ...list,
    knowsRate: undefined,
    moneyOf(row, says) {
      const { tzs, usd, worth } = moneyOf(row, says);
      const isByWorth = limit !== undefined && !limit.currency && !limit.isCount;
      return currency === 'USD' ? { tzs: 0, usd, worth: isByWorth ? worth : usd } : { tzs, usd: 0, worth };
    },
  };
}
