import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Alert, Modal } from 'react-native';

import { showAlert, showChoiceDialog } from '@/platform/dialogs';

import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import { DialogHost } from './DialogHost';

beforeEach(() => jest.useFakeTimers());
afterEach(() => setDeviceInfo({}));

const press = (label: string) => fireEvent.press(screen.getByLabelText(label));
const goBack = () => act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
const wait = () => act(() => jest.advanceTimersByTime(500));

const QUESTION = [
  { label: 'Keep it', value: 'kept', tone: 'cancel' },
  { label: 'Send it', value: 'sent' },
  { label: 'Delete it', value: 'deleted', tone: 'destructive' },
  { label: 'Close', value: 'closed', tone: 'cancel' },
] as const;

test('questions wait for each other, and each gets its own answer', async () => {
  render(<DialogHost />);
  let first: Promise<string> | undefined;
  let second: Promise<void> | undefined;
  act(() => {
    first = showChoiceDialog('Draft', 'What shall happen?', QUESTION);
    second = showAlert('Saved');
  });
  expect(screen.queryByText('Saved')).toBeNull();
  wait();
  press('Delete it');
  await expect(first).resolves.toBe('deleted');

  // This press was meant for the question before.
  goBack();
  expect(screen.getByText('Saved')).toBeTruthy();
  wait();
  press('OK');
  await expect(second).resolves.toBeUndefined();
  expect(screen.toJSON()).toBeNull();
});

test('the back action gives the cancel choice; without one the question stays', async () => {
  render(<DialogHost />);
  let answer: Promise<string> | undefined;
  act(() => {
    answer = showChoiceDialog('Draft', undefined, QUESTION);
  });
  wait();
  goBack();
  await expect(answer).resolves.toBe('kept');

  act(() => {
    answer = showChoiceDialog('Truck', undefined, [{ label: 'T 101', value: '101' }]);
  });
  wait();
  goBack();
  press('T 101');
  await expect(answer).resolves.toBe('101');
});

test('on iOS the system shows the question, once and with a single cancel button', async () => {
  setDeviceInfo({ os: 'ios' });
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  render(<DialogHost />).unmount();
  const answer = showChoiceDialog('Draft', 'What shall happen?', QUESTION);
  render(<DialogHost />).unmount();
  render(<DialogHost />);

  expect(alert).toHaveBeenCalledTimes(1);
  const buttons = alert.mock.calls[0]?.[2];
  expect(buttons?.map((button) => button.style)).toEqual(['cancel', 'default', 'destructive', 'default']);
  act(() => buttons?.[1]?.onPress?.());
  await expect(answer).resolves.toBe('sent');
});
