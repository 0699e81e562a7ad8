import { useEffect, useState } from 'react';

import type { RowStage } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { useListState } from './useOpenList';

const QUIET_MS = 250;

/** For what is worked out of all rows and nobody looks at while typing: the rows as they were when the typing paused. */
export function useSettledRows(stage: RowStage): readonly Row[] {
  const rows = useListState((list) => list.rows(stage));
  const [settled, setSettled] = useState(rows);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(rows), QUIET_MS);
    return () => clearTimeout(timer);
  }, [rows]);
  return settled.length === 0 ? rows : settled;
}
