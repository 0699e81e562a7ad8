import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import { SearchTextField } from '@/ui/inputs/SearchTextField';

/** Everything above the rows. */
export function ListHeader() {
  const list = useOpenList();
  const query = useListState((open) => open.read(viewSlice).query);
  const title = useListState((open) => open.opening().props.title);
  return (
    <SearchTextField
      value={query}
      onChangeText={(text) => list.write(viewSlice, { query: text })}
      placeholder={`Search ${title.toLowerCase()}...`}
    />
  );
}
