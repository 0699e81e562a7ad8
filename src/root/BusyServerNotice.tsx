import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand/react';

import { busyWaits } from '@/core/http/busyWaits';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface BusyServerNoticeProps {
  /** Height of the device's status bar, or 0 if another banner is above this one. */
  readonly top: number;
}

/** Explains the delay while the server is too busy to answer. */
export function BusyServerNotice({ top }: BusyServerNoticeProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const seconds = useSecondsToNextTry();
  if (seconds === null) return null;
  return (
    <View style={[styles.notice, { paddingTop: top + 6 }]}>
      <Text role="status" style={styles.text}>
        {t('Mfumo wa ofisi umezidiwa kwa sasa.', 'The server is busy.')}
      </Text>
      {/* Outside the status message: screen readers would announce the new number every second. */}
      <Text style={styles.text}>
        {seconds > 0
          ? t(`Tutajaribu tena baada ya sekunde ${seconds}.`, `We'll try again in ${seconds} s.`)
          : t('Tunajaribu tena…', 'Trying again…')}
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
