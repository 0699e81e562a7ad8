/*
 * Checks when a line still waiting to be posted is held back as a possible repeat of an approved
 * mileage request. Wording, plate and exact amount must all agree, and a line marked `isNew` keeps
 * its status even when they do.
 */
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { withMileageAsked } from './mileageAsked';

test.each([
  ['Border mileage', 'T 904 DSY', 135_000, {}, 'maybe_posted'],
  // An allowance, another truck or amount, and what its user has called another cost
  ['Posho', 'T 904 DSY', 135_000, {}, 'not_posted'],
  ['Mileage', 'T 793 DJN', 135_000, {}, 'not_posted'],
  ['Mileage', 'T 904 DSY', 90_000, {}, 'not_posted'],
  ['Mileage', 'T 904 DSY', 135_000, { isNew: true }, 'not_posted'],
])(
  '"%s" of %s for %d, %j, beside a mileage that was approved, is %s',
  (description, truckHint, total, said, status) => {
    const file = { description, expenseTypeName: description, truckHint, routeHint: '', total };
    // The cast lets a row carry just the fields that the function reads.
    const row = { file, status: 'not_posted', ...said } as unknown as ExpenseImportRow;
    const asked = [{ truck: 'T 904 DSY', stage: 'Border mileage', amount: 135_000, isPaid: false }];
    expect(withMileageAsked([row], asked)[0]?.status).toBe(status);
  },
);
