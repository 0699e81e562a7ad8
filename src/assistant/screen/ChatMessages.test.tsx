import { act, render, screen } from '@testing-library/react-native';

import { ChatMessages } from './ChatMessages';
import { newMessage } from './chatMessage';

beforeEach(() => jest.useFakeTimers());

it('has chips below the newest reply only, none while the next one comes, and none for a second tap', () => {
  const messages = [
    newMessage('assistant', 'Nirekodi 5,000?', ['Ndio']),
    newMessage('assistant', 'Habari', ['Trucks']),
  ];
  const show = (isBusy: boolean) => (
    <ChatMessages
      {...{
        messages,
        isBusy,
        search: '',
        progress: '',
        initials: 'A',
        role: 'CEO',
        voice: null,
        proposals: null,
        head: null,
      }}
      onSend={() => {}}
    />
  );
  render(show(false));
  screen.getByRole('button', { name: 'Trucks', disabled: true });
  act(() => jest.advanceTimersByTime(500));
  screen.getByRole('button', { name: 'Trucks', disabled: false });
  expect(screen.queryByText('Ndio')).toBeNull();
  screen.rerender(show(true));
  expect(screen.queryByText('Trucks')).toBeNull();
});
