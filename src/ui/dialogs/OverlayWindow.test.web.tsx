import { act, render, screen } from '@testing-library/react';
import { type PropsWithChildren, useState } from 'react';
import { View } from 'react-native';

import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';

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

async function press(name: string): Promise<void> {
  await act(async () => {
    const button = screen.getByRole('button', { name });
    button.focus();
    button.click();
  });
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
  await press('OK');
});
