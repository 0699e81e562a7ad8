import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ensureFieldVisible } from '@/ui/keyboard/reveal';

import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { SearchTextField } from './SearchTextField';

jest.mock('@/ui/keyboard/reveal');

it('stays above the keyboard, which opens after the field has got the focus', () => {
  render(<SearchTextField placeholder="Truck" value="" />);
  fireEvent(screen.getByLabelText('Truck'), 'focus');
  jest.mocked(ensureFieldVisible).mockClear();
  act(() => setKeyboardHeight(300));
  expect(ensureFieldVisible).toHaveBeenCalledTimes(1);
});
