import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

import { tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { buildShillingAmount, type RecordList } from './recordList';

const left = ({ in_stock }: JsonRecord) => amountOrZero(in_stock);
const isCalled = (name: RegExp) => (row: JsonRecord) => name.test(fieldText(row.item_name));
const FEW = 2;

export const stock: RecordList<JsonRecord> = {
  title: 'Stock',
  fields: {
    count: { called: 'zimebaki', by: ['balance', 'expired', 'expiring'], of: (row) => `${left(row)}` },
    used: {
      called: 'zimetumika',
      of: (row) => `${amountOrZero(row.total_used)}`,
    },
    amount: { called: 'bei', of: (row) => tzs(amountOrZero(row.price)) },
  },
  moduleId: 'stocks',
  read: (token) => loadApiRows('/stocks', token),
  only: [
    {
      tyres: ['ya matairi', isCalled(/tyre|tire|tairi/i)],
      spares: ['ya vipuri', (row) => !isCalled(/tyre|tire|tairi|oil/i)(row)],
    },
    {
      expired: ['iliyoisha', (row) => left(row) <= 0],
      expiring: [`inayoisha (${FEW} au chini)`, (row) => left(row) <= FEW],
    },
  ],
  of: { item: (row) => [fieldText(row.item_name)] },
  // "Vimebaki vichache" (few are left) compares the number of items, not their value.
  moneyOf: (row, says) => {
    const value = buildShillingAmount(left(row) * amountOrZero(row.price));
    return says.includes('balance') ? { ...value, worth: left(row) } : value;
  },
  lineOf: (row) =>
    `${fieldText(row.item_name)}: ${left(row)} · zimetumika ${amountOrZero(row.total_used)} · moja ${tzs(amountOrZero(row.price))}`,
  cellsOf: (row) => row,
};
