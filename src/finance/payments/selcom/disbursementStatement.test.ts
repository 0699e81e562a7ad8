import {
  buildStatementQueryString,
  createInitialStatementQuery,
  formatStatementTotals,
  readSelcomStatement,
} from './disbursementStatement';

it.each([
  [{ status: ' paid ', recipient: '  ', reference: 'A B&C' }, 'status=paid&reference=A+B%26C'],
  [{ from: '2026-1 ' }, 'from=2026-1+'],
  [{ type: 'opening reclass ' }, 'type=opening_reclass'],
  [{}, ''],
])('asks for %j', (typed, query) => {
  const none = { from: '', to: '', status: '', recipient: '', reference: '', type: '' };
  expect(buildStatementQueryString({ ...none, ...typed })).toBe(query);
});

it('knows no totals before the statement was read, and none that can not be read', () => {
  expect(formatStatementTotals(undefined)).toBe(
    'Opening — · deposits/credits — · payouts/debits — · closing — · books —',
  );
  const statement = readSelcomStatement({ opening_balance: '1,250.4', receipts: 'soon', rows: {} });
  expect(formatStatementTotals(statement)).toMatch(/^Opening TZS 1,250 · deposits\/credits — · payouts\/debits TZS 0/);
  expect(statement.rows).toEqual([]);
  expect(createInitialStatementQuery().from < createInitialStatementQuery().to).toBe(true);
});
