import { reportCellText } from '@/reports/writers/reportModel';
import { buildPrintedTable } from './buildPrintedTable';
import { buildGenericModuleListSheet, buildSearchableText, removeSecrets } from './dataTable';

it('leaves secrets out wherever a record holds them', () => {
  const row = {
    name: 'Asha',
    Password: 'p1',
    account: { api_token: 'p2', branch: 'Dar' },
    devices: [{ token: 'p3', model: 'A5' }],
    payload: '{"password":"p4","role":"Clerk"}',
  };
  const table = JSON.stringify(buildGenericModuleListSheet([row]));
  const searched = buildSearchableText(removeSecrets(row));
  for (const secret of ['p1', 'p2', 'p3', 'p4']) expect(table + searched).not.toContain(secret);
  expect(searched).toContain('dar');
  expect(table).toContain('Clerk');
});

it('has a column for each field that any row has', () => {
  const fields = Object.fromEntries(Array.from({ length: 25 }, (_, place) => [`f${place}`, place]));
  const [header = [], first = []] = buildGenericModuleListSheet([{ tax_id: 7 }, fields]);
  expect([header.length, header.slice(0, 3), first.slice(0, 3).map(reportCellText)]).toEqual([
    27,
    ['#', 'tax id', 'f0'],
    ['1', '7', ''],
  ]);
  expect(buildGenericModuleListSheet([])).toEqual([['No data']]);
});

it('prints what people read, and drops what is least read where there is no room', async () => {
  const trips = ['Juma Mwinyi', 'Stella Urio'].map((driver, place) => ({
    id: '76e92de8-5032-5255-a49f-fddc28c429f1',
    driver_first_name: driver.split(' ')[0],
    driver_name: driver,
    customer: { id: 5, customer_name: 'Twiga Tiles', phone: '0712' },
    photo: 'https://files.example/1.jpg',
    stops: [{ name: 'Morogoro' }],
    total_amount: 1500000 + place,
  }));
  const { rows } = await buildPrintedTable(trips);
  expect(rows.map((cells) => cells.map(reportCellText))).toEqual([
    ['driver name', 'customer', 'total amount'],
    ['Juma Mwinyi', 'Twiga Tiles', '1,500,000'],
    ['Stella Urio', 'Twiga Tiles', '1,500,001'],
    ['TOTAL', '', '3,000,001'],
  ]);
  const fields = Array.from({ length: 12 }, (_, place) => [`part_${place}`, place]);
  const wide = await buildPrintedTable([{ phone_number: '0712', ...Object.fromEntries(fields) }]);
  expect(wide.rows[0]).toHaveLength(12);
  expect(wide.rows[0]).not.toContain('phone number');
});

it('adds up no amounts that stand in several currencies', async () => {
  const moved = { amount: 500, from_currency: 'USD', converted_amount: 1300000, to_currency: 'TZS' };
  expect((await buildPrintedTable([moved, moved])).rows).toHaveLength(3);
});
