import { reportCellText } from '@/reports/writers/reportModel';

import { buildGenericModuleListSheet, searchedText, withoutSecrets } from './dataTable';

it('leaves secrets out wherever a record holds them', () => {
  const row = {
    name: 'Asha',
    Password: 'p1',
    account: { api_token: 'p2', branch: 'Dar' },
    devices: [{ token: 'p3', model: 'A5' }],
    payload: '{"password":"p4","role":"Clerk"}',
  };
  const table = JSON.stringify(buildGenericModuleListSheet([row]));
  const searched = searchedText(withoutSecrets(row));
  for (const secret of ['p1', 'p2', 'p3', 'p4']) expect(table + searched).not.toContain(secret);
  expect(searched).toContain('dar');
  expect(table).toContain('Clerk');
});

it('has a column for each of the first fields that any row has', () => {
  const fields = Object.fromEntries(Array.from({ length: 25 }, (_, place) => [`f${place}`, place]));
  const [header = [], first = []] = buildGenericModuleListSheet([{ tax_id: 7 }, fields]);
  expect([header.length, header.slice(0, 3), first.slice(0, 3).map(reportCellText)]).toEqual([
    19,
    ['#', 'tax id', 'f0'],
    ['1', '7', ''],
  ]);
  expect(buildGenericModuleListSheet([])).toEqual([['No data']]);
});
