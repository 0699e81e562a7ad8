import { act, fireEvent, render, screen } from '@testing-library/react';

import { KeyboardTextInput } from './KeyboardTextInput';

it('Enter leads to the next field before another key can come', async () => {
  jest.useFakeTimers();
  const rect = { ...document.body.getBoundingClientRect(), width: 300, height: 44 };
  jest.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(rect);
  render(
    <>
      <KeyboardTextInput aria-label="Amount" value="" />
      <KeyboardTextInput aria-label="Note" value="" />
    </>,
  );
  const amount = screen.getByLabelText('Amount');
  act(() => amount.focus());
  // The focus has to move at once, without a timer.
  await act(async () => void fireEvent.keyDown(amount, { key: 'Enter' }));
  expect(document.activeElement).toBe(screen.getByLabelText('Note'));
});
