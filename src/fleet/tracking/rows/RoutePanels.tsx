/*
 * Shows the open panels of one route and connects them to the state of the list. The route id made
 * from the row finds the draft and the running action, and the draft says which panels are open
 * and what has been typed. Typing goes back into that draft through changeRouteDraft, and the new
 * draft flows down again as props. Saving calls a write function with the list and the row, while
 * the shared sending flag blocks the controls of the panels.
 */
import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { liveGpsIsFresh } from '@/records/gps/liveLocation';
import { pickLiveVehicleForTruck } from '@/records/gps/liveVehicleMatch';
import { readTrackingCurrentLocationDefault } from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { TrackingPositionComposer } from '@/ui/fleet/TrackingPositionComposer';

import { trackingSlice } from '../list/trackingSlice';
import { readGpsAutoUpdateStatus, readStaffConfirmedStages, readStageTimeline } from '../records/gpsAutoUpdate';
import { readTrackingBorderStage } from '../records/trackingStages';
import { GpsStageTimeline } from './GpsStageTimeline';
import {
  changeRouteDraft,
  getRouteDraft,
  getRunningRouteAction,
  type RouteDraft,
  trackingRouteId,
} from './routeDrafts';
import { TrackingBordersPanel } from './TrackingBordersPanel';
import {
  addTrackingBorder,
  postCurrentGpsPosition,
  postRoutePosition,
  saveBorderLeaveDate,
  setGpsAutoUpdate,
} from './trackingWrites';

export function RoutePanels({ row }: { readonly row: Row }) {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  // The draft is kept in the list state and not in this component, so typed text doesn't depend on
  // a panel staying mounted.
  const draft = useListState((list) => getRouteDraft(list, trackingRouteId(row)));
  const mayWrite = useListState((list) => list.getSetup().rights.canMutate);
  // The timeline can be opened without the right to write; the position and the borders need that
  // right as well as their open flag. Closed panels give false and are filtered out, so they leave
  // no empty box in the row.
  const panels = [
    draft.isTimelineOpen && <Timeline key="timeline" row={row} draft={draft} mayWrite={mayWrite} />,
    mayWrite && draft.isPositionOpen && <Position key="position" row={row} draft={draft} />,
    mayWrite && draft.areBordersOpen && <Borders key="borders" row={row} draft={draft} />,
  ].filter(Boolean);
  return (
    <View style={styles.panels}>
      {panels.map((panel, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the panel inside has its own key.
        <View key={place} style={[styles.panel, !isCompact && styles.beside]}>
          {panel}
        </View>
      ))}
    </View>
  );
}

interface PanelProps {
  readonly row: Row;
  readonly draft: RouteDraft;
}

/**
 * Without the right to write, onSwitch is undefined, and the timeline then shows the status as
 * text.
 */
function Timeline({ row, draft, mayWrite }: PanelProps & { readonly mayWrite: boolean }) {
  const list = useOpenList();
  // Names the action that runs for this route. The switch looks busy for 'auto-update' alone, but
  // it is disabled during any send that isSending reports.
  const running = useListState((open) => getRunningRouteAction(open, trackingRouteId(row)));
  const busy = useListState(isSending);
  return (
    <GpsStageTimeline
      gpsAutoStatus={readGpsAutoUpdateStatus(row)}
      lockReason={fieldText(row.gps_auto_lock_reason)}
      timeline={readStageTimeline(row)}
      confirmationOnly={readStaffConfirmedStages(row)}
      busy={running === 'auto-update'}
      disabled={busy}
      error={draft.autoUpdateError ?? ''}
      onSwitch={mayWrite ? (isOn) => void setGpsAutoUpdate(list, row, isOn) : undefined}
      onRetryStatus={() => void list.reload()}
    />
  );
}

/**
 * The place uses ?? so that a field the user has emptied stays empty. An undefined draft shows the
 * default location from the row, while '' shows ''.
 */
function Position({ row, draft }: PanelProps) {
  const list = useOpenList();
  const routeId = trackingRouteId(row);
  const busy = useListState(isSending);
  // Posting from GPS is offered if the live vehicle matched by this row's truck number has a fresh
  // position. The match is made against the live fleet in the tracking slice.
  const hasGps = useListState((open) =>
    liveGpsIsFresh(pickLiveVehicleForTruck(readTruckNumber(row), open.read(trackingSlice).liveFleet)),
  );
  return (
    <TrackingPositionComposer
      place={draft.position ?? readTrackingCurrentLocationDefault(row)}
      date={draft.positionDate ?? ''}
      onPlace={(position) => changeRouteDraft(list, routeId, { position })}
      onDate={(positionDate) => changeRouteDraft(list, routeId, { positionDate })}
      onSubmit={() => void postRoutePosition(list, row)}
      busy={busy}
      gpsAvailable={hasGps}
      onPostGps={() => void postCurrentGpsPosition(list, row)}
    />
  );
}

function Borders({ row, draft }: PanelProps) {
  const list = useOpenList();
  const routeId = trackingRouteId(row);
  const running = useListState((open) => getRunningRouteAction(open, routeId));
  const busy = useListState(isSending);
  // Waits for the result of the save, because the typed text may be cleared after a success and
  // not before.
  const add = async (name: string, arriveAt: string) => {
    // If the border couldn't be added, what the user has typed stays.
    if (await addTrackingBorder(list, row, name, arriveAt)) {
      // Read again after the wait, since the draft prop of this render may be out of date by now.
      // The new crossing holds the date alone: after adding "TUNDUMA" at 08:30, the name and time
      // are gone and the next border starts with the same date.
      const { crossing } = getRouteDraft(list, routeId);
      changeRouteDraft(list, routeId, { crossing: { date: crossing?.date } });
    }
  };
  // Action names are turned into what the panel expects: 'add border' becomes 'new' and 'leave 42'
  // becomes '42', which is compared with the border ids. Other actions pass through unchanged, and
  // no action here may share its name with a border id.
  return (
    <TrackingBordersPanel
      borders={readTrackingBorderStage(row).borders}
      draft={draft}
      onDraft={(change) => changeRouteDraft(list, routeId, change)}
      busy={busy}
      running={running === 'add border' ? 'new' : running.replace('leave ', '')}
      onAdd={(name, arriveAt) => void add(name, arriveAt)}
      onDepart={(borderId, departAt) => void saveBorderLeaveDate(list, row, borderId, departAt)}
    />
  );
}

/**
 * On wider layouts, beside replaces the full width of panel with a basis of 360, so panels share a
 * line while they fit and wrap when they don't.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panels: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: PREMIUM_SPACE.xl,
      rowGap: PREMIUM_SPACE.lg,
      marginHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.md,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    panel: { width: '100%' },
    beside: { width: 'auto', flexGrow: 1, flexShrink: 1, flexBasis: 360, maxWidth: 720 },
  });
