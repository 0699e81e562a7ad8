import { BLANK_INTAKE } from '@/records/documents/documentIntake';

import { buildSharedSlip } from './sharedSlips';

it.each([
  [
    { amount: '1250000.00', date: '20/12/2026', reference: 'TR-1' },
    { amount: '1,250,000', date: '2026-12-20', note: 'TR-1' },
  ],
  [
    { amount: '1,200', currency: 'USD', description: 'Tyres' },
    { amount: '', date: null, note: 'USD 1,200 · Tyres' },
  ],
  [
    { amount: '900', currency: 'EUR' },
    { amount: '', note: 'EUR 900' },
  ],
  [
    { date: '31/02/2026', fromLabel: 'PUMA' },
    { amount: '', date: '', payer: 'PUMA', receiver: '' },
  ],
])('puts %j into a form', (read, slip) => {
  expect(buildSharedSlip({ ...BLANK_INTAKE, ...read })).toMatchObject(slip);
});
