import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { splitQueryHighlight } from './highlight';

interface QueryHighlightTextProps {
  readonly text: string;
  readonly query: string;
  readonly style?: StyleProp<TextStyle>;
}

export function QueryHighlightText({ text, query, style }: QueryHighlightTextProps) {
  const styles = useStyles(buildStyles);
  let start = 0;
  return (
    <Text style={style}>
      {splitQueryHighlight(text, query).map((run) => {
        const key = start;
        start += run.text.length;
        return run.match ? (
          <Text key={key} style={styles.match}>
            {run.text}
          </Text>
        ) : (
          run.text
        );
      })}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    match: { fontWeight: '800', color: accentTextColour(palette), backgroundColor: palette.accentSoft },
  });
