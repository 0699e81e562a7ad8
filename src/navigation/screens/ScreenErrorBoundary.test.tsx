/*
 * Checks that an error message replaces a screen that throws, and that Retry draws it again.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { ScreenErrorBoundary } from './ScreenErrorBoundary';

/**
 * Stays true over the first retry, so the screen fails twice before it succeeds.
 */
let broken = true;

function Payroll() {
  if (broken) throw new Error('No month.');
  return <Text>January</Text>;
}

it('shows a failed screen without any provider, as often as it fails, until it can be drawn', () => {
  // React reports caught errors on the console, which would clutter the output.
  jest.spyOn(console, 'error').mockImplementation(() => {});
  render(
    <ScreenErrorBoundary>
      <Payroll />
    </ScreenErrorBoundary>,
  );
  screen.getByText('This screen failed to open');
  fireEvent.press(screen.getByLabelText('Retry'));
  screen.getByText('No month.');
  broken = false;
  fireEvent.press(screen.getByLabelText('Retry'));
  screen.getByText('January');
});
