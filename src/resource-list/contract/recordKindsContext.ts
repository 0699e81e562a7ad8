import { createContext } from 'react';

import type { KindEntry } from './recordKind';

/** All record kinds. `src/root/recordKinds.ts` has the table. */
export const RecordKindsContext = createContext<readonly KindEntry[]>([]);
