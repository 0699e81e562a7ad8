import { act, renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AuthContext } from '@/core/session/useAuth';
import { currentDialog } from '@/platform/dialogs';

import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { EMPTY_DASHBOARD_DATA } from '../load/dashboardData';
import { useOpenRoutesSheet } from './useOpenRoutesSheet';

const data = {
  ...EMPTY_DASHBOARD_DATA,
  tripRouteRows: [
    { id: 'r/1', status: 'open', route_type: 'going', current_position_name: 'Iringa' },
    { id: 'r2', status: 'open', route_type: 'going' },
  ],
};
const Session = ({ children }: PropsWithChildren) => <AuthContext value={signedIn('Admin')}>{children}</AuthContext>;

function openPosition(answer: Answer) {
  answerRequests(() => answer);
  const reload = jest.fn(async () => {});
  const { result } = renderHook(() => useOpenRoutesSheet(data, reload), { wrapper: Session });
  act(() => result.current.open('going'));
  const [row] = result.current.rows;
  act(() => row && result.current.startPosition(row));
  return { result, reload };
}

/** Closes the open dialog and returns its title. */
function readDialog(): string | undefined {
  const dialog = currentDialog();
  const [choice] = dialog?.choices ?? [];
  if (choice) act(() => dialog?.answer(choice));
  return dialog?.title;
}

it.each<[string, Answer, string, string | undefined, number]>([
  ['is taken', { data: { success: true } }, 'Posted', undefined, 1],
  ['is refused', { status: 422 }, 'Imeshindwa', 'Tunduma', 0],
  ['gets no answer', new TransportFailure('ERR_NETWORK', 'Network Error'), 'Not confirmed', 'Tunduma', 1],
])('a position that %s', async (_case, answer, title, typed, reloads) => {
  const { result, reload } = openPosition(answer);
  act(() => result.current.changePosition({ place: 'Tunduma', date: '2026-03-04' }));
  await act(async () => {
    // The second press must not send anything.
    await Promise.all([result.current.postPosition(), result.current.postPosition()]);
  });
  const sent = sentRequests.map(({ url, body }) => [url.endsWith('/positions/r%2F1'), Object(body).position_date]);
  expect(sent).toEqual([[true, '2026-03-04']]);
  expect(readDialog()).toBe(title);
  expect(result.current.draft?.place).toBe(typed);
  expect(reload).toHaveBeenCalledTimes(reloads);
});

it('keeps the position of another route that is begun while the first is sent', async () => {
  const { result } = openPosition({ data: { success: true } });
  const [, other] = result.current.rows;
  await act(async () => {
    const posted = result.current.postPosition();
    if (other) result.current.startPosition(other);
    await posted;
  });
  expect([readDialog(), result.current.draft?.routeId]).toEqual(['Posted', 'r2']);
});

it('asks for a place before anything is sent', async () => {
  const { result } = openPosition({});
  act(() => result.current.changePosition({ place: ' ' }));
  act(() => void result.current.postPosition());
  expect([readDialog(), sentRequests]).toEqual(['Validation', []]);
});
