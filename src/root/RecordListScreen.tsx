import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { RecordKindsContext } from '@/resource-list/contract/recordKindsContext';
import { ResourceListScreen } from '@/resource-list/frame/ResourceListScreen';

import { recordKinds } from './recordKinds';

export function RecordListScreen(props: ResourceListScreenProps) {
  return (
    <RecordKindsContext value={recordKinds}>
      <ResourceListScreen {...props} />
    </RecordKindsContext>
  );
}
