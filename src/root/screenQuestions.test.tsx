import type { ReactElement } from 'react';

import { OwnerStatusBlock } from '@/finance/report-center/owners/report/OwnerStatusBlock';
import { FleetDailyKmPanel } from '@/fleet/tracking/daily-km/FleetDailyKmPanel';
import { ReportEmailsBox } from '@/fleet/tracking/screen/ReportEmailsBox';
import { TripsScreen } from '@/fleet/trips/screen/TripsScreen';
import { HrScreen } from '@/hr/shell/HrScreen';
import { AdminStaffActivityScreen } from '@/profile/staff-activity/AdminStaffActivityScreen';

import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, readMessages, type, WithToken } from '../../test/openScreen';
import { sentRequests } from '../../test/platform/httpTransport';
import { RecordListScreen } from './RecordListScreen';

beforeAll(() => jest.useFakeTimers());
afterEach(readMessages);

interface Question {
  readonly asks: string;
  readonly yes: string;
  show(records: Records): ReactElement;
  /**
   * Buttons to press, and texts to type. The last press opens the question. After a "no", the test repeats the steps
   * from the last typed text on.
   */
  readonly steps: readonly (string | RegExp | readonly [field: string | RegExp, text: string])[];
}

it.each<Question>([
  {
    asks: 'Delete Route',
    yes: 'Delete',
    show: () => <TripsScreen />,
    steps: [/^Trip \d+/, /\w\. View details$/, 'Delete Route'],
  },
  {
    asks: 'Delete email',
    yes: 'Delete',
    show({ reportEmails }) {
      reportEmails.set('c1', ['yard@maua.example']);
      const box = { customerId: 'c1', customerLabel: 'Maua', canChange: true };
      return <WithToken draw={(token) => <ReportEmailsBox token={token} {...box} />} />;
    },
    steps: [/^Delete/],
  },
  {
    asks: 'Send fleet km email',
    yes: 'Send',
    show: () => <WithToken draw={(token) => <FleetDailyKmPanel token={token} />} />,
    steps: ['Send email'],
  },
  {
    asks: 'Set truck owner inactive?',
    yes: 'Set inactive',
    show: ({ accounts }) => {
      const owner = accounts.find(({ role_name }) => role_name === 'Truck Owner');
      return <WithToken draw={(token) => <OwnerStatusBlock token={token} ownerId={owner?.id ?? ''} root={{}} />} />;
    },
    steps: [[/^Status reason/, 'Sold his trucks'], 'Set inactive'],
  },
  {
    asks: 'Approve this request?',
    yes: 'Approve',
    show: () => <HrScreen notice={null} initialQuery="" onOpenModule={() => {}} />,
    steps: ['Advanced', /^My HR/, /^Approve selected pending/],
  },
  {
    asks: 'Deactivate user',
    yes: 'Deactivate',
    show: () => <AdminStaffActivityScreen />,
    steps: [/^Halima/, 'Deactivate'],
  },
  {
    asks: 'Close trip first?',
    yes: 'Close & select',
    show: () => <TripsScreen />,
    steps: ['Create Trip', [/^Truck/, 'On trip'], /On trip.*→/],
  },
  {
    asks: 'Delete payment',
    yes: 'Delete',
    show: () => <RecordListScreen title="Registration names" endpoint="/registration-names" />,
    steps: [/Details$/, 'Load invoices', 'Delete payment 1'],
  },
])('$asks: no changes nothing, yes does', async ({ asks, yes, show, steps }) => {
  const live = createSide('live');
  const { routes } = live.records;
  routes.splice(0, routes.length, ...routes.filter(({ status }) => status === 'open').slice(0, 2));
  await openScreen(show(live.records), 'Admin', live);
  const take = async (next: Question['steps']) => {
    for (const step of next) await (typeof step === 'string' || step instanceof RegExp ? press(step) : type(...step));
  };
  await take(steps);
  const before = sentRequests.length;
  const written = () => sentRequests.slice(before).filter(({ method }) => method !== 'GET');
  await answerDialog(asks, 'Cancel');
  expect(written()).toEqual([]);
  await take(steps.slice(steps.findLastIndex(Array.isArray)));
  await answerDialog(asks, yes);
  expect(written()).toHaveLength(1);
});
