import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { currentDialog } from '@/platform/dialogs';

import { confirmDiscard } from './confirmAction';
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
