import { type Settling, saysAny } from './settling';

/** Numbers that are none of a phone. */
export const OF_NUMBERS: readonly Settling[] = [
  // "Namba yake ni ipi?" of an invoice is no phone number.
  {
    written: /^(?!.*\b(?:simu|phone|e-?mail|contacts?|mawasiliano|tin|vrn)\b)/is,
    isSo: (says) =>
      says.has('contact') &&
      saysAny(says, ['invoices', 'orders', 'trips', 'trucks', 'trailers']) &&
      !saysAny(says, ['drivers', 'customers', 'suppliers', 'owners', 'staff']),
    drops: 'contact',
  },
  // "Account number ya QIM" is no phone number.
  {
    written: /\b(?:acc(?:ount)?|akaunti|swift|tawi|branch)\b/i,
    isSo: (says) => says.has('contact'),
    adds: 'banks',
  },
];
