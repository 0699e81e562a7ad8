import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { wholeFacts } from './wholeFacts';

/** What an open record says of itself, such as "Bank: Benki ya Pwani"; on a desk several stand on a line. */
export function FactLines({ facts }: { readonly facts: readonly string[] }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={styles.facts}>
      {facts.map((fact) => {
        const [, label, value = fact, explained] = LABELLED.exec(fact) ?? [];
        return (
          <Text key={fact} selectable style={[styles.fact, label && styles.value, isWide && styles.third]}>
            {label && <Text style={styles.label}>{label}</Text>}
            {wholeFacts(value)}
            {explained && <Text style={styles.label}>{wholeFacts(explained)}</Text>}
          </Text>
        );
      })}
    </View>
  );
}

/** What the fact is, what is said of it, and what explains an amount: "USD 4,200. TZS equivalent …". */
const LABELLED = /^(.+?: )(.+?)((?<=\d)\. .+)?$/s;

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    fact: { width: '100%', fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    label: { fontWeight: '400', color: palette.muted },
    value: { fontWeight: '600' },
    third: { width: '31%' },
  });
