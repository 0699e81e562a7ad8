import { formatRowCount, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { SpokenCount } from '@/ui/pages/SpokenCount';

const NOTHING_YET = { words: undefined, isLoading: true };

/** Tells screen readers how many rows are shown. */
export function SpokenRowCount() {
  const title = useListState((list) => list.getSetup().props.title);
  const { words, isLoading } = useSettledState((list) => {
    const load = list.read(loadStateSlice);
    const { length } = list.rows('visible');
    return { words: formatRowCount(load, length), isLoading: length === 0 && load.loading !== null };
  }, NOTHING_YET);
  return <SpokenCount title={title} isLoading={isLoading} count={words ?? null} />;
}
