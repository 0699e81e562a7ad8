import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { Dimensions, Text } from 'react-native';

import { currentDialog } from '@/platform/dialogs';

import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { confirmDiscard } from './confirmAction';
import { SheetFooter } from './SheetFooter';
import { SheetWindow } from './SheetWindow';
import { closeTopLayer } from './useBackToClose';
import { useBeforeClose } from './useBeforeClose';

function Form({ isTyped }: { readonly isTyped: boolean }) {
  useBeforeClose(() => !isTyped || confirmDiscard('payment'));
  return null;
}

it.each([
  ['Close', () => fireEvent.press(screen.getByText('Close'))],
  ['the back button', closeTopLayer],
])('a window with a draft asks before %s closes it', async (_name, close) => {
  const onClose = jest.fn();
  const draw = (isTyped: boolean) => (
    <SheetWindow title="Pay orders" onClose={onClose}>
      <Form isTyped={isTyped} />
    </SheetWindow>
  );
  const closeAnd = async (answer: string) => {
    await act(async () => close());
    const dialog = currentDialog();
    await act(async () => dialog?.choices.filter(({ label }) => label === answer).forEach(dialog.answer));
    return onClose.mock.calls.length;
  };
  const { rerender } = render(draw(true));
  expect(await closeAnd('Keep editing')).toBe(0);
  expect(await closeAnd('Discard')).toBe(1);
  rerender(draw(false));
  expect(await closeAnd('')).toBe(2);
  expect(currentDialog()).toBeNull();
});

it.each([
  ['a small phone', 640, false],
  ['a large phone', 850, true],
])('on %s, an open keyboard leaves room for suggestions', (_phone, height, showsButton) => {
  Dimensions.set({ window: { width: 360, height, scale: 1, fontScale: 1 } });
  render(
    <SheetWindow title="Pay orders" onClose={jest.fn()}>
      <SheetFooter>
        <Text>Pay</Text>
      </SheetFooter>
    </SheetWindow>,
  );
  fireEvent(screen.getByText('Pay'), 'layout', { nativeEvent: { layout: { height: 130 } } });
  const isButtonShown = () => screen.queryByText('Pay') !== null;
  act(() => setKeyboardHeight(270));
  expect(isButtonShown()).toBe(showsButton);
  act(() => setKeyboardHeight(0));
  expect(isButtonShown()).toBe(true);
});
