import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { storedTexts } from '../../../test/platform/keyValueStore';
import { DRIVER_LANG_STORAGE_KEY, DriverLanguageProvider, useDriverLanguage } from './DriverLanguage';
import { mileageStatusCopy, parseDriverLang } from './driverTexts';

function TripTitle() {
  const { t, setLang } = useDriverLanguage();
  return <Text onPress={() => setLang('en')}>{t('Safari', 'Trip')}</Text>;
}

function showTitle() {
  render(
    <DriverLanguageProvider>
      <TripTitle />
    </DriverLanguageProvider>,
  );
}

test('the stored language is spoken, and a new choice is kept', async () => {
  storedTexts.set(DRIVER_LANG_STORAGE_KEY, 'SW');
  showTitle();
  await act(async () => {});
  fireEvent.press(screen.getByText('Safari'));
  expect(screen.getByText('Trip')).toBeTruthy();
  expect(storedTexts.get(DRIVER_LANG_STORAGE_KEY)).toBe('en');
});

test('a choice made before the stored one was read stays', async () => {
  storedTexts.set(DRIVER_LANG_STORAGE_KEY, 'sw');
  showTitle();
  fireEvent.press(screen.getByText('Trip'));
  await act(async () => {});
  expect(screen.getByText('Trip')).toBeTruthy();
});

test.each([
  ['sw-TZ', 'sw'],
  [' Swahili ', 'sw'],
  ['fr', 'en'],
  [null, 'en'],
])('a stored %j means %s', (stored, lang) => {
  expect(parseDriverLang(stored)).toBe(lang);
});

test.each([
  ['Authorized', 'Imeidhinishwa'],
  [' paid', 'Haijaombwa'],
  [undefined, 'Haijaombwa'],
])('the mileage status %j reads %s in Swahili', (status, label) => {
  expect(mileageStatusCopy(status, 'sw').label).toBe(label);
});
