import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { keepFactsTogether } from './keepFactsTogether';

/** The facts of an open record, such as "Bank: Benki ya Pwani". On desktop, three fit on a line. */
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
            {keepFactsTogether(value)}
            {explained && <Text style={styles.label}>{keepFactsTogether(explained)}</Text>}
          </Text>
        );
      })}
    </View>
  );
}

/** Label, value, and the explanation that may follow an amount: "Amount: USD 4,200. TZS equivalent …". */
const LABELLED = /^(.+?: )(.+?)((?<=\d)\. .+)?$/s;

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    fact: { width: '100%', fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    label: { fontWeight: '400', color: palette.muted },
    value: { fontWeight: '600' },
    third: { width: '31%' },
  });
