import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { readOpenRouteGoReturnLabel } from '@/records/routes/routeTypes';
import { readRouteFromToCorridor } from '@/records/tracking/trackingFacts';
import { trackingHeadline, trackingLines } from '@/records/tracking/trackingLines';
import { trackingIdleDays } from '@/records/tracking/trackingSummary';
import type { CardAction, CardHeader } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardDefinition, RowViewProps } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { trackingCardFactLines } from '../records/trackingSummaryLines';
import { confirmAndCallAssignedDriver, confirmAndWhatsAppAssignedDriver } from '../rows/driverContactActions';
import { changeRouteDraft, getRouteDraft, type RouteDraft, trackingRouteId } from '../rows/routeDrafts';
import { MIN_IDLE_DAYS } from './trackingRows';
import { trackingSlice } from './trackingSlice';

const RoutePanels = createLazyComponent(async () => (await import('../rows/trackingRowViews')).RoutePanels);
const TrackingDetails = createLazyComponent(async () => (await import('../rows/trackingRowViews')).TrackingDetails);

/** The panels on a route's card that buttons open and close. */
type Panel = 'isTimelineOpen' | 'isPositionOpen' | 'areBordersOpen';

const callDriver: CardAction = {
  name: 'call',
  label: 'Call Driver',
  run: (_list, row) => void confirmAndCallAssignedDriver(row),
};
const writeToDriver: CardAction = {
  name: 'whatsapp',
  label: 'WhatsApp Driver',
  run: (_list, row) => void confirmAndWhatsAppAssignedDriver(row),
};
const toggles: Readonly<Record<Panel, CardAction['run']>> = {
  isTimelineOpen: toggle('isTimelineOpen'),
  isPositionOpen: toggle('isPositionOpen'),
  areBordersOpen: toggle('areBordersOpen'),
};

function toggle(panel: Panel): CardAction['run'] {
  return (list, row) => {
    const routeId = trackingRouteId(row);
    const change: RouteDraft = { [panel]: !getRouteDraft(list, routeId)[panel] };
    changeRouteDraft(list, routeId, change);
  };
}

/** These facts are already in the line below the title. */
const IN_GLANCE = /^(Stage|Idle):/;

/**
 * `brief` says where the route leads, and for which customer. `more` has the other facts, which only expanded cards
 * show.
 */
const factsOf = memoizeByObject((row: JsonRecord) => {
  const way = joinFilled([readOpenRouteGoReturnLabel(row), readRouteFromToCorridor(row)], ' · ');
  const brief = trackingCardFactLines(row, true);
  const isSaid = (line: string) => brief.includes(line);
  // Compact cards cut off the end, so customer and driver come early.
  const people = ['Customer:', 'Driver:'].flatMap((label) => brief.filter((line) => line.startsWith(label)));
  const others = brief.filter((line) => !people.includes(line) && !IN_GLANCE.test(line));
  return {
    brief: joinFilled([way, ...people, ...others], ' · '),
    more: joinFilled(
      trackingCardFactLines(row).filter((line) => !isSaid(line)),
      ' · ',
    ),
  };
});

export const trackingCard: CardDefinition = {
  header(row, list) {
    const { liveFleet, liveFleetStatus } = list.read(trackingSlice);
    const { brief, more } = factsOf(row);
    return {
      subtitleAfterPrimary: trackingHeadline(row, liveFleet),
      subtitleTone: 'main',
      secondary: joinFilled([brief, ...trackingLines(row, liveFleet, liveFleetStatus)], '\n'),
      meta: more,
      ...panelActions(row, list),
    };
  },
  isUrgent: (row) => trackingIdleDays(row) >= MIN_IDLE_DAYS,
  buttons: 2,
  // The second line has the speed and time of the last GPS signal.
  hasTwoFactLines: true,
  panel: OpenPanels,
  details: TrackingDetails,
};

/** Staff update positions all day, so this button is on the card itself. Rows without an id can't be changed. */
function panelActions(row: JsonRecord, list: OpenList): Pick<CardHeader, 'actions' | 'moreActions'> {
  const contacts = [callDriver, writeToDriver];
  const routeId = trackingRouteId(row);
  if (!routeId) return { actions: [], moreActions: contacts };
  const { isPositionOpen, areBordersOpen, isTimelineOpen } = getRouteDraft(list, routeId);
  const position: CardAction = {
    name: 'position',
    run: toggles.isPositionOpen,
    label: isPositionOpen ? 'Hide position' : 'Update position',
  };
  const borders: CardAction = {
    name: 'borders',
    run: toggles.areBordersOpen,
    label: areBordersOpen ? 'Hide border' : 'Add border',
  };
  const timeline: CardAction = {
    name: 'timeline',
    run: toggles.isTimelineOpen,
    label: isTimelineOpen ? 'Hide stages' : 'Stages',
    spoken: isTimelineOpen ? 'Hide the stage timeline' : 'Stage timeline and auto-update',
  };
  const { canMutate } = list.getSetup().rights;
  return {
    actions: canMutate ? [position] : [],
    moreActions: [...(canMutate ? [borders] : []), timeline, ...contacts],
  };
}

function OpenPanels({ row }: RowViewProps) {
  const isOpen = useListState((list) => {
    const { isTimelineOpen, isPositionOpen, areBordersOpen } = getRouteDraft(list, trackingRouteId(row));
    return Boolean(isTimelineOpen || isPositionOpen || areBordersOpen);
  });
  return isOpen && <RoutePanels row={row} />;
}
