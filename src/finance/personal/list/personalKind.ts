import type { RecordKind } from '@/resource-list/contract/recordKind';

import { personalRows } from './personalRows';
import { personalSlice } from './personalSlice';
import { personalSource } from './personalSource';

/** What truck owners spend and earn beside the company's books. */
export const personalKind: RecordKind = {
  id: 'personal',
  fits: (flags) => flags.isPersonalList,
  slice: personalSlice,
  source: (flags) => (flags.isPersonalListExact ? personalSource : undefined),
  rows: personalRows,
};
