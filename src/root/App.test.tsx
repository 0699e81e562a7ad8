import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { setBuildConfig } from '../../test/platform/buildConfig';
import { loggedLines } from '../../test/platform/log';
import { App } from './App';
import { AppErrorBoundary } from './AppErrorBoundary';

test.each([
  ['the operations build', { appVariant: 'child', appBuildVariant: 'harbo-qim-operations' }, 'Loading the site'],
  ['the school build', { appVariant: 'child' }, 'Choose profile picture'],
])('%s shows its own app', async (_build, settings, label) => {
  setBuildConfig({ settings });
  render(<App />);
  expect(await screen.findByLabelText(label)).toBeTruthy();
});

function TruckScreen({ truck }: { readonly truck: { missing: boolean } }) {
  if (truck.missing) throw new Error('No such truck');
  return <Text>T 101</Text>;
}

test('a screen that fails leaves the error screen up until it can be drawn again', () => {
  const silence = jest.spyOn(console, 'error').mockImplementation(() => {});
  const truck = { missing: true };
  render(
    <AppErrorBoundary>
      <TruckScreen truck={truck} />
    </AppErrorBoundary>,
  );
  const tryAgain = () => fireEvent.press(screen.getByLabelText('Try again'));
  expect(loggedLines.at(-1)).toContain('[AppErrorBoundary] No such truck');
  tryAgain();
  expect(screen.getByText('No such truck')).toBeTruthy();
  truck.missing = false;
  tryAgain();
  expect(screen.getByText('T 101')).toBeTruthy();
  silence.mockRestore();
});
