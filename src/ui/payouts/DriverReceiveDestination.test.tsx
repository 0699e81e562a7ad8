import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import {
  type ReceiveDestinationChoice,
  receiveDestinationBody,
  UNFINISHED_DESTINATION,
} from '@/records/payouts/receiveDestination';

import { answerRequests } from '../../../test/platform/httpTransport';
import { DriverReceiveDestination } from './DriverReceiveDestination';

const SAVED = [
  { id: 'old', institution_code: 'NMB', nickname: 'Old', is_favourite: false, is_default: true },
  { id: 'phone', institution_code: 'MPESA', nickname: 'Phone' },
  { id: 'bank', institution_code: 'NMB', nickname: 'Bank' },
];

const ENTERED: ReceiveDestinationChoice = {
  destination: {
    nickname: 'Mine',
    institution_code: 'MPESA',
    account_or_msisdn: '255712345678',
    save_as_favourite: true,
  },
};

let chosen: ReceiveDestinationChoice;
let choose: (choice: ReceiveDestinationChoice) => void;

function Form() {
  const [choice, setChoice] = useState<ReceiveDestinationChoice>(null);
  chosen = choice;
  choose = setChoice;
  return <DriverReceiveDestination token="token" value={choice} onChange={setChoice} />;
}

/** Returns a function that lets the saved accounts arrive. */
function openForm() {
  let answer = () => {};
  const isAsked = new Promise<void>((resolve) => {
    answer = resolve;
  });
  answerRequests(async () => {
    await isAsked;
    return { data: { success: true, data: { items: SAVED } } };
  });
  render(<Form />);
  return () => act(async () => answer());
}

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

it('proposes an account that is in use, and takes another one from the list', async () => {
  const answer = openForm();
  await answer();
  await screen.findByText('Phone · Vodacom M-pesa');
  expect(receiveDestinationBody(chosen)).toEqual({ saved_destination_id: 'phone' });
  press('Change / Badilisha');
  expect(screen.queryByRole('button', { name: /Old/ })).toBeNull();
  press('Bank · NMB Bank');
  expect(receiveDestinationBody(chosen)).toEqual({ saved_destination_id: 'bank' });
});

it('sends no money to an account that was deactivated after it was chosen', async () => {
  const answer = openForm();
  await answer();
  await screen.findByText('Phone · Vodacom M-pesa');
  act(() => choose({ saved_destination_id: 'old' }));
  expect(receiveDestinationBody(chosen)).toEqual({});
});

it('leaves a number alone that was entered before the list had come', async () => {
  const answer = openForm();
  act(() => choose(ENTERED));
  await answer();
  expect(chosen).toBe(ENTERED);
  expect(screen.getByText('Mine · Vodacom M-pesa · 255••••••678')).toBeTruthy();
});

it('sends no money to the earlier account while a new one is typed', async () => {
  const answer = openForm();
  await answer();
  await screen.findByText('Phone · Vodacom M-pesa');
  press('Add new destination / Ongeza');
  fireEvent.changeText(screen.getByLabelText(/^Mobile number/), '0788123456');
  expect(chosen).toBe(UNFINISHED_DESTINATION);
  // The form closes without the new account.
  press('Add new destination / Ongeza');
  expect(receiveDestinationBody(chosen)).toEqual({ saved_destination_id: 'phone' });
});
