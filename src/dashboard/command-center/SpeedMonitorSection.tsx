import { useState } from 'react';
import { Text, View } from 'react-native';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { useStyles } from '@/core/theme/useStyles';
import {
  type FormPart,
  mergeFormWithLatest,
  requireLatestRecord,
  textPart,
} from '@/core/view-models/mergeFormWithLatest';
import { getBuildSetting } from '@/platform/buildConfig';
import {
  readCommandCenter,
  type SpeedMonitorPayload,
  type SpeedMonitorSettings,
} from '@/records/command-center/payload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { Counts } from './Count';
import { createPremiumStyles } from './commandCenterStyles';
import { LinkButton } from './LinkButton';
import { fleetCounts } from './presentedTruck';

const TILES = [
  ['Moving', 'moving'],
  ['Stopped', 'stopped'],
  ['Offline', 'offline'],
  ['Overspeed', 'overspeed'],
  ['Night', 'night'],
] as const;

export type SpeedMonitorTile = (typeof TILES)[number][1];

interface SpeedMonitorSectionProps {
  readonly data: SpeedMonitorPayload | undefined;
  readonly token: string;
  readonly selected: string | null;
  /** Called with null if the user presses the selected tile again. */
  onSelect(tile: SpeedMonitorTile | null): void;
  /** Called when the settings on the server may have changed. */
  onSaved(): void;
}

/** Trucks that drive too fast or at night. Some users can change the limits. */
export function SpeedMonitorSection({ data, token, selected, onSelect, onSaved }: SpeedMonitorSectionProps) {
  const styles = useStyles(createPremiumStyles);
  const [isEditing, setEditing] = useState(false);
  const [message, setMessage] = useState('');
  const settings = data?.settings;
  if (!settings) return null;
  const counts = fleetCounts(data);
  return (
    <View style={styles.block}>
      <Counts
        counts={TILES.map(([label, tile]) => ({
          label,
          tone: tile,
          value: counts[tile],
          selected: selected === tile,
          onPress: () => onSelect(selected === tile ? null : tile),
        }))}
      />
      <Text style={styles.hint}>{explanation(settings)}</Text>
      {settings.canEdit && (
        <LinkButton
          label={isEditing ? 'Hide settings' : 'Change limit and night hours'}
          accessibilityLabel={isEditing ? undefined : 'Change speed monitoring'}
          onPress={() => setEditing(!isEditing)}
        />
      )}
      {settings.canEdit && isEditing && (
        <SettingsForm
          settings={settings}
          token={token}
          onMessage={setMessage}
          onSaved={onSaved}
          onClose={() => setEditing(false)}
        />
      )}
      {message !== '' && (
        <Text role="status" style={styles.strong}>
          {message}
        </Text>
      )}
    </View>
  );
}

function explanation({ speedLimitKmh, nightStart, nightEnd }: SpeedMonitorSettings): string {
  const unwatched = getBuildSetting('unwatchedTruck');
  return [
    'Moving, Stopped and Offline show the same moment as the Daily fleet report. Moving: speed above 0. Stopped: speed 0. Offline: no GPS signal for 30 minutes.',
    `Overspeed and night are extra alerts${unwatched && ` and omit ${unwatched} only`}.`,
    `Limit ${speedLimitKmh ?? '—'} km/h · Night ${nightStart || '—'}–${nightEnd || '—'}`,
  ].join(' ');
}

interface SettingsFormProps {
  readonly settings: SpeedMonitorSettings;
  readonly token: string;
  onMessage(message: string): void;
  onSaved(): void;
  onClose(): void;
}

interface SpeedForm {
  readonly limit: string;
  readonly start: string;
  readonly end: string;
}

const SPEED_PARTS: readonly FormPart<SpeedForm>[] = [
  textPart('Speed limit km/h', 'limit'),
  textPart('Night start', 'start'),
  textPart('Night end', 'end'),
];

function speedForm({ speedLimitKmh, nightStart, nightEnd }: SpeedMonitorSettings): SpeedForm {
  return { limit: String(speedLimitKmh ?? ''), start: nightStart ?? '', end: nightEnd ?? '' };
}

async function loadSpeedForm(token: string): Promise<SpeedForm> {
  const reply = await requireLatestRecord(fetchAuthedResource('/command-center', token));
  const settings = readCommandCenter(reply)?.speedMonitor?.settings;
  if (!settings) throw new Error(LATEST_NOT_LOADED);
  return speedForm(settings);
}

/** 0 if the text isn't a speed. */
function parseLimit(text: string): number {
  return /^\d+([.,]\d+)?$/.test(text.trim()) ? Number(text.trim().replace(',', '.')) : 0;
}

/** Starts with the saved settings. New data doesn't overwrite what the user has typed. */
function SettingsForm({ settings, token, onMessage, onSaved, onClose }: SettingsFormProps) {
  const styles = useStyles(createPremiumStyles);
  const [guard, isSaving] = useActionGuard();
  const [opened, setOpened] = useState(() => speedForm(settings));
  const [typed, setTyped] = useState(opened);
  const [limitError, setLimitError] = useState('');
  const change = (fields: Partial<SpeedForm>) => setTyped({ ...typed, ...fields });

  const save = async () => {
    onMessage('');
    const isLimit = parseLimit(typed.limit) > 0;
    setLimitError(isLimit ? '' : 'Enter the limit in km/h, such as 80.');
    if (!isLimit) return;
    try {
      // The server replaces all settings, so a colleague's changes have to be among them.
      const latest = await loadSpeedForm(token);
      const { form, requireNoClash } = mergeFormWithLatest(SPEED_PARTS, { opened, typed, latest });
      setOpened(latest);
      setTyped((now) => mergeFormWithLatest(SPEED_PARTS, { opened, typed: now, latest }).form);
      requireNoClash();
      const { limit, start, end } = form;
      const body = { speed_limit_kmh: parseLimit(limit), night_start: start.trim(), night_end: end.trim() };
      await mutateAuthedResource('PUT', '/command-center/speed-monitor-settings', token, body);
      onClose();
      onMessage('Saved');
      onSaved();
    } catch (error) {
      onMessage(parseApiError(error, 'Could not save speed monitoring.'));
      // The settings may have been saved anyway. A reload shows them in the line above the form.
      if (isUnknownSaveStatus(error)) onSaved();
    }
  };

  return (
    <View style={styles.row}>
      <FormTextField
        label="Speed limit km/h"
        value={typed.limit}
        onChangeText={(limit) => change({ limit })}
        keyboardType="number-pad"
        error={limitError}
        containerStyle={styles.field}
      />
      <FormTextField
        label="Night start"
        value={typed.start}
        onChangeText={(start) => change({ start })}
        containerStyle={styles.field}
      />
      <FormTextField
        label="Night end"
        value={typed.end}
        onChangeText={(end) => change({ end })}
        containerStyle={styles.field}
      />
      <ActionButton
        isPressedByEnter
        label="Save"
        accessibilityLabel="Save speed monitoring"
        busy={isSaving}
        onPress={() => void guard(save)}
      />
    </View>
  );
}
