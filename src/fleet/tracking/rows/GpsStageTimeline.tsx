/*
 * Draws the recorded stages of a route and the state of its GPS auto-update from props alone, and
 * reports presses through callbacks. The status chooses the label, the colour, the explaining
 * sentence and the control: a button if the status is known and a switch handler was passed,
 * otherwise a coloured text. An unknown status also brings a retry button. A press hands the
 * wanted value to the caller, and the label changes when a new status arrives in the props. The
 * events become stacked lines on a compact layout and a table on a wider one.
 */
import { StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { codeToWords } from '@/core/text/codeToWords';
import { PREMIUM_CHROME, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { type GpsAutoUpdateStatus, gpsAutoStatusLabel, type RouteStageEvent } from '../records/gpsAutoUpdate';

interface GpsStageTimelineProps {
  readonly gpsAutoStatus: GpsAutoUpdateStatus;
  /**
   * May be empty; the locked sentence then speaks of a staff correction instead of giving a
   * reason.
   */
  readonly lockReason: string;
  readonly timeline: readonly RouteStageEvent[];
  /** The stages that only staff may confirm. */
  readonly confirmationOnly: readonly string[];
  /**
   * Marks the switch itself as working, while disabled blocks it. They are separate because the
   * caller can block the switch during another save, when this one isn't the one running.
   */
  readonly busy: boolean;
  readonly disabled: boolean;
  /** Why the last change of the switch failed. */
  readonly error: string;
  /** If this is missing, the user can see the switch but not change it. */
  onSwitch?(isOn: boolean): void;
  /**
   * Called from the retry button, which is drawn just while the status is 'unavailable'.
   */
  onRetryStatus(): void;
}

const HINT =
  'GPS may confirm arrival/departure/crossing when Auto is ON. Customs, loaded/offloaded, payment and trip closure still need the right staff confirmation.';
const LOCKED = 'Turn Auto ON to unlock and save — label stays Locked until the server confirms.';
/**
 * The order has to match the object that StageEvents turns into cells. Headers and cells are
 * paired by position, so a change in one place alone would put texts under the wrong header.
 */
const COLUMNS = ['Stage', 'Place / side', 'Arrival', 'Departure', 'Duration', 'Source'] as const;

/** Shows the recorded stages of a route, and a switch that lets GPS record the next ones. */
export function GpsStageTimeline(props: GpsStageTimelineProps) {
  const { gpsAutoStatus, lockReason, timeline, confirmationOnly, busy, disabled, error, onSwitch, onRetryStatus } =
    props;
  const styles = useStyles(buildStyles);
  const label = gpsAutoStatusLabel(gpsAutoStatus);
  // Unknown is not the same as off. A press asks for the opposite of the current state, so there
  // must be a known state to start from: 'off' and 'locked' both ask for true, 'on' asks for
  // false, and 'unavailable' gets a text instead of the switch.
  const isUnknown = gpsAutoStatus === 'unavailable';
  return (
    <View role="group" aria-label="GPS stage timeline" style={styles.panel}>
      <Text role="heading" style={styles.title}>
        Stage timeline (HARBO)
      </Text>
      <Text style={styles.hint}>{HINT}</Text>
      <View style={styles.switch}>
        <Text style={styles.label}>Auto-update stages</Text>
        {isUnknown || !onSwitch ? (
          <Text style={[styles.state, styles[gpsAutoStatus]]}>{label}</Text>
        ) : (
          <ActionButton
            label={label}
            accessibilityLabel={`Auto-update: ${label}`}
            busy={busy}
            disabled={disabled}
            onPress={() => onSwitch(gpsAutoStatus !== 'on')}
            style={[styles.button, styles[gpsAutoStatus]]}
          />
        )}
        {isUnknown && (
          <ActionButton
            label="Retry"
            accessibilityLabel="Retry Auto-update status"
            tone="plain"
            onPress={onRetryStatus}
            style={styles.button}
          />
        )}
      </View>
      <Text style={[styles.hint, (isUnknown || gpsAutoStatus === 'locked') && styles.warning]}>
        {explain(gpsAutoStatus, lockReason)}
      </Text>
      {error !== '' && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {timeline.length === 0 ? (
        <Text style={[styles.hint, styles.none]}>
          No stage events yet. GPS history is not invented when samples are missing.
        </Text>
      ) : (
        <StageEvents timeline={timeline} />
      )}
      <Text style={styles.hint}>{`* Needs staff confirmation: ${confirmationOnly.map(codeToWords).join(', ')}`}</Text>
    </View>
  );
}

/**
 * Chooses the sentence below the switch. The caller of this function colours it as a warning for
 * 'locked' and 'unavailable'.
 */
function explain(status: GpsAutoUpdateStatus, lockReason: string): string {
  switch (status) {
    case 'on':
      return 'ON is saved. Engine may advance arrival/departure/crossing for this route.';
    case 'off':
      return 'OFF is saved on the route. GPS stage worker will not advance this trip.';
    case 'locked':
      // With the reason "Border corrected" the text starts "Locked: Border corrected. Turn Auto
      // ON". The full stop is added here, so the reason should come without one.
      return lockReason ? `Locked: ${lockReason}. ${LOCKED}` : `Locked after staff correction. ${LOCKED}`;
    // Takes 'unavailable' and whatever else isn't matched above, so an unexpected status reads as
    // not loaded and never as OFF.
    default:
      return 'Auto-update status did not load from the server. This is not OFF. Retry, then confirm ON only after save.';
  }
}

/**
 * Gets at least one event, because the parent shows its own text for an empty timeline.
 */
function StageEvents({ timeline }: Pick<GpsStageTimelineProps, 'timeline'>) {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  // Events may have the same texts, so their position is the key.
  const events = timeline.map((event, place) => ({ ...event, key: `${place}` }));
  // There is no header row in this layout, so the words Arrival and Departure are written into the
  // line itself.
  if (isCompact) {
    return events.map(({ key, stage, place, arrival, departure, duration, source }) => (
      <View key={key} style={styles.event}>
        <Text style={styles.text}>
          <Text style={styles.strong}>{stage}</Text>
          {` · ${place}`}
        </Text>
        <Text style={styles.hint}>
          {joinFilled([`Arrival ${arrival}`, `Departure ${departure}`, duration, source], ' · ')}
        </Text>
      </View>
    ));
  }
  // Object.entries keeps the order in which the keys are written, and this gives the cells their
  // column order. The literal also leaves out the added key, which would otherwise become a
  // seventh cell.
  return (
    <View role="table" aria-label="Stages">
      <View role="row" style={styles.row}>
        {COLUMNS.map((column) => (
          <Text key={column} role="columnheader" style={[styles.hint, styles.cell, styles.strong]}>
            {column}
          </Text>
        ))}
      </View>
      {events.map(({ key, stage, place, arrival, departure, duration, source }) => (
        <View key={key} role="row" style={[styles.row, styles.event]}>
          {Object.entries({ stage, place, arrival, departure, duration, source }).map(([name, text]) => (
            <Text key={name} role="cell" style={[styles.text, styles.cell]}>
              {text}
            </Text>
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * The names on, off, locked and unavailable are status values, looked up as styles[gpsAutoStatus].
 * Renaming one of them here without the status takes the background from the white label.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.xs },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    switch: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    button: { minHeight: 44, minWidth: 76, paddingVertical: PREMIUM_SPACE.xs },
    state: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 5,
      borderRadius: 999,
      overflow: 'hidden',
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '700',
      color: '#FFFFFF',
    },
    on: { backgroundColor: '#0F7A4A' },
    off: { backgroundColor: '#475569' },
    locked: { backgroundColor: PREMIUM_CHROME.warning },
    unavailable: { backgroundColor: '#64748B' },
    warning: { color: palette.warning },
    error: { fontSize: PREMIUM_TYPE.meta, color: palette.danger },
    none: { fontStyle: 'italic' },
    event: { paddingVertical: 5, borderTopWidth: 1, borderTopColor: palette.line },
    row: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    cell: { flex: 1 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.ink },
    strong: { fontWeight: '700' },
  });
