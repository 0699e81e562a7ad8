import { fieldText } from '@/core/json/jsonRecord';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { registrationNameExports } from './salesByRegistration';

/** The names under which trucks are registered and invoices are written. */
export const registrationNameKind: RecordKind = {
  id: 'registrationNames',
  fits: (flags) => flags.isRegistrationNamesList,
  exports: registrationNameExports,
  // The numbers stand below it, where each says what it is.
  card: { header: ({ company }) => ({ secondary: fieldText(company) }) },
};
