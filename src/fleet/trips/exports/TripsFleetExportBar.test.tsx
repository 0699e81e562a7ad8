import { fireEvent, render, screen } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';
import { currentDialog } from '@/platform/dialogs';

import { answerAddresses } from '../../../../test/platform/httpTransport';
import { signedIn } from '../../../../test/sessions';
import { createTripsViewModel } from '../screen/tripsViewModel';
import { TripsViewModelContext } from '../screen/useTripsState';
import { TripsFleetExportBar } from './TripsFleetExportBar';

const showBar = (role: string) =>
  render(
    <AuthContext value={signedIn(role)}>
      <TripsViewModelContext value={createTripsViewModel('token')}>
        <TripsFleetExportBar />
      </TripsViewModelContext>
    </AuthContext>,
  );

it.each(['Truck Owner', 'truck_owner'])('gives a %s no list of the fleet', (role) => {
  showBar(role);
  expect(screen.queryByRole('button')).toBeNull();
});

it('tells why no list came, and can be pressed again', async () => {
  answerAddresses({ '/trips/fleet-export': { status: 400, data: { message: 'Not today.' } } });
  showBar('Fleet manager');
  fireEvent.press(screen.getByRole('button', { name: 'Export fleet trips PDF' }));
  await screen.findByRole('button', { name: 'Export fleet trips Excel', disabled: false });
  expect(currentDialog()).toMatchObject({ title: 'Fleet export failed', message: 'Not today.' });
});
