import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { AssignedSuppliersPanel } from './AssignedSuppliersPanel';

const SUPPLIERS = [
  { id: 1, name: 'Pwani Fuel' },
  { id: 2, name: 'Bara Tyres' },
];
const waiting = new Map<string, (answer: Answer) => void>();

beforeEach(() => {
  jest.useFakeTimers();
  waiting.clear();
  answerRequests(({ method, url }) => {
    const path = url.replace(/^.*\/api/, '');
    if (path === '/suppliers') return { data: SUPPLIERS };
    return new Promise((resolve) => waiting.set(`${method} ${path}`, resolve));
  });
});

/** Long enough for all queued requests to be sent. */
const settle = () => act(() => jest.advanceTimersByTimeAsync(1000));
const writes = () => sentRequests.filter(({ method }) => method !== 'GET').map(({ body }) => body);

function answer(call: string, data: unknown, status = 200) {
  waiting.get(call)?.({ status, data });
  return settle();
}

it('saves for a user only what was loaded for that very user', async () => {
  const { rerender } = render(<AssignedSuppliersPanel token="token" userId="a" />);
  await settle();
  expect(screen.getByLabelText('Save assigned suppliers')).toBeDisabled();

  rerender(<AssignedSuppliersPanel token="token" userId="b" />);
  await settle();
  await answer('GET /users/a/assigned-suppliers', [{ id: 1 }]);
  expect(screen.getByLabelText('Save assigned suppliers')).toBeDisabled();
  expect(screen.queryByText('Selected: Pwani Fuel')).toBeNull();

  await answer('GET /users/b/assigned-suppliers', { message: 'Not now.' }, 403);
  screen.getByText('Not now.');
  expect(screen.queryByLabelText('Save assigned suppliers')).toBeNull();
  fireEvent.press(screen.getByText('Try again'));
  await settle();
  await answer('GET /users/b/assigned-suppliers', SUPPLIERS);
  screen.getByText('Selected: Bara Tyres');
  fireEvent.press(screen.getByText('Assigned only'));

  fireEvent.press(screen.getByLabelText('Save assigned suppliers'));
  await settle();
  expect(screen.getByLabelText('Saving')).toBeDisabled();
  // A colleague has taken away the other supplier in the meantime.
  await answer('GET /users/b/assigned-suppliers', [{ id: 1 }]);
  expect(writes()).toEqual([{ supplier_ids: ['1'] }]);
  await answer('PUT /users/b/assigned-suppliers', {});
  expect(writes()).toEqual([{ supplier_ids: ['1'] }, { supplier_list_scope: 'assigned' }]);
  await answer('PUT /users/b/supplier-list-scope', {});
  screen.getByText('Saved 1 assigned supplier: Pwani Fuel. List: assigned only.');
});
