import { genericRecordId } from '@/records/genericRecordId';
import { releaseTrailerAssignment } from '@/records/trucks/truckWrites';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { sendForm } from '@/resource-list/forms/sendForm';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import { confirmTakeTrailerFromOtherTruck, trailerIsFree } from '../changes/trailerHandover';
import type { TrailerChangeDraft } from '../forms/truckDrafts';

/** Reloads the trailers, because another truck may have taken one of them. */
export function reloadTrailerOptions(list: OpenList): Promise<void> {
  return loadReferenceLists(list, ['trailers'], { priority: true, forced: true });
}

/**
 * If another truck has the trailer, the user is asked first. The trailer is then removed from that truck at once, even
 * if the form is never saved.
 */
export async function selectTruckListTrailer(
  list: OpenList,
  { id, label, selectable }: TypeaheadOption,
  ownTrailerId: string,
  choose: (choice: TrailerChangeDraft) => void,
): Promise<void> {
  const trailer_id = String(id);
  const trailer = readReferenceList(list, 'trailers').rows.find((row) => genericRecordId(row) === trailer_id);
  const isFree = selectable !== false && trailer !== undefined && trailerIsFree(trailer);
  if (isFree || trailer_id === ownTrailerId) {
    choose({ trailer_id, trailer_query: label, isTakenOver: false });
    return;
  }
  if (!(await confirmTakeTrailerFromOtherTruck(label, trailer))) return;
  const isReleased = await sendForm(list, {
    send: (token) => releaseTrailerAssignment(token, trailer_id, list.rows('loaded')),
    reload: () => reloadTrailerOptions(list),
    failure: ['Failed', 'Could not release trailer from the other truck.'],
  });
  if (isReleased) choose({ trailer_id, trailer_query: label, isTakenOver: true });
}
