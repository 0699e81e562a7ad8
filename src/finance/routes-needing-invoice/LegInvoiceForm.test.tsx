import { createSide } from '../../../review-service/side';
import { answerDialog, openScreen, press, type } from '../../../test/openScreen';
import { RoutesNeedingInvoiceScreen } from './RoutesNeedingInvoiceScreen';

it('lets the user choose the company if the truck has none, and correct the choice', async () => {
  jest.useFakeTimers();
  const live = createSide('live');
  const names = live.records.pickLists.registrationNames;
  // No truck belongs to these companies.
  names.splice(0, names.length, ...['Simba', 'Twiga'].map((name) => ({ ...names[0], id: name, name, company: name })));
  const faults = await openScreen(<RoutesNeedingInvoiceScreen />, 'Admin', live);
  faults.add({ path: '/registration-names', fault: { kind: 'status', status: 500 } });
  await press('Create invoice for this route');
  await answerDialog('Invoice person list failed', 'OK');
  await type('Invoice number', 'L-1');
  faults.clear();
  await press('Retry');
  for (const name of ['Simba', 'Twiga']) {
    await type(/^Invoice person/, name);
    await press(name);
  }
  await type(/^Amount/, '5000');
  await press('Save Invoice');
  expect(live.bookings.map(({ body }) => body)).toMatchObject([{ invoice_number: 'L-1', invoice_person: 'Twiga' }]);
});
