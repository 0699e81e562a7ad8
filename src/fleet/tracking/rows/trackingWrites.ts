import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { readTrackingCurrentLocationDefault, resolveActiveTrackingStageId } from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { OpenList } from '@/resource-list/contract/openList';
import { isSending, type SendFormOptions, sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  readTrackingBorderStage,
  resolveTrackingMilestoneStageId,
  type TrackingMilestone,
} from '../records/trackingStages';
import { changeRouteDraft, getRouteDraft, routeDraftSlice, trackingRouteId } from './routeDrafts';

/** The texts and the field of each stage time. Saving the end of a stage also marks the stage as completed. */
export const TRACKING_MILESTONES = {
  loading_start: { title: 'Loading start', hint: 'When loading began', field: 'loading', isEnd: false },
  loading_end: { title: 'Loading end', hint: 'When loading finished', field: 'loading_end', isEnd: true },
  departure: { title: 'Departure', hint: 'When the truck departed', field: 'depature', isEnd: true },
  arrive: { title: 'Arrive', hint: 'When the truck arrived', field: 'arrive', isEnd: true },
  offloading_start: { title: 'Offloading start', hint: 'When offloading began', field: 'offloading', isEnd: false },
  offloading_end: { title: 'Offloading end', hint: 'When offloading finished', field: 'offloading_end', isEnd: true },
} as const satisfies Readonly<Record<TrackingMilestone, object>>;

const MILESTONE_PATHS: Readonly<Record<TrackingMilestone, (stageId: string) => string>> = {
  loading_start: (stageId) => apiPath`/tracking/loading/start-date/${stageId}`,
  loading_end: (stageId) => apiPath`/tracking/loading/end-date/${stageId}`,
  departure: (stageId) => apiPath`/tracking/departure/${stageId}`,
  arrive: (stageId) => apiPath`/tracking/arrive/${stageId}`,
  offloading_start: (stageId) => apiPath`/tracking/offloading/start-date/${stageId}`,
  offloading_end: (stageId) => apiPath`/tracking/offloading/end-date/${stageId}`,
};
const NO_LIVE_PLACE = 'Live GPS location is not currently available.';
const nothing = async () => {};

/** Saves a change to a route, and shows the progress on its button. */
export async function saveRouteChange<Reply>(
  list: OpenList,
  routeId: string,
  action: string,
  sending: SendFormOptions<Reply>,
): Promise<boolean> {
  if (isSending(list)) return false;
  list.write(routeDraftSlice, { running: { routeId, action } });
  try {
    return await sendForm(list, sending);
  } finally {
    list.write(routeDraftSlice, { running: null });
  }
}

/** Posts the typed place, or the last place again with today's date. */
export async function postRoutePosition(list: OpenList, row: JsonRecord): Promise<void> {
  const routeId = trackingRouteId(row);
  if (!routeId) return;
  const draft = getRouteDraft(list, routeId);
  const position = (draft.position ?? readTrackingCurrentLocationDefault(row)).trim();
  const day = (draft.positionDate ?? businessDay()).trim();
  if (!position || !day) {
    await showAlert('Add a place', 'Type the town or place, then tap Post position.');
    return;
  }
  await saveRouteChange(list, routeId, 'update location', {
    send: (token) =>
      mutateAuthedResource('POST', apiPath`/positions/${routeId}`, token, {
        position,
        position_date: day,
        description: '',
        route_id: routeId,
      }),
    success: () => ['Posted', `${position} is now the posted position.`],
    failure: ['Update failed', 'Failed to update current location.'],
  });
}

/** Posts the truck's GPS position after the user has confirmed it. */
export async function postCurrentGpsPosition(list: OpenList, row: JsonRecord): Promise<void> {
  const routeId = trackingRouteId(row);
  if (!routeId) return;
  const path = apiPath`/positions/${routeId}/gps-current`;
  let found: JsonRecord | null = null;
  const isAnswered = await saveRouteChange(list, routeId, 'find position', {
    send: (token) => fetchAuthedResourcePost(path, token, { confirm: false }, { priority: true, onlyReads: true }),
    saved: (reply) => {
      found = isJsonRecord(reply) ? reply : null;
    },
    reload: nothing,
    failure: ['GPS', NO_LIVE_PLACE],
  });
  if (!isAnswered) return;
  const { available, place, message, stayDetail }: JsonRecord = found ?? {};
  if (!available || !fieldText(place)) {
    await showAlert('GPS', fieldText(message) || NO_LIVE_PLACE);
    return;
  }
  const question = joinFilled(
    [
      readTruckNumber(row).replace(/\s+/g, ''),
      `Current GPS Location: ${fieldText(place)}`,
      fieldText(stayDetail) && `Stopped here: ${fieldText(stayDetail)}`,
      'Post this location?',
    ],
    '\n',
  );
  if (!(await confirmAction('Current GPS Location', question, { confirmText: 'Post Location' }))) return;
  await saveRouteChange(list, routeId, 'update location', {
    send: (token) => mutateAuthedResource('POST', path, token, { confirm: true }),
    success: () => ['Posted', 'Current location posted successfully.'],
    failure: ['GPS', NO_LIVE_PLACE],
  });
}

