/*
 * Runs one conversation below an open cost file, from handing it over to correcting a line. The
 * questions must be answered from the lines or the records and leave the import as it was. The
 * correction comes last, since it is meant to change a line.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('below a file, its lines tell what they have, and the records all else of whom it is about; no question changes a line', async () => {
  const talk = startTalk('Accountant');
  const { routes, invoices } = talk.side.records;
  const [trip] = routes.filter(({ status }) => status !== 'closed');
  const truck = trip?.truck_registration_number;
  // Both costs carry the trip's start date and truck, so a question about the load can lead to its
  // customer. Together they come to 41,000 + 151,000 = 192,000, the figure expected for petty cash
  // below.
  const rows = ['Parking,41000', 'Border clearance,151000'].map((cost) => `${trip?.start_date},${truck},${cost}`);
  await talk.handsOver([new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'desk.csv')], '', 'expense');
  await talk.says('zote zimetoka petty cash Tunduma');
  // Taken after the till is named, so the later comparison shows only what the questions changed.
  const { expenseImport } = talk.session();
  for (const [asked, told] of [
    ['umeme umekatika tena. parking ilikuwa sh ngapi?', 'TZS 41,000'],
    ['mpaka ni sh ngapi humu?', 'TZS 151,000'],
    ['diesel ni sh ngapi hapo?', 'hakuna'],
    ['parking ilikuwa ngapi, na mzigo wa nani?', trip?.customer_name],
    ['petty cash itabaki na ngapi?', '192,000'],
    ['mzigo ni wa mteja gani?', trip?.customer_name],
    [`${invoices[0]?.invoice_number} imelipwa?`, invoices[0]?.invoice_number],
  ])
    expect((await talk.says(String(asked))).message).toContain(told);
  expect(talk.session().expenseImport).toEqual(expenseImport);
  // One message corrects a line and asks something beside it, so the reply has to hold both.
  const { message } = await talk.says('parking ni 18,000. nani dereva wake?');
  expect(message).toContain('18,000');
  expect(message).toMatch(/dereva/);
  expect(talk.side.bookings).toEqual([]);
});
