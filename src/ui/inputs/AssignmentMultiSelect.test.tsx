import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { AssignmentMultiSelect } from './AssignmentMultiSelect';

const PLACES = [
  { id: 1, label: 'Dodoma' },
  { id: 2, label: 'Mbeya' },
  { id: ' ', label: 'Dodoma with a blank id' },
];
const EMPTY = 'No location selected. Typed search does not count.';

let chosen: readonly string[] = [];

function Field({ options = PLACES }: { readonly options?: typeof PLACES }) {
  const [ids, setIds] = useState(chosen);
  chosen = ids;
  return (
    <AssignmentMultiSelect label="Origins" placeholder="Search" options={options} selectedIds={ids} onChange={setIds} />
  );
}

beforeAll(() => jest.useFakeTimers());

function type(text: string) {
  fireEvent(screen.getByLabelText('Origins. Search'), 'focus');
  fireEvent.changeText(screen.getByLabelText('Origins. Search'), text);
}

async function pick(name: string) {
  fireEvent.press(screen.getByLabelText(name));
  await act(() => jest.advanceTimersByTimeAsync(0));
}

it('counts what was picked, never what was typed, and offers nothing twice', async () => {
  chosen = ['2'];
  render(<Field />);
  type('mbeya');
  screen.getByText('No matching record, or it is already selected.');
  screen.getByText(/Searching “mbeya”. This is not selected yet/);
  expect(chosen).toEqual(['2']);

  type('dodoma');
  await pick('Dodoma with a blank id');
  expect(chosen).toEqual(['2']);
  type('dodoma');
  await pick('Dodoma');
  expect(chosen).toEqual(['2', '1']);
  expect(screen.getByLabelText('Origins. Search').props.value).toBe('');

  fireEvent.press(screen.getByLabelText('Remove Mbeya'));
  fireEvent.press(screen.getByLabelText('Remove Dodoma'));
  screen.getByText(EMPTY);
});

it('shows and removes what the options do not hold (yet)', () => {
  chosen = ['17'];
  render(<Field options={[]} />);
  type('x');
  screen.getByText('No records loaded.');
  fireEvent.press(screen.getByLabelText('Remove 17'));
  expect(chosen).toEqual([]);
});
