import { act, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';

import { markTextLanguages } from './markTextLanguages';

it('marks a text of another language for as long as it is one', async () => {
  document.documentElement.lang = 'en';
  const stop = markTextLanguages((text) => (text.startsWith('Hakuna') ? 'sw' : 'en'));
  const { rerender } = render(<Text testID="note">Hakuna safari kwa sasa</Text>);
  await waitFor(() => expect(screen.getByTestId('note').getAttribute('lang')).toBe('sw'));
  await act(async () => rerender(<Text testID="note">There are no trips</Text>));
  await waitFor(() => expect(screen.getByTestId('note').hasAttribute('lang')).toBe(false));
  stop();
});
