import { useContext, useEffect, useLayoutEffect, useState } from 'react';

import { useOnView } from '@/core/navigation/useOnView';
import { useAuth } from '@/core/session/useAuth';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { RecordKindsContext } from '@/resource-list/contract/recordKindsContext';
import { endpointFlags } from '@/resource-list/engine/endpointFlags';
import { kindsAt } from '@/resource-list/engine/kindCode';
import { listOpening } from '@/resource-list/engine/listOpening';
import { createOpenList, type ScreenList } from '@/resource-list/engine/openList';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { useLazyCode } from '@/ui/lazy/useLazyCode';

import { EmbeddedActions } from './EmbeddedActions';
import { ListFrame, WaitingFrame } from './ListFrame';
import { TruckDocuments } from './TruckDocuments';

/** The one screen of every module that has none of its own: `endpoint` chooses what it can do. */
export function ResourceListScreen(props: ResourceListScreenProps) {
  const { isTruckDocumentsEndpoint } = endpointFlags(props.endpoint);
  return isTruckDocumentsEndpoint ? <TruckDocuments {...props} /> : <RecordList {...props} />;
}

function RecordList(props: ResourceListScreenProps) {
  const kinds = useLazyCode(kindsAt(useContext(RecordKindsContext), props.endpoint));
  const auth = useAuth();
  const isOnView = useOnView();
  if (kinds.status === 'failed') throw kinds.error;
  // An endpoint that has changed in place may need the code of other kinds. What is typed and chosen stays.
  const opening = kinds.status === 'ready' ? listOpening(props, auth, kinds.code) : null;
  const [list, setList] = useState<ScreenList | null>(null);
  if (opening && !list) setList(createOpenList(opening));

  // Before the screen is painted: what the device has is there at once, and never under another list's title.
  useLayoutEffect(() => {
    if (opening) list?.open(opening);
  }, [list, opening]);
  useLayoutEffect(() => list?.start(), [list]);
  useEffect(() => {
    if (!list || !isOnView) return;
    list.focus();
    return list.blur;
  }, [list, isOnView]);

  if (!list) return <WaitingFrame />;
  return (
    <OpenListContext value={list}>
      <EmbeddedActions />
      {opening ? <ListFrame viewport={list.show} /> : <WaitingFrame />}
    </OpenListContext>
  );
}
