import type { ReactElement } from 'react';

import { OwnerStatusBlock } from '@/finance/report-center/owners/report/OwnerStatusBlock';
import { FleetDailyKmPanel } from '@/fleet/tracking/daily-km/FleetDailyKmPanel';
import { ReportEmailsBox } from '@/fleet/tracking/screen/ReportEmailsBox';
import { TripsScreen } from '@/fleet/trips/screen/TripsScreen';
import { HrScreen } from '@/hr/shell/HrScreen';

import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, readMessages, type, WithToken } from '../../test/openScreen';
import { sentRequests } from '../../test/platform/httpTransport';

beforeAll(() => jest.useFakeTimers());
afterEach(readMessages);

interface Question {
  readonly asks: string;
  readonly yes: string;
  show(records: Records): ReactElement;
  /** What leads to the question; the last one asks it. */
  readonly presses: readonly (string | RegExp)[];
  readonly reason?: readonly [field: RegExp, text: string];
}

it.each<Question>([
  {
    asks: 'Delete Route',
    yes: 'Delete',
    show: () => <TripsScreen />,
    presses: [/^Trip \d+/, /\w\. View details$/, 'Delete Route'],
  },
  {
    asks: 'Delete email',
    yes: 'Delete',
    show({ reportEmails }) {
      reportEmails.set('c1', ['yard@maua.example']);
      const box = { customerId: 'c1', customerLabel: 'Maua', canChange: true };
      return <WithToken draw={(token) => <ReportEmailsBox token={token} {...box} />} />;
    },
    presses: [/^Delete/],
  },
  {
    asks: 'Send fleet km email',
    yes: 'Send',
    show: () => <WithToken draw={(token) => <FleetDailyKmPanel token={token} />} />,
    presses: ['Send email'],
  },
  {
    asks: 'Set truck owner inactive?',
    yes: 'Set inactive',
    show: ({ accounts }) => {
      const owner = accounts.find(({ role_name }) => role_name === 'Truck Owner');
      return <WithToken draw={(token) => <OwnerStatusBlock token={token} ownerId={owner?.id ?? ''} root={{}} />} />;
    },
    presses: ['Set inactive'],
    reason: [/^Status reason/, 'Sold his trucks'],
  },
  {
    asks: 'Approve this request?',
    yes: 'Approve',
    show: () => <HrScreen notice={null} initialQuery="" onOpenModule={() => {}} />,
    presses: ['Advanced', /^My HR/, /^Approve selected pending/],
  },
])('$asks: no changes nothing, yes does', async ({ asks, yes, show, presses, reason }) => {
  const live = createSide('live');
  const { routes } = live.records;
  routes.splice(0, routes.length, ...routes.filter(({ status }) => status === 'open').slice(0, 2));
  await openScreen(show(live.records), 'Admin', live);
  if (reason) await type(...reason);
  for (const name of presses) await press(name);
  const before = sentRequests.length;
  const written = () => sentRequests.slice(before).filter(({ method }) => method !== 'GET');
  await answerDialog(asks, 'Cancel');
  expect(written()).toEqual([]);
  await press(presses.at(-1) ?? '');
  await answerDialog(asks, yes);
  expect(written()).toHaveLength(1);
});
