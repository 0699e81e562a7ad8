import { act, render, screen } from '@testing-library/react-native';

import { ChatMessages } from './ChatMessages';
import { createChatMessage } from './chatMessage';

beforeEach(() => jest.useFakeTimers());

it('has chips below the newest reply only, none while the next one comes, and none for a second tap', () => {
  const messages = [
    createChatMessage('assistant', 'Habari', ['Trucks']),
    createChatMessage('assistant', 'Nirekodi 5,000?', ['ndio']),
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
