import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand/react';

import { busyWaits } from '@/core/http/busyWaits';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface BusyServerNoticeProps {
  /** Of the device's status bar, where nothing else stands above. */
  readonly top: number;
}

/** Says why something takes so long while the server has no time for it. */
export function BusyServerNotice({ top }: BusyServerNoticeProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const seconds = useSecondsToNextTry();
  if (seconds === null) return null;
  return (
    <View style={[styles.notice, { paddingTop: top + 6 }]}>
      <Text role="status" style={styles.text}>
        {t('Ofisi ina kazi nyingi.', 'The server is busy.')}
      </Text>
      {/* Outside of what is announced: it changes every second. */}
      <Text style={styles.text}>
        {seconds > 0
          ? t(`Itaulizwa tena baada ya sekunde ${seconds}.`, `It will be asked again in ${seconds} s.`)
          : t('Inaulizwa tena…', 'Asking again…')}
      </Text>
    </View>
  );
}

function useSecondsToNextTry(): number | null {
  const end = useStore(busyWaits, (waits) => (waits.length > 0 ? Math.min(...waits.map((wait) => wait.end)) : null));
  const [seconds, setSeconds] = useState<number | null>(null);
  useEffect(() => {
    if (end === null) return;
    const tick = () => setSeconds(Math.max(0, Math.ceil((end - performance.now()) / 1000)));
    tick();
    const timer = setInterval(tick, 1000);
    return () => {
      clearInterval(timer);
      setSeconds(null);
    };
  }, [end]);
  return seconds;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    notice: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'center',
      columnGap: 4,
      paddingBottom: 6,
      paddingHorizontal: 12,
      backgroundColor: premiumPaint(palette, 'backgroundColor', '#FFF7ED'),
    },
    text: {
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      color: premiumPaint(palette, 'color', '#9A3412'),
    },
  });
