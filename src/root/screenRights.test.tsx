import { render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { createStore } from 'zustand/vanilla';

import { TripsScreen } from '@/fleet/trips/screen/TripsScreen';
import { TruckDocumentsModule } from '@/fleet/truck-documents/TruckDocumentsModule';
import { EmployeePanelContext } from '@/hr/employees/EmployeePanelContext';
import { createProfilePanel } from '@/hr/employees/profile/profilePanel';
import { IdentityReview } from '@/hr/employees/workforce/IdentityReview';
import { createWorkforceDesk } from '@/hr/employees/workforce/workforceDesk';
import { HrScreen } from '@/hr/shell/HrScreen';
import { EMPLOYEE_PANELS } from '@/hr/shell/hrPanels';
import { NOTHING_TOLD } from '@/ui/pages/Notice';

import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { openScreen, press } from '../../test/openScreen';

beforeAll(() => jest.useFakeTimers());

interface Place {
  readonly what: string;
  show(records: Records): ReactElement;
  /** What leads there. */
  readonly presses: readonly RegExp[];
  /** What only the first role finds there. */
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
    await openScreen(show(live.records), role, live);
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
  const workforce = createWorkforceDesk('token', null, tell);
  workforce.store.setState({ heldId: 'e1' });
  const profile = createProfilePanel({ token: 'token', onEmployeeId: tell, onPreview: workforce.hearPreview }, tell);
  const told = createStore(() => NOTHING_TOLD);
  const panel = {
    token: 'token',
    canPay,
    onMessage: tell,
    told,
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
