/*
 * Lets the user set the date and time of one milestone of a route. What is shown is put together
 * from the typed draft, the saved summary of the row and the current business day, in that order.
 * Typing changes the draft in the list state, and saving parses the combined value, so a press
 * without any typing sends what the fields show. The milestone name is the key for the titles, the
 * draft and the running action alike.
 */
import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { showAlert } from '@/platform/dialogs';
import { readStageClock } from '@/records/tracking/stageClock';
import { trackingSummaryRecord } from '@/records/tracking/trackingSummary';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TrackingMilestone } from '../records/trackingStages';
import { parseDateTimeDraft } from './parseDateTimeDraft';
import {
  changeRouteDraft,
  type DateTimeDraft,
  getRouteDraft,
  getRunningRouteAction,
  trackingRouteId,
} from './routeDrafts';
import { recordTrackingMilestone, TRACKING_MILESTONES } from './trackingWrites';
import { WhenFields } from './WhenFields';

interface StageDateBlockProps {
  readonly row: Row;
  readonly milestone: TrackingMilestone;
}

/** The form for the time when a stage began or ended. It starts with the saved time. */
export function StageDateBlock({ row, milestone }: StageDateBlockProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const today = useCurrentDay(businessDay);
  const routeId = trackingRouteId(row);
  // Undefined until something is typed for this milestone, and the saved values show through until
  // then.
  const draft = useListState((open) => getRouteDraft(open, routeId).milestones?.[milestone]);
  const isRunning = useListState((open) => getRunningRouteAction(open, routeId) === milestone);
  const busy = useListState(isSending);
  const { title, hint, field } = TRACKING_MILESTONES[milestone];
  const summary = trackingSummaryRecord(row);
  // The field from TRACKING_MILESTONES is a prefix: the summary is read at that prefix plus _date,
  // _time and _when.
  const saved = savedWhen(summary?.[`${field}_date`], summary?.[`${field}_time`]);
  const savedText = fieldText(summary?.[`${field}_when`]);
  // The two fallbacks differ on purpose. An empty date goes on to the saved one and then to today,
  // so there is a date to send. An empty time is kept: with 08:30 saved, an untouched field shows
  // 08:30, but a cleared one stays '' and saves the date only.
  const when = { date: draft?.date || saved.date || today, time: draft?.time ?? saved.time };

  const change = (typed: DateTimeDraft) => {
    // Reads the latest draft and spreads it at both levels. Without this, typing a time would drop
    // the typed date, and typing in one block would drop the drafts of the others.
    const { milestones } = getRouteDraft(list, routeId);
    changeRouteDraft(list, routeId, {
      milestones: { ...milestones, [milestone]: { ...milestones?.[milestone], ...typed } },
    });
  };
  const save = () => {
    // Null means the input can't be read as a date and time. The user then gets a message, nothing
    // is sent and the draft stays as typed.
    const at = parseDateTimeDraft(when);
    if (at !== null) void recordTrackingMilestone(list, row, milestone, at);
    else void showAlert('Time', 'Use Tanzania time as HH:MM, or leave the time blank to save the date only.');
  };

  // Saving is also blocked when the route id is empty, as there is no route to save to.
  return (
    <View role="group" aria-label={title} style={styles.block}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.hint}>{savedText ? `${hint} · Saved ${savedText}` : hint}</Text>
      <WhenFields label="Date" when={when} disabled={busy} onChange={change} />
      <ActionButton
        label={`Save ${title}`}
        accessibilityLabel={isRunning ? 'Saving...' : undefined}
        tone="plain"
        busy={isRunning}
        disabled={busy || routeId === ''}
        onPress={save}
      />
    </View>
  );
}

/** The server sends the time in its own field or with the date. We need both, because the next save sends it again. */
function savedWhen(date: unknown, time: unknown): Required<DateTimeDraft> {
  // The date value may carry a clock too. A filled time field wins over it; if that field is empty
  // and the date holds 08:30, the result is 08:30. Missing parts become '' and never undefined,
  // which the return type requires.
  const clock = readStageClock(date);
  return { date: clock?.date ?? '', time: fieldText(time) || (clock?.time ?? '') };
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: {
      flexGrow: 1,
      flexShrink: 1,
      // Wide enough for a date and a time side by side.
      flexBasis: 316,
      maxWidth: 420,
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: 12,
    },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
  });
