import { render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { createStore } from 'zustand/vanilla';

import { PaymentPlansScreen } from '@/finance/payments/workspace/PaymentPlansScreen';
import { OwnerStatusBlock } from '@/finance/report-center/owners/report/OwnerStatusBlock';
import { StaffExpensePanel } from '@/finance/staff-expenses/StaffExpensePanel';
import { FleetMaintenanceScreen } from '@/fleet/maintenance/FleetMaintenanceScreen';
import { FleetDailyKmPanel } from '@/fleet/tracking/daily-km/FleetDailyKmPanel';
import { TrackingScreen } from '@/fleet/tracking/screen/TrackingScreen';
import { TripsScreen } from '@/fleet/trips/screen/TripsScreen';
import { TruckDocumentsModule } from '@/fleet/truck-documents/TruckDocumentsModule';
import { EmployeePanelContext } from '@/hr/employees/EmployeePanelContext';
import { createProfilePanel } from '@/hr/employees/profile/profilePanel';
import { IdentityReview } from '@/hr/employees/workforce/IdentityReview';
import { createWorkforceViewModel } from '@/hr/employees/workforce/workforceViewModel';
import { HrScreen } from '@/hr/shell/HrScreen';
import { EMPLOYEE_PANELS } from '@/hr/shell/hrPanels';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { NOTHING_TOLD } from '@/ui/pages/Notice';

import { accountWithRole } from '../../review-service/records/accounts';
import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { openScreen, press, WithToken } from '../../test/openScreen';
import { appScreens } from './appScreens';
import { RecordListScreen } from './RecordListScreen';

beforeAll(() => jest.useFakeTimers());

interface Place {
  readonly what: string;
  show(records: Records, role: string): ReactElement;
  /** Buttons that lead to the place. */
  readonly presses: readonly RegExp[];
  /** Buttons that only the first of the two roles has. */
  readonly buttons: readonly string[];
  readonly roles: readonly [may: string, mayNot: string];
}

it.each<Place>([
  {
    what: 'an expense of a trip',
    show: () => <TripsScreen />,
    presses: [/^Trip \d+/, /\w\. View details$/],
    buttons: ['Edit', 'Delete'],
    roles: ['Accountant', 'Clerk'],
  },
  {
    what: 'a trip under way',
    show: () => <TripsScreen />,
    presses: [/^Trip \d+/],
    buttons: ['Change Driver'],
    roles: ['Admin', 'Accountant'],
  },
  {
    what: 'where a supplier is paid',
    show: () => <RecordListScreen title="Suppliers" endpoint="/suppliers" />,
    presses: [/Details$/, /^Payment details/],
    buttons: ['Add payment details'],
    roles: ['Management', 'Clerk'],
  },
  {
    what: 'the payments that staff have requested',
    show: (_records, role) => <WithToken draw={(token) => <StaffExpensePanel token={token} currentRole={role} />} />,
    presses: [],
    buttons: ['Approve payment', 'Reject payment'],
    roles: ['Payment Approval', 'Expense Approval'],
  },
  {
    what: 'the kilometres of a day',
    show: () => <WithToken draw={(token) => <FleetDailyKmPanel token={token} />} />,
    presses: [],
    buttons: ['Send email'],
    roles: ['Admin', 'Accountant'],
  },
  {
    what: 'the status of a truck owner',
    show: ({ accounts }) => {
      const owner = accountWithRole(accounts, 'Truck Owner');
      return <WithToken draw={(token) => <OwnerStatusBlock token={token} ownerId={owner.id} root={{}} />} />;
    },
    presses: [],
    buttons: ['Set inactive'],
    roles: ['Accountant', 'Management'],
  },
  {
    what: 'the service of a truck',
    show: () => <FleetMaintenanceScreen />,
    presses: [],
    buttons: ['Tyres'],
    roles: ['Clerk', 'Management'],
  },
  {
    what: 'the tracking of all trucks',
    show: () => (
      <AppScreensContext value={appScreens}>
        <TrackingScreen />
      </AppScreensContext>
    ),
    presses: [/^Open \(live\)/],
    buttons: ['Post All Live GPS Locations'],
    roles: ['Clerk', 'Viewer'],
  },
  {
    what: 'how a supplier is paid',
    show: ({ suppliers }) => <PaymentPlansScreen initialQuery="" initialSupplierId={suppliers[0]?.id} />,
    presses: [],
    buttons: ['Manual Selection'],
    roles: ['Clerk', 'Viewer'],
  },
  {
    what: 'the papers of a truck',
    show: () => <TruckDocumentsModule />,
    presses: [],
    buttons: ['Delete'],
    roles: ['Admin', 'Accountant'],
  },
  {
    what: 'the mileage of a driver',
    show({ hr }) {
      const recordId = hr.mileage.find(({ status }) => status === 'approved')?.id ?? '';
      const notice = { screen: 'mileage', recordId, eventType: '', employeeId: null };
      return <HrScreen notice={notice} initialQuery="" onOpenModule={() => {}} />;
    },
    presses: [/^Preview /],
    buttons: ['Pay'],
    roles: ['Accountant', 'HR Manager'],
  },
])('$what: $roles.0 finds $buttons, $roles.1 does not', async ({ show, presses, buttons, roles }) => {
  const found = async (role: string) => {
    const live = createSide('live');
    const { routes, truckDocuments } = live.records;
    routes.splice(0, routes.length, ...routes.filter(({ status }) => status === 'open').slice(0, 2));
    truckDocuments.splice(3);
    await openScreen(show(live.records, role), role, live);
    for (const name of presses) await press(name);
    const offered = buttons.filter((name) => screen.queryAllByRole('button', { name }).length > 0);
    screen.unmount();
    return offered;
  };
  expect(await found(roles[0])).toEqual(buttons);
  expect(await found(roles[1])).toEqual([]);
});

it.each([true, false])('the identity of somebody whose pay is held back is confirmed by who may pay: %s', (canPay) => {
  const tell = () => {};
  const workforce = createWorkforceViewModel('token', null, tell);
  workforce.store.setState({ heldId: 'e1' });
  const profile = createProfilePanel({ token: 'token', onEmployeeId: tell, onPreview: workforce.hearPreview }, tell);
  const told = createStore(() => NOTHING_TOLD);
  const panel = {
    token: 'token',
    canPay,
    onMessage: tell,
    messageStore: told,
    onEmployeeId: tell,
    panels: EMPLOYEE_PANELS,
    workforce,
    profile,
  };
  render(
    <EmployeePanelContext value={panel}>
      <IdentityReview />
    </EmployeePanelContext>,
  );
  expect(screen.queryAllByRole('button', { name: 'Confirm identity' })).toHaveLength(canPay ? 1 : 0);
});
