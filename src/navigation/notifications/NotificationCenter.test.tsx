import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { NotificationCenter } from './NotificationCenter';

const waiting = new Map<string, (answer: Answer) => void>();
const onOpen = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  waiting.clear();
  onOpen.mockClear();
  answerRequests(({ url }) => new Promise((resolve) => waiting.set(url.replace(/^.*\/api/, ''), resolve)));
});

const pass = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));
const lastSent = () => sentRequests.at(-1);

function answer(path: string, data: unknown, status = 200) {
  waiting.get(path)?.({ status, data });
  return pass();
}

async function show(items: readonly object[] = []) {
  render(<NotificationCenter token="token" canConfigure onOpen={onOpen} onAllRead={() => {}} onClose={() => {}} />);
  await pass();
  await answer('/notifications?filter=all', { data: { items } });
}

it('opens the notification that was tapped last, and says when it cannot', async () => {
  await show([
    { id: 'a/1', title: 'Mileage', event_type: 'mileage_paid' },
    { id: 'b', title: 'Leave' },
  ]);
  screen.getByText('Notifications (2)');
  fireEvent.press(screen.getByText('Unread · Leave'));
  fireEvent.press(screen.getByText('Unread · Mileage'));
  await pass();
  await answer('/notifications/a%2F1/open', { screen: 'mileage', record_id: 7, employee_id: 12 });
  await answer('/notifications/b/open', { screen: 'leave', record_id: 8 });
  expect(onOpen.mock.calls).toEqual([['mileage', '7', 'mileage_paid', '12', undefined]]);

  fireEvent.press(screen.getByText('Leave'));
  await pass();
  await answer('/notifications/b/open', { message: 'The request was withdrawn.' }, 404);
  screen.getByText('The request was withdrawn.');
  screen.getByText('Leave');
});

it('does not call a list empty that never came', async () => {
  render(
    <NotificationCenter token="token" canConfigure={false} onOpen={onOpen} onAllRead={() => {}} onClose={() => {}} />,
  );
  await pass();
  await answer('/notifications?filter=all', { message: 'Not now.' }, 403);
  screen.getByText('Not now.');
  expect(screen.queryByText('No notifications.')).toBeNull();
  expect(screen.queryByText('Notification Settings')).toBeNull();
});

it('saves recipients only under the event that they were loaded for', async () => {
  await show();
  const routes = [
    { event_type: 'mileage_requested', user_id: 1, name: 'Grace', role: 'Accountant' },
    { event_type: 'loan_review', user_id: 2, push_enabled: false, in_app_enabled: true },
  ];
  fireEvent.press(screen.getByText('Notification Settings'));
  await pass();
  const answerForMileage = waiting.get('/notifications/routes');
  fireEvent.press(screen.getByText('Loan Review'));
  await pass();
  answerForMileage?.({ data: routes });
  await pass();
  expect(screen.queryByText('Grace — Accountant')).toBeNull();
  expect(screen.getByLabelText('Save recipients')).toBeDisabled();

  // Recipients chosen before the saved ones have loaded are added to them.
  const search = screen.getByLabelText('Recipients. Search an active user');
  fireEvent(search, 'focus');
  fireEvent.changeText(search, 'ha');
  await pass(200);
  fireEvent.changeText(search, 'hal');
  await pass(200);
  await answer('/notifications/user-options?q=hal', [{ id: 3, label: 'Halima', subtitle: 'Clerk' }]);
  await answer('/notifications/user-options?q=ha', [{ id: 4, label: 'Hassan' }]);
  expect(screen.queryByLabelText('Hassan')).toBeNull();
  fireEvent.press(screen.getByLabelText(/^Halima\b/));
  await pass(50);
  await answer('/notifications/routes', routes);
  screen.getByText('User');
  screen.getByText('Halima — Clerk');
  fireEvent.press(screen.getByText('In-app on'));

  fireEvent.press(screen.getByLabelText('Save recipients'));
  await pass();
  // A colleague has added somebody else since.
  await answer('/notifications/routes', [...routes, { event_type: 'loan_review', user_id: 5 }]);
  const flags = { push_enabled: false, in_app_enabled: false };
  expect(lastSent()).toMatchObject({
    method: 'PUT',
    url: expect.stringMatching(/\/notifications\/routes\/loan_review$/),
    body: {
      recipients: [
        { user_id: '2', ...flags },
        { user_id: '5', ...flags },
        { user_id: '3', ...flags },
      ],
    },
  });
  await answer('/notifications/routes/loan_review', { success: true });
  screen.getByText('Notification recipients saved.');
});
