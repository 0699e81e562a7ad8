import { useContext, useEffect, useLayoutEffect, useState } from 'react';

import { useOnView } from '@/core/navigation/useOnView';
import { useAuth } from '@/core/session/useAuth';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { RecordKindsContext } from '@/resource-list/contract/recordKindsContext';
import { endpointFlags } from '@/resource-list/engine/endpointFlags';
import { listOpening } from '@/resource-list/engine/listOpening';
import { createOpenList } from '@/resource-list/engine/openList';
import { OpenListContext } from '@/resource-list/engine/useOpenList';

import { EmbeddedActions } from './EmbeddedActions';
import { ListFrame } from './ListFrame';
import { TruckDocuments } from './TruckDocuments';

/** The one screen of every module that has none of its own: `endpoint` chooses what it can do. */
export function ResourceListScreen(props: ResourceListScreenProps) {
  const { isTruckDocumentsEndpoint } = endpointFlags(props.endpoint);
  return isTruckDocumentsEndpoint ? <TruckDocuments {...props} /> : <RecordList {...props} />;
}

function RecordList(props: ResourceListScreenProps) {
  const kinds = useContext(RecordKindsContext);
  const opening = listOpening(props, useAuth());
  const isOnView = useOnView();
  const [list] = useState(() => createOpenList(kinds, opening));

  // Before the screen is painted: what the device has is there at once, and never under another list's title.
  useLayoutEffect(() => list.open(opening), [list, opening]);
  useLayoutEffect(() => list.start(), [list]);
  useEffect(() => {
    if (!isOnView) return;
    list.focus();
    return list.blur;
  }, [list, isOnView]);

  return (
    <OpenListContext value={list}>
      <EmbeddedActions />
      <ListFrame viewport={list.show} />
    </OpenListContext>
  );
}