/** Returns true if the border was added. */
export async function addTrackingBorder(
  list: OpenList,
  row: JsonRecord,
  name: string,
  arriveAt: string,
): Promise<boolean> {
  const stageId = readTrackingBorderStage(row).stageId || resolveActiveTrackingStageId(row);
  if (!stageId) {
    await showAlert('Border stage missing', 'Pull to refresh this trip, then add the border again.');
    return false;
  }
  return saveRouteChange(list, trackingRouteId(row), 'add border', {
    send: (token) =>
      mutateAuthedResource('POST', apiPath`/tracking/borders/${stageId}`, token, {
        border_name: name,
        arrive_at: arriveAt || businessDay(),
      }),
    success: () => ['Border added', `${name} was added. You can add the next border on this same trip.`],
    failure: ['Border not saved', 'Could not add this border.'],
  });
}

export async function saveBorderLeaveDate(
  list: OpenList,
  row: JsonRecord,
  borderId: string,
  departAt: string,
): Promise<void> {
  if (!borderId) return;
  await saveRouteChange(list, trackingRouteId(row), `leave ${borderId}`, {
    send: (token) =>
      mutateAuthedResource('PUT', apiPath`/tracking/borders/${borderId}`, token, {
        depart_at: departAt || businessDay(),
      }),
    success: () => ['Updated', 'Leave date saved. The earlier borders stay on this trip.'],
    failure: ['Not saved', 'Could not save the leave date.'],
  });
}

/** `value` is a date, or a date with a time such as "2025-03-12T06:30". */
export async function recordTrackingMilestone(
  list: OpenList,
  row: JsonRecord,
  milestone: TrackingMilestone,
  value: string,
): Promise<void> {
  const routeId = trackingRouteId(row);
  if (!routeId) return;
  const stageId = resolveTrackingMilestoneStageId(row, milestone);
  if (!stageId) {
    await showAlert(
      'Missing tracking stage',
      'This trip has no Loading, Departure, Arrive, or Offloading stage yet. Pull to refresh, then try again.',
    );
    return;
  }
  const at = value.trim();
  if (!at) {
    await showAlert('Validation', 'Stage date is required.');
    return;
  }
  const { title, isEnd } = TRACKING_MILESTONES[milestone];
  await saveRouteChange(list, routeId, milestone, {
    send: (token) =>
      mutateAuthedResource(
        'PUT',
        MILESTONE_PATHS[milestone](stageId),
        token,
        isEnd ? { started_at: at, completed_at: at, remark: '' } : { started_at: at },
      ),
    success: () => ['Success', `${title} recorded.`],
    failure: ['Update failed', `Failed to record ${title.toLowerCase()}.`],
  });
}

export async function updateRouteStageText(list: OpenList, row: JsonRecord): Promise<void> {
  const stage = getRouteDraft(list, trackingRouteId(row)).stage?.trim();
  if (stage) await updateRouteFields(list, row, { current_stage: stage, stage }, 'stage');
  else await showAlert('Validation', 'Stage is required.');
}

export async function updateRouteBorderText(list: OpenList, row: JsonRecord): Promise<void> {
  const border = getRouteDraft(list, trackingRouteId(row)).border?.trim();
  if (border) await updateRouteFields(list, row, { border_name: border, border }, 'border');
  else await showAlert('Validation', 'Border is required.');
}

async function updateRouteFields(
  list: OpenList,
  row: JsonRecord,
  body: JsonRecord,
  what: 'stage' | 'border',
): Promise<void> {
  const routeId = trackingRouteId(row);
  if (!routeId) {
    await showAlert('Missing route id', 'Cannot update this route row.');
    return;
  }
  await saveRouteChange(list, routeId, `update ${what}`, {
    send: (token) => mutateAuthedResource('PUT', apiPath`/routes/${routeId}`, token, body),
    success: () => ['Success', `Route ${what} updated.`],
    failure: ['Update failed', `Failed to update ${what}.`],
  });
}

/** Lets the server update the stages of a route by GPS, or stops this. Turning it on also removes a lock. */
export async function setGpsAutoUpdate(list: OpenList, row: JsonRecord, isOn: boolean): Promise<void> {
  const routeId = trackingRouteId(row);
  if (!routeId) return;
  const setError = (autoUpdateError: string) => changeRouteDraft(list, routeId, { autoUpdateError });
  setError('');
  await saveRouteChange(list, routeId, 'auto-update', {
    send: (token) =>
      mutateAuthedResource(
        'PATCH',
        apiPath`/routes/${routeId}/gps-auto`,
        token,
        isOn ? { enabled: true, unlock: true } : { enabled: false, reason: 'Staff turned Auto-update off' },
      ),
    failure: ['Auto-update', 'Could not update Auto-update'],
    failed: setError,
  });
}
