import { getDocumentAsync } from 'expo-document-picker';
import { Platform } from 'react-native';

import { documentPicker } from './documentPicker';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

/** Android's file picker with one file. It only lets the user choose files of the given types. */
function storeOnAndroid(name: string, mimeType: string): void {
  jest.replaceProperty(Platform, 'OS', 'android');
  jest
    .mocked(getDocumentAsync)
    .mockImplementation(async ({ type = [] } = {}) =>
      type.includes(mimeType)
        ? { canceled: false, assets: [{ name, mimeType, uri: 'file:///cache/1', lastModified: 0 }] }
        : { canceled: true, assets: null },
    );
}

it.each([
  ['Costs May.CSV', 'text/comma-separated-values', 'Costs May.CSV', 'text/csv'],
  ['costs.csv', 'application/vnd.ms-excel', 'costs.csv', 'text/csv'],
  ['costs.csv', 'text/plain', 'costs.csv', 'text/csv'],
  ['costs.csv', 'application/octet-stream', 'costs.csv', 'text/csv'],
  ['costs', 'text/csv', 'costs.csv', 'text/csv'],
  ['Statement 3.12.2026', 'application/pdf', 'Statement 3.12.2026.pdf', 'application/pdf'],
  ['slip.pdf', 'application/octet-stream', 'slip.pdf', 'application/pdf'],
])('lets Android users choose %s, saved as %s', async (stored, savedAs, name, mime) => {
  storeOnAndroid(stored, savedAs);
  expect(await documentPicker.choose(['text/csv', 'application/pdf'])).toMatchObject({ name, mime });
});

it('opens only one picker after two taps, and the last one gets the file', async () => {
  storeOnAndroid('costs.csv', 'text/csv');
  const tap = () => documentPicker.choose(['text/csv']);
  expect(await Promise.all([tap(), tap()])).toEqual([null, expect.anything()]);
  expect(await tap()).not.toBeNull();
});

it('still returns a large file if another picker opens while the phone copies it', async () => {
  jest.useFakeTimers();
  storeOnAndroid('costs.csv', 'text/csv');
  const file = await getDocumentAsync({ type: ['text/csv'] });
  jest.mocked(getDocumentAsync).mockReturnValueOnce(new Promise((copied) => setTimeout(copied, 9000, file)));
  const first = documentPicker.choose(['text/csv']);
  await jest.advanceTimersByTimeAsync(5000);
  await documentPicker.choose(['audio/*']);
  await jest.advanceTimersByTimeAsync(5000);
  expect(await first).not.toBeNull();
});
