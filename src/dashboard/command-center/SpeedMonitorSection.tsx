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
  /** Null when the selected tile was pressed again. */
  onSelect(tile: SpeedTile | null): void;
  /** The server's settings may have changed. */
  onSaved(): void;
}

/** Who drives too fast or by night, by limits that some users may change. */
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
    'The same moment as in the Daily fleet report: Moving/Stopped/Offline. Moving is a stored speed above 0 with a signal under 30 minutes. Stopped is a fresh signal with no speed. Offline is a signal older than 30 minutes, or no stored time.',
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

/** Opens with what is stored; what is typed stays while new figures arrive. */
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
      // It may have been saved all the same: the line above the form then says so.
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
