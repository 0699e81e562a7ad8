import { useContext, useEffect, useLayoutEffect, useState } from 'react';

import { useOnView } from '@/core/navigation/useOnView';
import { useAuth } from '@/core/session/useAuth';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { RecordKindsContext } from '@/resource-list/contract/recordKindsContext';
import { buildOpenListSetup } from '@/resource-list/engine/buildOpenListSetup';
import { readEndpointFlags } from '@/resource-list/engine/endpointFlags';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { createOpenList, type OpenListController } from '@/resource-list/engine/openList';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { useLazyCode } from '@/ui/lazy/useLazyCode';

import { EmbeddedActions } from './EmbeddedActions';
import { ListFrame, WaitingFrame } from './ListFrame';
import { TruckDocuments } from './TruckDocuments';

/** The screen of all modules that have none of their own. `endpoint` decides what it shows. */
export function ResourceListScreen(props: ResourceListScreenProps) {
  const { isTruckDocumentsEndpoint } = readEndpointFlags(props.endpoint);
  return isTruckDocumentsEndpoint ? <TruckDocuments {...props} /> : <RecordList {...props} />;
}

function RecordList(props: ResourceListScreenProps) {
  const kinds = useLazyCode(findKindsForEndpoint(useContext(RecordKindsContext), props.endpoint));
  const auth = useAuth();
  const isOnView = useOnView();
  if (kinds.status === 'failed') throw kinds.error;
  // The endpoint may change while the list is open, and need other kinds' code. What was typed and selected stays.
  const opening = kinds.status === 'ready' ? buildOpenListSetup(props, auth, kinds.code) : null;
  const [list, setList] = useState<OpenListController | null>(null);
  if (opening && !list) setList(createOpenList(opening));

  // Runs before the screen is painted, so that cached rows appear at once, and never under another list's title.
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
