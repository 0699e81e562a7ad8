import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AppScreensContext } from '@/navigation/screens/appScreens';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { LazyHrScreen } from './LazyHrScreen';

it('says after twelve seconds that the HR pages are slow, and shows them all the same', async () => {
  jest.useFakeTimers();
  let arrive = () => {};
  const HrScreen = lazyCode(
    () =>
      new Promise<() => React.ReactNode>((resolve) => {
        arrive = () => resolve(() => <Text>Payroll</Text>);
      }),
  );
  render(
    <AppScreensContext value={{ HrScreen }}>
      <LazyHrScreen notice={null} initialQuery="" onOpenModule={() => {}} />
    </AppScreensContext>,
  );
  screen.getByText('Opening company HR…');
  act(() => jest.advanceTimersByTime(12_000));
  screen.getByText('Company HR did not finish loading.');
  await act(async () => arrive());
  screen.getByText('Payroll');
});
