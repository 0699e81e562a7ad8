import { combineOwners } from './loadAllOwners';
import { buildTruckOwnerPickerRows } from './ownerDirectory';
import { ownerName, ownerTitle, readOwnerPhoneForExport, truckOwnerReportUserId } from './ownerIdentity';

const [X, Y, Z] = [1, 2, 3].map((number) => `0b6f2d9c-1111-4c3e-9d5e-00000000000${number}`);

it.each([
  [{ id: X, owner_id: Y }, Y],
  [{ id: X, role: 'Truck Owner', owner_id: '7' }, X],
  [{ id: X, owner_id: '7' }, '7'],
  [{ id: '7', user: { id: Z } }, Z],
  [{ id: '7' }, ''],
])('asks for the report of %j with %s', (row, id) => {
  expect(truckOwnerReportUserId(row)).toBe(id);
});

it.each([
  [{ first_name: 'Asha', middle_name: '', owner: { last_name: 'Lema ' } }, 'Asha Lema'],
  [{ full_name: X, company_name: 'Kibo Ltd' }, 'Kibo Ltd'],
  [{ full_name: '', name: 'Asha', user: { nickname: 'Bi Asha' } }, 'Asha'],
  [{ owner_id: X }, X],
])('names %j "%s"', (row, name) => {
  expect(ownerName(row)).toBe(name);
});

it('shows all phone numbers of an owner', () => {
  expect(readOwnerPhoneForExport({ owner: { phone_number: ['0712', '0713'] } })).toBe('0712, 0713');
});

it('puts together what trucks and profiles tell of the known owners', () => {
  const stub = { owner_id: X, full_name: '', phone_number: '0712' };
  const profiles = [
    { id: X, first_name: 'Asha', last_name: 'Lema', email: 'asha@kibo.tz', phone_number: ' ' },
    { id: Z, full_name: 'Somebody else' },
  ];
  const rows = buildTruckOwnerPickerRows(new Set([X ?? '', Y ?? '']), [stub, stub], profiles);
  expect(rows).toMatchObject([{ id: Y }, { id: X, email: 'asha@kibo.tz', phone_number: '0712', last_name: 'Lema' }]);
  expect(rows.map(ownerTitle)).toEqual(['Owner 0b6f2d9c', 'Asha Lema']);
});

it('lists owners whom only trucks name just among all', () => {
  const trucks = [{ id: 1, registration_number: 'T 1', owner_id: Y }];
  const none = { listed: [], creditors: [], users: [], self: [], truckReport: null };
  const reported = [
    { id: X, full_name: 'Asha' },
    { id: '7', full_name: 'No report' },
  ];
  const ids = (status: 'active' | 'all') =>
    combineOwners(status, { ...none, reported, trucks }).owners.map(({ id }) => id);
  expect([ids('active'), ids('all')]).toEqual([[X], [Y, X]]);
  expect(combineOwners('inactive', { ...none, reported: [], trucks }).owners).toEqual([]);
  const underOtherId = [{ id: Z, owner_id: Y, full_name: 'Bakari' }];
  expect(combineOwners('all', { ...none, reported: underOtherId, trucks }).owners.map(ownerTitle)).toEqual(['Bakari']);
});
