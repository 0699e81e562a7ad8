import { createContext } from 'react';

import type { RecordKind } from './recordKind';

/** Every kind that the lists may show. `src/root/recordKinds.ts` is the table; a test gives just the kind it tests. */
export const RecordKindsContext = createContext<readonly RecordKind[]>([]);
