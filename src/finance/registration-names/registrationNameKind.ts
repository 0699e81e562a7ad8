import { fieldText } from '@/core/json/jsonRecord';
import type { RecordKind } from '@/resource-list/contract/recordKind';

/** The names under which trucks are registered and invoices are written. */
export const registrationNameKind: RecordKind = {
  id: 'registrationNames',
  fits: (flags) => flags.isRegistrationNamesList,
  // The numbers stand below it, where each says what it is.
  card: { header: ({ company }) => ({ secondary: fieldText(company) }) },
};
