import { act, render, screen } from '@testing-library/react';
import { type PropsWithChildren, useState } from 'react';
import { View } from 'react-native';

import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { confirmAction } from './confirmAction';
import { DialogHost } from './DialogHost';
import { OpenPanel } from './OpenPanel';
import { OverlayWindow } from './OverlayWindow';

const Panel = ({ children }: PropsWithChildren) => <OpenPanel onClose={() => {}}>{children}</OpenPanel>;

interface PageProps {
  readonly part: typeof OverlayWindow | typeof Panel;
  readonly hidesOpener: boolean;
}

function Page({ part: Part, hidesOpener }: PageProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <View>
      <View role="group" aria-label="Card">
        {(!isOpen || !hidesOpener) && <ActionButton label="Open" onPress={() => setOpen(true)} />}
      </View>
      {isOpen && (
        <Part>
          <ActionButton label="Close" onPress={() => setOpen(false)} />
        </Part>
      )}
    </View>
  );
}

beforeEach(() => jest.useFakeTimers());

const wait = () => act(() => jest.advanceTimersByTimeAsync(500));

async function press(name: string): Promise<void> {
  await act(async () => {
    const button = screen.getByRole('button', { name });
    button.focus();
    button.click();
  });
  await wait();
}

it.each([
  ['window', 'its opener', OverlayWindow, false, 'Open'],
  ['window', 'what was around its opener', OverlayWindow, true, 'Card'],
  ['panel', 'its opener', Panel, false, 'Open'],
])('a closed %s gives the focus back to %s', async (_what, _whom, part, hidesOpener, name) => {
  render(<Page part={part} hidesOpener={hidesOpener} />);
  await press('Open');
  await press('Close');
  expect(document.activeElement?.getAttribute('aria-label')).toBe(name);
});

it('a window that comes by itself gives the focus back to the field that a button had left it in', async () => {
  const { rerender } = render(<input aria-label="Search" />);
  const clear = document.body.appendChild(document.createElement('button'));
  screen.getByLabelText('Search').focus();
  clear.click();
  clear.remove();
  const withWindow = (isOpen: boolean) => (
    <>
      <input aria-label="Search" />
      {isOpen && (
        <OverlayWindow>
          <ActionButton label="OK" onPress={() => {}} />
        </OverlayWindow>
      )}
    </>
  );
  await act(async () => rerender(withWindow(true)));
  await act(async () => rerender(withWindow(false)));
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Search');
});

it('a dialog lies above a window that opens after it', async () => {
  render(
    <>
      <Page part={OverlayWindow} hidesOpener={false} />
      <DialogHost />
    </>,
  );
  const opener = screen.getByRole('button', { name: 'Open' });
  await act(async () => void showAlert('Overdue'));
  await act(async () => opener.click());
  expect(document.body.textContent).toMatch(/Close.*Overdue/);
  await wait();
  await press('OK');
});

it('a form takes no second tap of a double tap, and every press of a quick hand', async () => {
  const onPress = jest.fn();
  render(
    <OverlayWindow>
      <ActionButton label="7" onPress={onPress} />
    </OverlayWindow>,
  );
  for (const [ms, presses] of [[200, 0] as const, [150, 1] as const]) {
    await act(() => jest.advanceTimersByTimeAsync(ms));
    await act(async () => screen.getByRole('button', { name: '7' }).click());
    expect(onPress).toHaveBeenCalledTimes(presses);
  }
});

/** Enter on what has the focus. The press that follows from it is the browser's, which jsdom isn't. */
async function pressEnter(type: 'keydown' | 'keyup', repeat = false): Promise<void> {
  await act(async () => {
    const { activeElement: button } = document;
    const key = new KeyboardEvent(type, { key: 'Enter', repeat, bubbles: true, cancelable: true });
    if (button?.dispatchEvent(key) && type === 'keydown' && button instanceof HTMLElement) button.click();
  });
}

it.each([
  ['Enter', {}, true],
  ['Tab and Enter where it pays', { pays: true }, false],
  ['Tab and Enter where it deletes', { destructive: true }, false],
])('a yes is %s, and never a press or a key from before the question', async (_how, options, isYes) => {
  render(<DialogHost />);
  const answers: boolean[] = [];
  await act(async () => {
    void confirmAction('Pay orders', 'TZS 9,570,000', options).then((answer) => answers.push(answer));
  });
  await act(async () => screen.getByRole('button', { name: 'OK' }).click());
  await pressEnter('keydown');
  await wait();
  await pressEnter('keydown', true);
  await pressEnter('keyup');
  expect(answers).toEqual([]);
  await pressEnter('keydown');
  expect(answers).toEqual([isYes]);
});
