import { allowanceRows, dieselRows, payRows, rowSummary } from './driverRequestRows';

it.each([
  ['diesel', dieselRows([{ id: 'd', suggested_litres: 200, reason: 'Too much' }]), 'Diesel 200 L'],
  ['mileage', allowanceRows({ requests: [{ id: 'm', name: 'Tunduma', reason: 'Not there yet' }] }), 'Tunduma'],
  ['an advance', payRows([{ id: 'a', kind: 'advance', reason: 'School fees' }]), 'School fees'],
])('a summary of %s says what it was asked for, never why it was refused', (_what, rows, purpose) => {
  expect(rows.map((row) => rowSummary(row).purpose)).toEqual([purpose]);
});
