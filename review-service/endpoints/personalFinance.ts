import { type Call, endpoints, reply } from '../call';
import { datedWithin, pageOf, searched, sumOf } from '../listPages';

export const personalFinanceEndpoints = endpoints()
  .get('/personal-expenses', (call) =>
    replyWithPage(call, call.var.side.records.personalExpenses, (row) => row.expense_date),
  )
  .get('/personal-revenues', (call) =>
    replyWithPage(call, call.var.side.records.personalRevenues, (row) => row.revenue_date),
  );

interface PersonalRow {
  readonly owner_id: string;
  readonly currency: 'TZS' | 'USD';
  readonly amount: number;
}

function replyWithPage<Row extends PersonalRow>(call: Call, all: readonly Row[], dayOf: (row: Row) => string) {
  const { search, owner_id: ownerId, from, to } = call.req.query();
  const rows = datedWithin(searched(all, search), dayOf, from, to).filter(
    (row) => !ownerId || row.owner_id === ownerId,
  );
  const { items, paging } = pageOf(call, rows);
  const totalIn = (currency: PersonalRow['currency']) =>
    sumOf(rows, (row) => (row.currency === currency ? row.amount : 0));
  const totals = { tzs: totalIn('TZS'), usd: totalIn('USD') };
  return reply(call, { items, paging: { ...paging, truncated: false, totals_scope: 'matching', totals } });
}
