/*
 * Lists the borders of a route, with fields for when the truck left a border and a form for adding
 * the next one. It holds no typed text itself: changes go out through onDraft and come back in the
 * draft. Dates that weren't typed default to the current business day at render time. Both kinds
 * of save pass through the same check of date and time, and the callbacks run only if it succeeds.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { showAlert } from '@/platform/dialogs';
import { combineStageInput, formatStageClock } from '@/records/tracking/stageClock';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { TrackingBorderRow } from '../records/trackingStages';
import { parseDateTimeDraft } from './parseDateTimeDraft';
import type { DateTimeDraft, RouteDraft } from './routeDrafts';
import { WhenFields } from './WhenFields';

interface TrackingBordersPanelProps {
  readonly borders: readonly TrackingBorderRow[];
  /**
   * Departures are kept by border id, so several borders can have unsaved times at once. The
   * crossing is the single border being added.
   */
  readonly draft: Pick<RouteDraft, 'crossing' | 'departures'>;
  onDraft(change: Pick<RouteDraft, 'crossing' | 'departures'>): void;
  readonly busy: boolean;
  /** The border that is being saved: its id, or "new". */
  readonly running: string;
  /**
   * Receives a trimmed name that isn't empty, and a time that has passed the parser.
   */
  onAdd(name: string, arriveAt: string): void;
  onDepart(borderId: string, departAt: string): void;
}

/**
 * Tapping a name stores it in capitals, while the chip compares in lower case without outer
 * spaces. So "TUNDUMA" from a tap and "tunduma " from the keyboard both mark the Tunduma chip.
 */
const NAMES = ['Tunduma', 'Kasumbalesa', 'Nakonde', 'Rusumo'] as const;

export function TrackingBordersPanel({
  borders,
  draft,
  onDraft,
  busy,
  running,
  onAdd,
  onDepart,
}: TrackingBordersPanelProps) {
  const styles = useStyles(buildStyles);
  const today = useCurrentDay(businessDay);
  const { crossing = {}, departures = {} } = draft;
  const { name = '' } = crossing;
  // Today is a fallback for display and sending and isn't written to the draft, so an untouched
  // date follows the day. Using || means that a cleared date also returns to today.
  const arrival = { date: crossing.date || today, time: crossing.time };
  // Spreads the old crossing first, so a change of the time keeps the name and date. WhenFields
  // reports just the part that changed.
  const typeCrossing = (change: typeof crossing) => onDraft({ crossing: { ...crossing, ...change } });

  const add = () => {
    // The name is checked before the time, so the user sees one message at a time. A name of
    // spaces counts as empty.
    if (name.trim() === '') void showAlert('Border name', 'Type the border, or tap one of the names.');
    else withWhen(arrival, (arriveAt) => onAdd(name.trim(), arriveAt));
  };

  return (
    <View style={styles.panel}>
      <Text role="heading" style={styles.title}>
        Borders
      </Text>
      <Text style={styles.hint}>Each added border is kept. Time is optional (Tanzania time).</Text>
      {borders.length === 0 && <Text style={styles.text}>No border posted yet.</Text>}
      {borders.map((border, place) => {
        // The typed departure for this border, with today as its date until another is chosen. The
        // fields below spread the whole departures map again, which keeps the entries of the other
        // borders.
        const left = { date: departures[border.id]?.date || today, time: departures[border.id]?.time };
        // The form for leaving is drawn while the border has no departure date and does have an
        // id. The id is needed to store the draft and to send the save; a border without one is
        // still listed, with its position as the key.
        return (
          <View key={border.id || place} style={styles.border}>
            <Text style={styles.text}>
              <Text style={styles.name}>{`${place + 1}. ${border.name}`}</Text>
              {` · Arrived ${whenOf(border.arrive, border.arriveTime)}`}
              {border.depart !== '' && ` · Left ${whenOf(border.depart, border.departTime)}`}
            </Text>
            {border.depart === '' && border.id !== '' && (
              <View style={styles.leaving}>
                <WhenFields
                  label="Left"
                  when={left}
                  disabled={busy}
                  onChange={(change) =>
                    onDraft({
                      departures: { ...departures, [border.id]: { ...departures[border.id], ...change } },
                    })
                  }
                />
                <ActionButton
                  label="Left"
                  accessibilityLabel={`Save when the truck left ${border.name}`}
                  tone="plain"
                  busy={running === border.id}
                  disabled={busy}
                  onPress={() => withWhen(left, (departAt) => onDepart(border.id, departAt))}
                />
              </View>
            )}
          </View>
        );
      })}
      <FormTextField
        placeholder="Border name"
        value={name}
        onChangeText={(text) => typeCrossing({ name: text })}
        autoCapitalize="characters"
        editable={!busy}
      />
      <View role="group" aria-label="Common borders" style={styles.names}>
        {NAMES.map((known) => (
          <FilterChip
            key={known}
            label={known}
            selected={known.toLowerCase() === name.trim().toLowerCase()}
            onPress={() => !busy && typeCrossing({ name: known.toUpperCase() })}
          />
        ))}
      </View>
      <WhenFields label="Arrived" when={arrival} disabled={busy} onChange={typeCrossing} />
      <ActionButton
        isPressedByEnter
        label="Add this border"
        accessibilityLabel={running === 'new' ? 'Saving…' : undefined}
        busy={running === 'new'}
        disabled={busy}
        onPress={add}
        style={styles.add}
      />
    </View>
  );
}

/**
 * Tries the formatted date and time first, then the date as it came, then a dash. A date that
 * can't be formatted is therefore still visible.
 */
function whenOf(date: string, time: string): string {
  return formatStageClock(combineStageInput(date, time)) || date || '—';
}

/**
 * Shared by adding and leaving. A null from the parser shows the message and skips send, so the
 * callers don't have to handle a failed parse.
 */
function withWhen(when: DateTimeDraft, send: (at: string) => void): void {
  const at = parseDateTimeDraft(when);
  if (at === null) void showAlert('Time', 'Use Tanzania time as HH:MM, or leave the time blank.');
  else send(at);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.ink },
    name: { fontWeight: '700' },
    border: { gap: PREMIUM_SPACE.sm, paddingBottom: PREMIUM_SPACE.sm, borderBottomWidth: 1, borderColor: palette.line },
    leaving: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
    names: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
    add: { alignSelf: 'flex-start' },
  });
