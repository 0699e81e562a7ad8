import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';

import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { signedIn } from '../../../test/sessions';
import { DriverRequestSummaryActions } from './DriverRequestSummaryActions';

it('shares a request once for two taps, says what failed, and nothing of a sheet that was closed', async () => {
  const press = async (name: string | RegExp) => {
    const button = screen.getByRole('button', { name });
    await act(async () => {
      fireEvent.press(button);
      fireEvent.press(button);
    });
    await waitFor(() => expect(screen.getByRole('button', { name: 'Share' })).not.toBeBusy());
  };
  render(
    <AuthContext value={signedIn('Driver')}>
      <DriverRequestSummaryActions row={{ id: 'r1', purpose: 'Mileage' }} category="mileage_overstay" />
    </AuthContext>,
  );
  setShareSheet({ failure: new Error('The disk is full.') });
  await press('Save image');
  expect(sharedFiles).toHaveLength(1);
  setShareSheet({ failure: new Error('User did not share') });
  await press('Retry · The disk is full.');
  expect(sharedFiles).toEqual([
    expect.objectContaining({ location: expect.stringContaining('request_summary_r1.pdf') }),
  ]);
  expect(screen.queryByText(/^Retry/)).toBeNull();
});
