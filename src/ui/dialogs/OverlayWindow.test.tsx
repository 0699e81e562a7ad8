import { act, render, screen } from '@testing-library/react-native';
import { Modal } from 'react-native';

import { OverlayWindow } from './OverlayWindow';

it('opens with an animation, but closes without one on an iPhone, so that another window can open at once', () => {
  render(<OverlayWindow animationType="slide" />);
  const modal = () => screen.UNSAFE_getByType(Modal).props;
  expect(modal().animationType).toBe('slide');
  act(() => modal().onShow());
  expect(modal().animationType).toBe('none');
});
