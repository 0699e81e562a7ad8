import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { createLatestGate } from '@/core/actions/latestGate';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { foregroundState, onForegroundChange } from '@/platform/appState';
import { openRecordLink } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildDriverStyles } from '../driverStyles';

const POLL_MS = 60_000;

/** After a failed read: no old position passes for a live one. */
const OFFLINE = {
  movement: 'Offline',
  placeName: 'No tracker data',
  speedLabel: 'Speed not stored',
  lastGpsLabel: 'Last GPS not stored',
} satisfies JsonRecord;

const MOVEMENTS: ReadonlyMap<string, string> = new Map([
  ['Moving', 'Inasafiri'],
  ['Stopped', 'Imesimama'],
]);

interface Position {
  readonly reading: JsonRecord | null;
  readonly error: string;
}

/** Where the truck is, as its tracker says. */
export function DriverAssignedTruckCard({ token }: { readonly token: string }) {
  const styles = useStyles(buildDriverStyles);
  const { reading, error } = useTruckPosition(token);
  const link = fieldText(reading?.mapUrl);
  const movement = fieldText(reading?.movement) || 'Offline';
  return (
    <View role="group" aria-label="My truck location" style={[styles.card, layout.block]}>
      <Text style={styles.muted}>My truck location / Mahali gari langu lilipo</Text>
      {error !== '' && <Text style={styles.error}>{error}</Text>}
      {reading && (
        <>
          <Text style={styles.plate}>{fieldText(reading.plate) || '—'}</Text>
          <Text style={styles.text}>{fieldText(reading.placeName) || OFFLINE.placeName}</Text>
          <Text style={styles.text}>{fieldText(reading.speedLabel) || OFFLINE.speedLabel}</Text>
          <Text style={styles.text}>{`${movement} · ${MOVEMENTS.get(movement) ?? 'Offline'}`}</Text>
          <Text style={styles.text}>{fieldText(reading.lastGpsLabel) || OFFLINE.lastGpsLabel}</Text>
        </>
      )}
      {!reading && !error && <Text style={styles.text}>Loading tracker…</Text>}
      <Text style={styles.muted}>Tracker GPS. Si mahali pa simu ya dereva.</Text>
      {link !== '' && (
        <ActionButton
          tone="plain"
          icon="map"
          label="Open map / Fungua ramani"
          onPress={() => void openRecordLink(link).catch(() => {})}
        />
      )}
    </View>
  );
}

/** Asked once a minute while the app is in front, and at once when it comes back. */
function useTruckPosition(token: string): Position {
  const [position, setPosition] = useState<Position>({ reading: null, error: '' });
  useEffect(() => {
    const gate = createLatestGate();
    let timer: ReturnType<typeof setInterval> | undefined;

    async function read() {
      const pass = gate.enter();
      const next = await fetchAuthedResource('/tracking/assigned-truck', token).then(
        (reply) => ({ reading: isJsonRecord(reply) ? reply : null, error: '' }),
        (error: unknown) => ({ reading: OFFLINE, error: parseApiError(error, 'Tracker GPS could not be loaded.') }),
      );
      if (pass.current) setPosition(next);
    }
    function follow(isInFront: boolean) {
      clearInterval(timer);
      if (!isInFront) return;
      void read();
      timer = setInterval(read, POLL_MS);
    }

    follow(foregroundState() === 'active');
    const stop = onForegroundChange((state) => follow(state === 'active'));
    return () => {
      stop();
      clearInterval(timer);
      gate.close();
    };
  }, [token]);
  return position;
}

const layout = StyleSheet.create({ block: { gap: PREMIUM_SPACE.xs } });
