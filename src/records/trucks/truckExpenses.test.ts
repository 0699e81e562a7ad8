/*
 * Checks the fallbacks of the truck expense loaders against canned server answers. In the first
 * test only the list of the whole company has rows, so the result rests on the filter by truck and
 * on the names joined in afterwards.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerAddresses } from '../../../test/platform/httpTransport';
import { loadTruckIndirectExpenses, loadTruckRouteExpenses } from './truckExpenses';

beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

const rows = (...data: readonly object[]): Answer => ({ data: { data } });

it('finds the expenses of a truck on a server that only lists all, and names whom they were paid to', async () => {
  // Ids differ in case between expenses and lookups: S1 and s1, U1 and u1, a1 and A1. The names
  // expected below show that the join ignores case.
  answerAddresses({
    '/expenses?limit=1000': rows(
      { id: 1, truck_id: 't', supplier_id: 'S1', added_by: 'U1', account_id: 'a1' },
      { id: 2, truck_registration_number: 'T 123 ABC', supplier_id: 's1', supplier_name: 'Own name' },
      { id: 3, truck_id: 'other' },
    ),
    '/expenses?truck_id=t': rows(),
    '/suppliers': rows({ id: 's1', supplier_name: 'Nuru' }),
    '/users': rows({ id: 'u1', first_name: 'Asha', last_name: 'Juma' }),
    '/bank-accounts': rows({ id: 'A1', bank_name: 'NMB', account_name: 'Main' }),
  });
  // Row 1 matches by id, row 2 only by plate, despite the hyphen and small letters. Row 2 also
  // keeps its own supplier name, although s1 is Nuru.
  expect(await loadTruckRouteExpenses('token', 't', 't-123 abc')).toMatchObject([
    { id: 1, supplier_name: 'Nuru', added_by_name: 'Asha Juma', account_name: 'Main', bank_name: 'NMB' },
    { id: 2, supplier_name: 'Own name' },
  ]);
  expect((await loadTruckRouteExpenses('token', 't')).map(({ id }) => id)).toEqual([1]);
});

it('tells a truck without expenses from a server that does not answer', async () => {
  // Only the last of the three requests gets an answer here. One empty answer is enough for an
  // empty list.
  answerAddresses({ '/monthly-expenses?limit': rows() });
  expect(await loadTruckIndirectExpenses('token', 't')).toEqual([]);
  answerAddresses({});
  await expect(loadTruckIndirectExpenses('token', 't')).rejects.toThrow();
});
