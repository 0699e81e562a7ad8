import { StyleSheet, Text } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readOpenRouteGoReturnLabel } from '@/records/routes/routeTypes';
import { readRouteFromToCorridor } from '@/records/tracking/trackingFacts';
import { trackingLines } from '@/records/tracking/trackingLines';
import { trackingIdleDays } from '@/records/tracking/trackingSummary';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardPlaces, RowViewProps } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import { wholeFacts } from '@/resource-list/frame/wholeFacts';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { trackingCardFactLines } from '../records/trackingSummaryLines';
import { confirmAndCallAssignedDriver, confirmAndWhatsAppAssignedDriver } from '../rows/driverContactActions';
import { changeRouteDraft, type RouteDraft, routeDraft, trackingRouteId } from '../rows/routeDrafts';
import { IDLE_DAYS } from './trackingRows';
import { trackingSlice } from './trackingSlice';

const RoutePanels = lazyPart(async () => (await import('../rows/trackingRowViews')).RoutePanels);
const TrackingDetails = lazyPart(async () => (await import('../rows/trackingRowViews')).TrackingDetails);

/** Which panel of the route a button opens and closes. */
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
    const change: RouteDraft = { [panel]: !routeDraft(list, routeId)[panel] };
    changeRouteDraft(list, routeId, change);
  };
}

/** Whose route it is and where it leads; and what else is recorded, for whoever looks at the expanded cards. */
const factsOf = oncePer((row: JsonRecord) => {
  const way = joinFilled([readOpenRouteGoReturnLabel(row), readRouteFromToCorridor(row)], ' · ');
  const brief = trackingCardFactLines(row, true);
  const isSaid = (line: string) => brief.includes(line);
  return {
    brief: joinFilled([way, ...brief.filter((line) => !isTooLongIdle(row, line))], ' · '),
    more: joinFilled(
      trackingCardFactLines(row).filter((line) => !isSaid(line)),
      ' · ',
    ),
  };
});

/** It has a line of its own. */
function isTooLongIdle(row: JsonRecord, line: string): boolean {
  return line.startsWith('Idle:') && trackingIdleDays(row) >= IDLE_DAYS;
}

export const trackingCard: CardPlaces = {
  header(row, list) {
    const { liveFleet, liveFleetStatus } = list.read(trackingSlice);
    const lines = trackingLines(row, liveFleet, liveFleetStatus);
    // What the tracker and the server say stands together, and what staff have posted begins the next column.
    return {
      subtitleAfterPrimary: joinFilled(lines.slice(0, -1), '\n'),
      secondary: joinFilled([lines.at(-1), factsOf(row).brief], '\n'),
      meta: '',
      actions: [callDriver, writeToDriver, ...panelActions(row, list)],
    };
  },
  isUrgent: (row) => trackingIdleDays(row) >= IDLE_DAYS,
  note: FurtherFacts,
  panel: OpenPanels,
  details: TrackingDetails,
};

/** A row without an id can't be written, and has no timeline. */
function panelActions(row: JsonRecord, list: OpenList): readonly CardAction[] {
  const routeId = trackingRouteId(row);
  if (!routeId) return [];
  const { isPositionOpen, areBordersOpen, isTimelineOpen } = routeDraft(list, routeId);
  const writing = [
    {
      name: 'position',
      run: toggles.isPositionOpen,
      label: isPositionOpen ? 'Hide position' : 'Update position',
    },
    { name: 'borders', run: toggles.areBordersOpen, label: areBordersOpen ? 'Hide border' : 'Add border' },
  ];
  return [
    {
      name: 'timeline',
      run: toggles.isTimelineOpen,
      label: isTimelineOpen ? 'Hide stages' : 'Stages',
      spoken: isTimelineOpen ? 'Hide the stage timeline' : 'Stage timeline and auto-update',
    },
    ...(list.opening().rights.canMutate ? writing : []),
  ];
}

function OpenPanels({ row }: RowViewProps) {
  const isOpen = useListState((list) => {
    const { isTimelineOpen, isPositionOpen, areBordersOpen } = routeDraft(list, trackingRouteId(row));
    return Boolean(isTimelineOpen || isPositionOpen || areBordersOpen);
  });
  return isOpen && <RoutePanels row={row} />;
}

function FurtherFacts({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const isExpanded = useListState((list) => list.read(viewSlice).viewMode === 'expanded');
  const days = trackingIdleDays(row);
  const { more } = factsOf(row);
  return (
    <>
      {isExpanded && more !== '' && <Text style={styles.facts}>{wholeFacts(more)}</Text>}
      {days >= IDLE_DAYS && <Text style={styles.idle}>{`Idle: ${days} days`}</Text>}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    facts: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    idle: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.danger },
  });
