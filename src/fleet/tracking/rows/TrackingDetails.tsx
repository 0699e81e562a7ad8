/*
 * Shows the details of a tracking row: some facts, the tracking summary if it has lines, and then
 * a part that depends on the right to write. Users with that right get the milestone forms, the
 * two free texts and the route status buttons; others get the current place and stage as text. The
 * parts that write share the draft and the running action of the route through the list state. One
 * sending flag disables the save buttons together, and the name of the running action decides
 * which one looks busy.
 */
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { trackingStayHeadline } from '@/records/tracking/gpsStay';
import { readTrackingCurrentLocationDefault, readTrackingRouteStageName } from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { FactLines } from '@/resource-list/frame/FactLines';
import { readCardHeader } from '@/resource-list/frame/readCardHeader';
import { formatRowFacts } from '@/resource-list/labels/formatRowFacts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { type RouteStatusAction, runListRouteStatusAction } from '../list/routeStatusActions';
import type { TrackingMilestone } from '../records/trackingStages';
import { trackingSummaryLines } from '../records/trackingSummaryLines';
import { changeRouteDraft, getRouteDraft, getRunningRouteAction, trackingRouteId } from './routeDrafts';
import { StageDateBlock } from './StageDateBlock';
import { updateRouteBorderText, updateRouteStageText } from './trackingWrites';

/**
 * Sets the order of the forms on the screen. The names are also the keys by which StageDateBlock
 * finds its titles, draft and running action.
 */
const MILESTONES: readonly TrackingMilestone[] = [
  'loading_start',
  'loading_end',
  'departure',
  'arrive',
  'offloading_start',
  'offloading_end',
];
/**
 * The action is sent to runListRouteStatusAction and also compared with the running action, so the
 * same word has to be used for both or the button won't look busy.
 */
const STEPS: readonly { readonly action: RouteStatusAction; readonly label: string }[] = [
  { action: 'start', label: 'Start Route' },
  { action: 'close', label: 'Close Route' },
  { action: 'fail', label: 'Fail Route' },
];

export function TrackingDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const routeId = trackingRouteId(row);
  // Chooses between two separate components, so the hooks and buttons for writing don't exist at
  // all for a view-only user.
  const mayWrite = useListState((list) => list.getSetup().rights.canMutate);
  // Takes the first two facts and joins them to one string. Strings compare by value, while slice
  // gives a new array at each call, which would look like a change even when the facts are the
  // same. The lines are split again below.
  const general = useListState((list) => formatRowFacts(row, readCardHeader(list, row)).slice(0, 2).join('\n'));
  const summary = trackingSummaryLines(row);
  // The route reference is left out if it looks like a UUID, since that tells the reader nothing.
  // An id such as "R-104" gives "Route Ref: R-104". The truck line is kept without a number and
  // shows "-".
  const facts = [
    ...general.split('\n'),
    `Truck: ${readTruckNumber(row) || '-'}`,
    ...(looksLikeUuid(routeId) ? [] : [`Route Ref: ${routeId || '-'}`]),
  ];
  return (
    <View style={styles.details}>
      <FactLines facts={facts} />
      {summary.length > 0 && (
        <View style={styles.summary}>
          <Text role="heading" style={styles.heading}>
            Tracking summary
          </Text>
          <FactLines facts={summary} />
        </View>
      )}
      {mayWrite ? <Recording row={row} /> : <Reading row={row} />}
    </View>
  );
}

function Reading({ row }: { readonly row: Row }) {
  const styles = useStyles(buildStyles);
  // The headline of the stay comes first, then the default location, then a dash. An empty string
  // counts as missing at both steps.
  const place = trackingStayHeadline(row) || readTrackingCurrentLocationDefault(row) || '—';
  return (
    <>
      <FactLines facts={[`Current location: ${place}`, `Current stage: ${readTrackingRouteStageName(row) || '—'}`]} />
      <Text style={styles.hint}>Your role is view-only; route stage and status changes are hidden.</Text>
    </>
  );
}

/**
 * Groups the controls for writing. The text at the top shows the last posted place for reference;
 * posting a place isn't done in this component.
 */
