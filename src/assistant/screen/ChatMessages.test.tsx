import { act, render, screen } from '@testing-library/react-native';

import { ChatMessages } from './ChatMessages';
import { newMessage } from './chatMessage';

beforeEach(() => jest.useFakeTimers());

it('has chips below the newest reply only, none while the next one comes, and none for a second tap', () => {
  const messages = [
    newMessage('assistant', 'Habari', ['Trucks']),
    newMessage('assistant', 'Nirekodi 5,000?', ['ndio']),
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
  screen.getByRole('button', { name: 'ndio', disabled: true });
  act(() => jest.advanceTimersByTime(500));
  screen.getByRole('button', { name: 'ndio', disabled: false });
  expect(screen.queryByText('Trucks')).toBeNull();
  screen.rerender(show(true));
  expect(screen.queryByText('ndio')).toBeNull();
});
