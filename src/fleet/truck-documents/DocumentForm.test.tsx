import { fireEvent, screen } from '@testing-library/react-native';

import { createSide } from '../../../review-service/side';
import { openScreen, press, settle, type } from '../../../test/openScreen';
import { TruckDocumentsModule } from './TruckDocumentsModule';

beforeAll(() => jest.useFakeTimers());

it('offers the typed text as the name of a new document type at the first press', async () => {
  await openScreen(<TruckDocumentsModule />, 'Admin', createSide('live'));
  await press('+ Add document');
  await type(/^Document type/, 'Port pass');
  const add = screen.getByRole('button', { name: '+ Add Document Type' });
  fireEvent(add, 'pressIn');
  fireEvent.press(add);
  await settle();
  expect(screen.getByLabelText(/^Document type name/).props.value).toBe('Port pass');
});
