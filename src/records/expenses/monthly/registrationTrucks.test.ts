import {
  buildRegistrationSplitPosting,
  normalizeRegSplitTruckRow,
  registrationSplitPreview,
} from './registrationTrucks';

const TRUCKS = [
  { id: 'a', registration_number: 'T 1' },
  { id: 'b', registration_number: 'T 2', is_active: '0' },
  { id: 'c', registration_number: 'TEST-FU-1', default_selected: true },
  { id: 'd', registration_number: 'T 4', is_active: '' },
].map((truck, place) => normalizeRegSplitTruckRow(truck, place));

it('charges active trucks, and never one of a test', () => {
  const included = TRUCKS.filter(({ isSelectedByDefault }) => isSelectedByDefault).map(({ key }) => key);
  const split = { trucks: TRUCKS, included, reasons: {} };
  expect(registrationSplitPreview(split, '1,000,001').lines.map(({ share }) => share)).toEqual([
    500_001,
    null,
    null,
    500_000,
  ]);
  expect(buildRegistrationSplitPosting(split)).toEqual({ truck_ids: ['a', 'd'], inactive_exceptions: [] });
});

it('takes an inactive truck only with a reason', () => {
  const split = { trucks: TRUCKS, included: ['b'], reasons: { b: 'no ' } };
  expect(buildRegistrationSplitPosting(split)).toMatchObject({
    refusal: ['Inactive truck', expect.stringMatching(/^T 2 is inactive/)],
  });
  expect(buildRegistrationSplitPosting({ ...split, reasons: { b: 'Sold in May' } })).toEqual({
    truck_ids: ['b'],
    inactive_exceptions: [{ truck_id: 'b', reason: 'Sold in May' }],
  });
});
