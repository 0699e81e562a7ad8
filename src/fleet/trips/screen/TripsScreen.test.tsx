import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';

import { answerAddresses } from '../../../../test/platform/httpTransport';
import { signedIn } from '../../../../test/sessions';
import { TripsScreen } from './TripsScreen';

beforeAll(() => jest.useFakeTimers());

const rows = (...data: readonly object[]) => ({ data: { data } });

const GOING = { id: 'r1', trip_id: '41', route_type: 'going', customer_name: 'Beta Freight', status: 'open' };
const TRIP = { id: '41', trip_number: '1041', truck_id: '7', status: 'open', routes: [GOING] };

const openTrips = () =>
  render(
    <AuthContext value={signedIn('Tracking')}>
      <TripsScreen />
    </AuthContext>,
  );

it('shows trips on a phone, and tells what is missing on an opened one only once all money is there', async () => {
  answerAddresses(
    {
      '/trips/finance-summary': rows(),
      '/trips/41/workspace': { data: { data: { routes: [GOING], finance: { recordedExpenses: 5000 } } } },
      '/trips/41': { data: { data: TRIP } },
      '/trips?': rows(TRIP, { id: '42', trip_number: '1042', status: 'closed' }),
      '/expenses/trucks/7': rows({
        id: 'e1',
        route_id: 'r1',
        total_amount: 5000,
        expense_name: 'Diesel',
        supplier_id: 's1',
      }),
      '/suppliers': rows({ id: 's1', supplier_name: 'Nuru Petroleum' }),
    },
    rows(),
  );
  openTrips();
  const card = await screen.findByRole('button', { name: /^Trip 1041\. Active/ });
  expect(screen.queryByRole('button', { name: /^Trip 1042/ })).toBeNull();

  fireEvent.press(card);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  await screen.findByText(/Matumizi: 1 · Invoice inahitajika$/);
  await screen.findByText('Missing GO/RETURN invoices: 1');
  fireEvent.press(screen.getByRole('button', { name: 'Route (going). View details' }));
  screen.getByText('Invoice: Inahitajika (GO)');
  screen.getByText('1. Diesel');

  // The list of expenses only has the supplier's id.
  fireEvent.press(screen.getByRole('button', { name: 'Edit' }));
  await screen.findByDisplayValue('Nuru Petroleum');
});

it('never says that a trip has no routes when they could not be read', async () => {
  const trip = { ...TRIP, routes: [] };
  const money = { '/expenses/trucks/7': rows(), '/invoices/trucks/7': rows() };
  const noRoutes = /^Hakuna routes/;
  answerAddresses({ '/trips?': rows(trip), ...money }, { status: 400 });
  openTrips();
  fireEvent.press(await screen.findByRole('button', { name: /^Trip 1041/ }));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(screen.queryByText(noRoutes)).toBeNull();

  answerAddresses(
    { '/trips/41/workspace': { data: { data: {} } }, '/trips/41': { data: { data: trip } }, ...money },
    rows(),
  );
  fireEvent.press(screen.getByRole('button', { name: 'Retry' }));
  await screen.findByText(noRoutes);
});
