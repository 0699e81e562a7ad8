import {
  buildDriverRequestSummary,
  readAllowanceRequestRows,
  readDieselRequestRows,
  readPayRequestRows,
} from './driverRequestRows';

it.each([
  ['diesel', readDieselRequestRows([{ id: 'd', suggested_litres: 200, reason: 'Too much' }]), 'Diesel 200 L'],
  [
    'mileage',
    readAllowanceRequestRows({ requests: [{ id: 'm', name: 'Tunduma', reason: 'Not there yet' }] }),
    'Tunduma',
  ],
  ['an advance', readPayRequestRows([{ id: 'a', kind: 'advance', reason: 'School fees' }]), 'School fees'],
])('a summary of %s says what it was asked for, never why it was refused', (_what, rows, purpose) => {
  expect(rows.map((row) => buildDriverRequestSummary(row).purpose)).toEqual([purpose]);
});
