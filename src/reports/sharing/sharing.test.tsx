import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';

import { currentDialog } from '@/platform/dialogs';
import { setForegroundState } from '../../../test/platform/appState';
import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { ExportWhatsAppButton } from './ExportWhatsAppButton';
import { NativeShareChromeHost } from './NativeShareChromeHost';
import { PictureCaptureHost, type PictureHost } from './PictureCaptureHost';
import type { ExportFileKind } from './shareTarget';
import { getActiveExportShareTarget } from './shareTarget';
import { useHideTabBarForKeyboard } from './tabBarForKeyboard';
import { wantsWhatsAppShareFromText } from './whatsAppExport';

it('hides the tab bar while the keyboard is there, and shows it when the user returns to the app', () => {
  render(<NativeShareChromeHost />);
  const { result } = renderHook(useHideTabBarForKeyboard);
  act(() => setKeyboardHeight(300));
  expect(result.current).toBe(true);
  act(() => setForegroundState('active'));
  expect(result.current).toBe(false);
});

it('asks for the file type of a WhatsApp export', async () => {
  const exported: (ExportFileKind | string)[] = [];
  const onExport = async (format: ExportFileKind) => {
    exported.push(format, getActiveExportShareTarget());
  };
  render(<ExportWhatsAppButton reportTitle="Invoices" formats={['pdf', 'xlsx', 'pdf']} onExport={onExport} />);
  fireEvent.press(screen.getByRole('button', { name: 'Export Invoices via WhatsApp' }));
  const dialog = currentDialog();
  expect(dialog?.choices.map(({ label }) => label)).toEqual(['PDF', 'Excel', 'Cancel']);
  const [, excel] = dialog?.choices ?? [];
  await act(async () => excel && dialog?.answer(excel));
  expect(exported).toEqual(['xlsx', 'whatsapp']);
  expect(getActiveExportShareTarget()).toBe('default');
});

it.each([
  ['Nitumie kwa WhatsApp', true],
  ['send it by whats  app please', true],
  ['https://wa.me/255', true],
  ['whatsapps', false],
  ['', false],
])('reads "%s" as a wish for WhatsApp: %s', (text, wanted) => {
  expect(wantsWhatsAppShareFromText(text)).toBe(wanted);
});

it('pictures one card after another, also after one whose logo never came', async () => {
  setShareSheet();
  jest.useFakeTimers();
  const host = createRef<PictureHost<string>>();
  render(
    <PictureCaptureHost
      ref={host}
      card={(text, onAssetsReady) => <Text onLayout={onAssetsReady}>{text}</Text>}
      dialogTitle={(text) => text}
      fileBase={(text) => text}
      timeOutMessage="Too late."
      missingViewMessage="No view."
    />,
  );
  const hidden = { includeHiddenElements: true };
  const pictures = Promise.allSettled([
    host.current?.captureAndShare('First'),
    host.current?.captureAndShare('Second'),
  ]);
  await act(() => jest.advanceTimersByTimeAsync(11_999));
  screen.getByText('First', hidden);
  await act(() => jest.advanceTimersByTimeAsync(1));
  fireEvent(screen.getByText('Second', hidden), 'layout');
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(await pictures).toMatchObject([{ reason: new Error('Too late.') }, { status: 'fulfilled' }]);
  expect(sharedFiles).toEqual([{ location: 'file:///cache/Second.png', mimeType: 'image/png', dialogTitle: 'Second' }]);
  expect(screen.queryByText('Second', hidden)).toBeNull();
  jest.useRealTimers();
});
