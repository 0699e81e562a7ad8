import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { readServerMessage } from '@/core/http/readServerMessage';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useOnView } from '@/core/navigation/useOnView';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getForegroundState, watchForegroundState } from '@/platform/appState';
import { openWebPage } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildDriverStyles } from '../driverStyles';

const POLL_MS = 60_000;

const MOVEMENTS: ReadonlyMap<string, string> = new Map([
  ['Moving', 'Inasafiri'],
  ['Stopped', 'Imesimama'],
]);

/** After a failed load, `reading` is null, so that an old position isn't shown as the current one. */
interface Position {
  readonly reading: JsonRecord | null;
  /** The server's reason why loading failed, which may be empty. Null after a success. */
  readonly failure: string | null;
}

/** Shows the truck's position, speed and movement, from its GPS tracker. */
export function DriverAssignedTruckCard({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { reading, failure } = useTruckPosition(token);
  const link = fieldText(reading?.mapUrl);
  const movement = fieldText(reading?.movement) || 'Offline';
  return (
    <View role="group" aria-label="My truck location" style={[styles.card, layout.block]}>
      <Text style={styles.muted}>My truck location / Mahali gari langu lilipo</Text>
      {failure !== null && (
        <Text style={styles.error}>
          {t('Hatukuweza kupata GPS ya lori.', failure || 'Tracker GPS could not be loaded.')}
        </Text>
      )}
      {(reading || failure !== null) && (
        <>
          <Text style={styles.plate}>{fieldText(reading?.plate) || '—'}</Text>
          <Text style={styles.text}>
            {fieldText(reading?.placeName) || t('Mahali hapajulikani', 'No tracker data')}
          </Text>
          <Text style={styles.text}>
            {fieldText(reading?.speedLabel) || t('Mwendo haujulikani', 'Speed not stored')}
          </Text>
          <Text style={styles.text}>
            {t(MOVEMENTS.get(movement) ?? 'Haipatikani', `${movement} · ${MOVEMENTS.get(movement) ?? 'Offline'}`)}
          </Text>
          <Text style={styles.text}>
            {fieldText(reading?.lastGpsLabel) || t('GPS ya mwisho haijulikani', 'Last GPS not stored')}
          </Text>
        </>
      )}
      {!reading && failure === null && (
        <Text style={styles.text}>{t('Inatafuta GPS ya lori…', 'Loading tracker…')}</Text>
      )}
      <Text style={styles.muted}>
        {t('GPS ya lori, si ya simu yako.', 'Tracker GPS. Si mahali pa simu ya dereva.')}
      </Text>
      {link !== '' && (
        <ActionButton
          tone="plain"
          icon="map"
          label="Open map / Fungua ramani"
          onPress={() => void openWebPage(link).catch(() => {})}
        />
      )}
    </View>
  );
}

/** Loads the position once a minute while the driver sees this screen, and immediately when they return to it. */
function useTruckPosition(token: string): Position {
  const [position, setPosition] = useState<Position>({ reading: null, failure: null });
  const isOnView = useOnView();
  useEffect(() => {
    if (!isOnView) return;
    const gate = createLatestRequestGuard();
    let timer: ReturnType<typeof setInterval> | undefined;

    let isReading = false;

    async function read() {
      // On a connection without answers, the requests would pile up and delay all others.
      if (isReading) return;
      isReading = true;
      const pass = gate.enter();
      const next = await fetchAuthedResource('/tracking/assigned-truck', token).then(
        (reply) => ({ reading: isJsonRecord(reply) ? reply : null, failure: null }),
        (error: unknown) => ({ reading: null, failure: readServerMessage(error) }),
      );
      isReading = false;
      if (pass.current) setPosition(next);
    }
    function follow(isInFront: boolean) {
      clearInterval(timer);
      if (!isInFront) return;
      void read();
      timer = setInterval(read, POLL_MS);
    }

    follow(getForegroundState() === 'active');
    const stop = watchForegroundState((state) => follow(state === 'active'));
    return () => {
      stop();
      clearInterval(timer);
      gate.close();
    };
  }, [token, isOnView]);
  return position;
}

const layout = StyleSheet.create({ block: { gap: PREMIUM_SPACE.xs } });
