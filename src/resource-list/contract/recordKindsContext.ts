import { createContext } from 'react';

import type { KindEntry } from './recordKind';

/** Every kind that the lists may show. `src/root/recordKinds.ts` is the table. */
export const RecordKindsContext = createContext<readonly KindEntry[]>([]);
