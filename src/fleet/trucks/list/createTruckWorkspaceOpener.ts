import { genericRecordId } from '@/records/genericRecordId';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { lazyCode } from '@/ui/lazy/lazyCode';

const workspace = lazyCode(() => import('../workspace/trucksViewModel'));

/** Opens a truck's workspace, and already starts loading its data. Undefined if this list has no workspaces. */
export function createTruckWorkspaceOpener(list: OpenList): ((truck: Row) => void) | undefined {
  const { props, session } = list.getSetup();
  const { onTruckOpenFullDetail: open } = props;
  const { token, userId } = session;
  if (!open || !token) return undefined;
  return (truck) => {
    const id = genericRecordId(truck);
    const prefetch = async () => (await workspace.load()).prefetchTruckDetailForOpen(token, userId, id, truck);
    // Errors don't matter here, because the workspace loads what is missing.
    if (id) void prefetch().catch(() => {});
    open(truck);
  };
}
