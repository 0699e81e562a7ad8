import { useEffect, useState } from 'react';

import type { RowStage } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { useListState } from './useOpenList';

const QUIET_MS = 250;
const NO_ROWS: readonly Row[] = [];

/**
 * For what is worked out of all rows and nobody looks at while typing: the rows as they were when the typing paused.
 * There are none yet while the list itself is drawn for the first time.
 */
export function useSettledRows(stage: RowStage): readonly Row[] {
  const rows = useListState((list) => list.rows(stage));
  const [settled, setSettled] = useState(NO_ROWS);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(rows), QUIET_MS);
    return () => clearTimeout(timer);
  }, [rows]);
  return settled;
}
