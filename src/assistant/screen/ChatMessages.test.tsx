import { render, screen } from '@testing-library/react-native';

import { ChatMessages } from './ChatMessages';
import { newMessage } from './chatMessage';

it('has chips below the newest reply only, and none while the next one comes', () => {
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
  screen.getByText('Trucks');
  expect(screen.queryByText('Ndio')).toBeNull();
  screen.rerender(show(true));
  expect(screen.queryByText('Trucks')).toBeNull();
});
