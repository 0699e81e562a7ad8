import { act, render, screen } from '@testing-library/react';
import { type PropsWithChildren, useState } from 'react';
import { View } from 'react-native';

import { showAlert } from '@/platform/dialogs';
import { pressListeners } from '@/platform/pressListeners';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { confirmAction } from './confirmAction';
import { DialogHost } from './DialogHost';
import { OpenPanel } from './OpenPanel';
import { OverlayWindow } from './OverlayWindow';
import { SecondTapShield } from './SecondTapShield';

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

function SignInAgain() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <ActionButton label="Sign in again" onPress={() => setOpen(true)} />
      {isOpen && (
        <OverlayWindow>
          <ActionButton label="Close" onPress={() => setOpen(false)} />
          <FormTextField label="Password" autoFocus />
        </OverlayWindow>
      )}
    </>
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

it('a window over another one begins in the field that asks for the focus', async () => {
  render(
    <OverlayWindow>
      <SignInAgain />
    </OverlayWindow>,
  );
  await wait();
  await press('Sign in again');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Password.');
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

/** True if a shield covers this point. jsdom has no layout to find that out. */
function isShielded(x: number, y: number): boolean {
  const isWithin = (distance: number, size: string) => distance > 0 && distance < Number.parseFloat(size);
  return [...document.querySelectorAll<HTMLElement>('[aria-hidden]')].some(
    ({ style: { left, top, width, height } }) =>
      isWithin(x - Number.parseFloat(left), width) && isWithin(y - Number.parseFloat(top), height),
  );
}

it('where a window has opened or closed, no second tap counts, but a press in the next row of a list does', async () => {
  render(
    <>
      <Page part={OverlayWindow} hidesOpener={false} />
      <SecondTapShield />
    </>,
  );
  for (const [name, x, by, row] of [
    ['Open', 100, 'finger', 40],
    ['Close', 300, 'mouse', 34],
  ] as const) {
    await act(async () => {
      pressListeners.tell({ x, y: 80, by });
      screen.getByRole('button', { name }).click();
    });
    expect([isShielded(x + 5, 85), isShielded(x + 5, 80 + row / 2)]).toEqual([true, false]);
  }
  expect(screen.queryByRole('button', { name: 'Close' })).toBeNull();
  await wait();
  expect(isShielded(305, 85)).toBe(false);
});

it.each([
  ['question waits until the tapping stops', () => confirmAction('Delete invoice', 'HL-0382'), [300, 300, 500]],
  ['notice closes at the first tap after half a second', () => showAlert('Saved'), [300, 300]],
])('a %s', async (_what, open, pauses) => {
  render(<DialogHost />);
  const onAnswer = jest.fn();
  pressListeners.tell({ x: 100, y: 80, by: 'finger' });
  await act(async () => void open().then(onAnswer));
  for (const ms of pauses) {
    await act(() => jest.advanceTimersByTimeAsync(ms));
    expect(onAnswer).not.toHaveBeenCalled();
    await act(async () => {
      pressListeners.tell({ x: 104, y: 82, by: 'finger' });
      screen.getByRole('button', { name: 'OK' }).click();
    });
  }
  expect(onAnswer).toHaveBeenCalled();
});

/** Enter also clicks the focused button in a browser. jsdom doesn't do that by itself. */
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

it('Enter takes the result of a calculator that lies over another window', async () => {
  const taken: string[] = [];
  render(
    <OverlayWindow>
      <AmountFieldWithCalculator label="Amount" value="3,900,000" onChangeText={(text) => taken.push(text)} />
    </OverlayWindow>,
  );
  await press('Open calculator');
  for (const name of ['Calculator ÷', 'Calculator 2']) await act(async () => screen.getByLabelText(name).click());
  await pressEnter('keydown');
  expect(taken).toEqual(['1,950,000']);
});
