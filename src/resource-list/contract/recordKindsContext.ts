import { createContext } from 'react';

import type { RecordKindEntry } from './recordKind';

/** All record kinds. `src/root/recordKinds.ts` has the table. */
export const RecordKindsContext = createContext<readonly RecordKindEntry[]>([]);
