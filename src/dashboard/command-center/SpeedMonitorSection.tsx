import { useState } from 'react';
import { Text, View } from 'react-native';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { useStyles } from '@/core/theme/useStyles';
import { buildSetting } from '@/platform/buildConfig';
import type { SpeedMonitorPayload, SpeedMonitorSettings } from '@/records/command-center/payload';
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

export type SpeedTile = (typeof TILES)[number][1];

interface SpeedMonitorSectionProps {
  readonly data: SpeedMonitorPayload | undefined;
  readonly token: string;
  readonly selected: string | null;
  /** Called with null if the user presses the selected tile again. */
  onSelect(tile: SpeedTile | null): void;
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
  const unwatched = buildSetting('unwatchedTruck');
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

/** Starts with the saved settings. New data doesn't overwrite what the user has typed. */
function SettingsForm({ settings, token, onMessage, onSaved, onClose }: SettingsFormProps) {
  const styles = useStyles(createPremiumStyles);
  const [guard, isSaving] = useActionGuard();
  const [limit, setLimit] = useState(String(settings.speedLimitKmh ?? ''));
  const [start, setStart] = useState(settings.nightStart ?? '');
  const [end, setEnd] = useState(settings.nightEnd ?? '');
  const [limitError, setLimitError] = useState('');

  const save = async () => {
    onMessage('');
    const kmh = /^\d+([.,]\d+)?$/.test(limit.trim()) ? Number(limit.trim().replace(',', '.')) : 0;
    setLimitError(kmh > 0 ? '' : 'Enter the limit in km/h, such as 80.');
    if (kmh <= 0) return;
    const body = { speed_limit_kmh: kmh, night_start: start.trim(), night_end: end.trim() };
    try {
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
        value={limit}
        onChangeText={setLimit}
        keyboardType="number-pad"
        error={limitError}
        containerStyle={styles.field}
      />
      <FormTextField label="Night start" value={start} onChangeText={setStart} containerStyle={styles.field} />
      <FormTextField label="Night end" value={end} onChangeText={setEnd} containerStyle={styles.field} />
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
