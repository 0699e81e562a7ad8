import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { readList } from '@/assistant/answers/reading/companyLists';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { inShillings, type RecordList } from './recordList';

const left = ({ in_stock }: JsonRecord) => readableAmount(in_stock);
const isCalled = (name: RegExp) => (row: JsonRecord) => name.test(fieldText(row.item_name));
const isTyre = isCalled(/tyre|tire|tairi/i);
const FEW = 2;

/** What lies in the store. */
export const stock: RecordList<JsonRecord> = {
  title: 'Stock',
  fields: {
    count: { called: 'zimebaki', by: ['balance', 'expired', 'expiring'], of: (row) => `${left(row)}` },
    expenses: {
      called: 'zimetumika',
      of: (row) => `${readableAmount(row.total_used)}`,
    },
    amount: { called: 'bei', of: (row) => tzs(readableAmount(row.price)) },
  },
  moduleId: 'stocks',
  // "Tumetumia ngapi?" asks for no more than that.
  meant: (asked) =>
    asked.says.includes('expenses') && !asked.says.includes('balance')
      ? { ...asked, says: asked.says.filter((word) => word !== 'count') }
      : asked,
  read: (token) => readList('/stocks', token),
  only: [
    {
      tyres: ['ya matairi', isTyre],
      spares: ['ya vipuri', (row) => !isCalled(/tyre|tire|tairi|oil/i)(row)],
    },
    {
      expired: ['iliyoisha', (row) => left(row) <= 0],
      expiring: [`inayoisha (${FEW} au chini)`, (row) => left(row) <= FEW],
    },
  ],
  of: { item: (row) => [fieldText(row.item_name)] },
  // "Vimebaki vichache" are few, whatever they cost.
  moneyOf: (row, says) => {
    const value = inShillings(left(row) * readableAmount(row.price));
    return says.includes('balance') || (says.includes('least') && !says.includes('amount'))
      ? { ...value, worth: left(row) }
      : value;
  },
  // Of one kind of goods, the pieces are counted.
  count: (rows) => (rows.every(isTyre) ? `${sumOf(rows, left)}` : `aina ${rows.length}`),
  lineOf: (row) =>
    `${fieldText(row.item_name)}: ${left(row)} · zimetumika ${readableAmount(row.total_used)} · moja ${tzs(readableAmount(row.price))}`,
  cellsOf: (row) => row,
};