function Recording({ row }: { readonly row: Row }) {
  const styles = useStyles(buildStyles);
  return (
    <>
      <Text style={styles.hint}>
        {`Post the place from the card above. Last posted: ${readTrackingCurrentLocationDefault(row) || '—'}`}
      </Text>
      <Text role="heading" style={styles.heading}>
        Save each stage
      </Text>
      <Text style={styles.hint}>
        Loading, departure, arrive, and offloading can each be saved again, including a stage that is already done. Time
        is optional and uses Tanzania time. 00:00 is midnight when you enter it. A date already saved without a clock
        stays a date.
      </Text>
      <Text style={styles.stage}>
        {'Current route stage: '}
        <Text style={styles.strong}>{readTrackingRouteStageName(row) || '—'}</Text>
      </Text>
      <View style={styles.blocks}>
        {MILESTONES.map((milestone) => (
          <StageDateBlock key={milestone} row={row} milestone={milestone} />
        ))}
      </View>
      <RouteTexts row={row} />
      <LifeCycle row={row} />
    </>
  );
}

/**
 * Two independent texts, each with its own button and its own draft field. The buttons pass the
 * list and the row but not the text, which has been put in the draft by onChangeText.
 */
function RouteTexts({ row }: { readonly row: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const routeId = trackingRouteId(row);
  // Reads the whole draft because both stage and border are needed.
  const draft = useListState((open) => getRouteDraft(open, routeId));
  const running = useListState((open) => getRunningRouteAction(open, routeId));
  const busy = useListState(isSending);
  // The fields use ?? for the draft, so text the user has deleted stays deleted and the saved
  // value doesn't jump back. Behind it, the border uses || between border_name and border: if
  // border_name is empty and border is "Rusumo", the field starts with "Rusumo".
  return (
    <View style={styles.blocks}>
      <View style={styles.text}>
        <FormTextField
          label="Current Stage"
          value={draft.stage ?? fieldText(row.current_stage)}
          onChangeText={(stage) => changeRouteDraft(list, routeId, { stage })}
          editable={!busy}
        />
        <ActionButton
          label="Update Stage"
          accessibilityLabel={running === 'update stage' ? 'Saving Stage...' : undefined}
          tone="plain"
          busy={running === 'update stage'}
          disabled={busy}
          onPress={() => void updateRouteStageText(list, row)}
        />
      </View>
      <View style={styles.text}>
        <FormTextField
          label="Border"
          value={draft.border ?? (fieldText(row.border_name) || fieldText(row.border))}
          onChangeText={(border) => changeRouteDraft(list, routeId, { border })}
          editable={!busy}
        />
        <ActionButton
          label="Update Border"
          accessibilityLabel={running === 'update border' ? 'Saving Border...' : undefined}
          tone="plain"
          busy={running === 'update border'}
          disabled={busy}
          onPress={() => void updateRouteBorderText(list, row)}
        />
      </View>
    </View>
  );
}

/**
 * Offers start, close and fail whatever the current stage is; the row's status isn't looked at
 * here.
 */
function LifeCycle({ row }: { readonly row: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  // Also holds the actions of the other parts, such as 'update stage'. None of these buttons then
  // looks busy, but busy below still disables them.
  const running = useListState((open) => getRunningRouteAction(open, trackingRouteId(row)));
  const busy = useListState(isSending);
  return (
    <View style={styles.steps}>
      {STEPS.map(({ action, label }) => (
        <ActionButton
          key={action}
          label={label}
          tone={action === 'fail' ? 'danger' : 'plain'}
          busy={running === action}
          disabled={busy}
          onPress={() => void runListRouteStatusAction(list, row, action)}
        />
      ))}
    </View>
  );
}

/**
 * The blocks style serves both the milestone forms and the free texts. Items wrap to a new line
 * when their basis no longer fits, and maxWidth stops a lone item from filling a wide screen.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.sm },
    summary: { padding: PREMIUM_SPACE.md, borderRadius: 12, backgroundColor: palette.canvas },
    heading: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    stage: {
      alignSelf: 'flex-start',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      borderRadius: 8,
      overflow: 'hidden',
      fontSize: PREMIUM_TYPE.meta,
      color: palette.ink,
      backgroundColor: palette.accentSoft,
    },
    strong: { fontWeight: '700' },
    blocks: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    text: { flexGrow: 1, flexBasis: 280, maxWidth: 420, gap: PREMIUM_SPACE.sm },
    steps: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });
