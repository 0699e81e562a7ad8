import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Pressable, Text } from 'react-native';

import type { RecordKind } from '@/resource-list/contract/recordKind';
import { armRowAction } from '@/resource-list/engine/cardTaps';
import { OpenListContext, useOpenList } from '@/resource-list/engine/useOpenList';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { RowCard } from './RowCard';
import { GenericRowDetails } from './RowDetails';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const payment = { id: 12, description: 'Fuel', date: '2026-03-05', status: 'paid', amount: 1500 };

function CallDriver() {
  const list = useOpenList();
  return (
    <Pressable onPressIn={() => armRowAction(list)}>
      <Text>Call</Text>
    </Pressable>
  );
}

function showCard(row: object, options: Parameters<typeof openTestList>[0]) {
  const list = openTestList(options);
  const card = (shown: object) => (
    <OpenListContext value={list}>
      <RowCard row={{ ...shown }} />
    </OpenListContext>
  );
  const { rerender } = render(card(row));
  return { showNext: (next: object) => rerender(card(next)) };
}

it('opens and closes by a tap, and not by the touch that one of its controls has taken', () => {
  const withControl: RecordKind = { card: { strip: CallDriver } };
  showCard(payment, { endpoint: '/transactions', kinds: [withControl] });
  const tap = () => fireEvent.press(screen.getByText('Fuel'));

  tap();
  for (const fact of ['Ref: 12', 'Date: 2026-03-05', 'Status: paid', 'Amount: TZS 1,500']) screen.getByText(fact);
  fireEvent(screen.getByText('Call'), 'pressIn');
  tap();
  screen.getByText('Ref: 12');
  tap();
  expect(screen.queryByText('Ref: 12')).toBeNull();

  fireEvent(screen.getByText('Call'), 'pressIn');
  act(() => jest.advanceTimersByTime(500));
  tap();
  screen.getByText('Ref: 12');
});

it('leads to the record where there is a screen for it; the button still opens the details', () => {
  const openTruck = jest.fn();
  const truck = { id: 5, registration_number: 'T 103 DNG' };
  const withScreen: RecordKind = { card: { tap: () => openTruck, details: GenericRowDetails } };
  showCard(truck, { endpoint: '/trucks', kinds: [withScreen] });
  fireEvent.press(screen.getByText('T 103 DNG'));
  expect(openTruck).toHaveBeenCalledWith(truck);
  expect(screen.queryByText('Ref: 5')).toBeNull();
  fireEvent.press(screen.getByRole('button', { name: 'Details' }));
  screen.getByText('Ref: 5');
});

it('unfolds the further actions of one row, not of the next that the list draws with the same card', () => {
  const remove = () => {};
  const withMore: RecordKind = {
    card: { header: () => ({ moreActions: [{ name: 'delete', run: remove, label: 'Delete' }] }) },
  };
  const { showNext } = showCard({ id: 1 }, { endpoint: '/balance-transfer', kinds: [withMore] });
  fireEvent.press(screen.getByText('More'));
  screen.getByText('Delete');
  showNext({ id: 2 });
  expect(screen.queryByText('Delete')).toBeNull();
});

it('has no details where the list has none', () => {
  showCard({ id: 3, trip_number: 'TR-3' }, { endpoint: '/trips' });
  fireEvent.press(screen.getByText(/TR-3/));
  expect(screen.queryByText('Ref: 3')).toBeNull();
  expect(screen.queryByRole('button')).toBeNull();
});
