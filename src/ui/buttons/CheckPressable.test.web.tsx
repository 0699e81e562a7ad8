import { fireEvent, render, screen } from '@testing-library/react';

import { CheckPressable } from './CheckPressable';

it('is ticked once by a click, the space key and Enter', () => {
  const onPress = jest.fn();
  render(<CheckPressable checked={false} aria-label="Order 7" onPress={onPress} />);
  const box = screen.getByRole('checkbox', { name: 'Order 7' });
  fireEvent.click(box);
  for (const key of [' ', 'Enter']) {
    fireEvent.keyDown(box, { key });
    fireEvent.keyUp(box, { key });
  }
  expect(onPress).toHaveBeenCalledTimes(3);
});
