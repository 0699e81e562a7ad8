import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { mergeTruckOwnerDetailWithFinancialSupplement } from './financialSupplement';
import { resolveOwnerPositions } from './ownerPositions';
import { fetchOwnerReport } from './ownerReportRequests';

beforeEach(() => setBuildConfig({ settings: {} }));

it('takes each figure from the richer of report and personal summary, and none that it lacks', () => {
  const detail = { income: 100, direct_expenses: 30, personal_expenses: 20, current_owner_position: null };
  const summary = { income: 0, availableBalance: null, assetValuation: { totalTrucks: 3 } };
  const merged = mergeTruckOwnerDetailWithFinancialSupplement(detail, summary, null);
  expect(merged).toMatchObject({ income: 0, direct_expenses: 30, personal_expenses: 20, total_trucks: 3 });
  expect(resolveOwnerPositions(merged)).toEqual({ positionWhenPaid: null, currentPosition: null });
  const poor = mergeTruckOwnerDetailWithFinancialSupplement({ ...detail, total_trucks: 3 }, summary, null);
  expect(poor.income).toBe(100);
});

it.each([
  [404, {}, false],
  [403, {}, true],
  [403, { owner_unpaid_invoices: [] }, false],
])(
  'after a %i for the unpaid invoices, and with %j in the report, says that they are unknown: %p',
  async (status, own, lacks) => {
    answerRequests(({ url }) =>
      url.includes('/unpaid/') ? { status } : { data: { success: true, data: { income: 5, ...own } } },
    );
    expect(await fetchOwnerReport('7', 'token', { from: '', to: '' })).toMatchObject({ lacksInvoices: lacks });
  },
);

it('asks for each part of the report in the days that were chosen', async () => {
  answerRequests(() => ({ data: { success: true, data: { income: 5 } } }));
  await fetchOwnerReport('7', 'token', { from: '2026-03-01', to: '2026-03-31' });
  const asked = sentRequests.map(({ url }) => url.split('?'));
  expect(asked.map(([, days]) => days)).toEqual(Array(3).fill('from=2026-03-01&to=2026-03-31'));
  expect(asked.some(([address]) => address?.includes('/invoices/owners/unpaid/'))).toBe(true);
});
