import { fireEvent, render, screen } from '@testing-library/react-native';

import { settle } from '../../../test/openScreen';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { openedOutside } from '../../../test/platform/links';
import { DriverTripContacts } from './DriverTripContacts';
import { readDriverTrips } from './tripRows';

beforeAll(() => jest.useFakeTimers());

it("calls the company's office if the next trip has no office of its own", async () => {
  answerAddresses({ '/fleet/mine': { data: { success: true, data: { office_phone: '0700 100 100' } } } });
  const contacts = (row: object) => <DriverTripContacts token="token" trip={readDriverTrips([row])[0] ?? null} />;
  render(contacts({ id: 1, office_phone: '0700 200 200' }));
  await settle();
  screen.rerender(contacts({ id: 2 }));
  await settle();
  fireEvent.press(screen.getByRole('button', { name: 'Ofisi / Office' }));
  expect(openedOutside).toEqual(['tel:0700100100']);
});
