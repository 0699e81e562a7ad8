import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';

interface FigureBoxProps {
  readonly label: string;
  readonly text: string;
  readonly isNegative?: boolean;
  readonly note?: string;
  /** Why the figure may be incomplete. */
  readonly warning?: string;
  /** Says what a press on the box opens. */
  readonly link?: string;
  onPress?(): void;
  /** Minimum width as a share of the row. Boxes grow to fill the rest. */
  readonly basis: number | `${number}%`;
}

/** One figure of the home screen, which may open a list. */
export function FigureBox({ label, text, isNegative, note, warning, link, onPress, basis }: FigureBoxProps) {
  const styles = useStyles(buildStyles);
  const content = (
    <>
      <Text style={styles.label}>{label}</Text>
      <Text style={[styles.text, isNegative && styles.negative, text === '—' && styles.unknown]}>{text}</Text>
      {note ? <Text style={styles.note}>{note}</Text> : null}
      {warning ? <Text style={styles.warning}>{warning}</Text> : null}
      {link ? <Text style={styles.link}>{link}</Text> : null}
    </>
  );
  return (
    <View style={[styles.box, { flexBasis: basis }]}>
      {onPress ? (
        <ChromePressable aria-label={`${label}: ${text}`} onPress={onPress} style={styles.content}>
          {content}
        </ChromePressable>
      ) : (
        <View style={styles.content}>{content}</View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      flexGrow: 1,
      minWidth: 140,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    content: {
      flexGrow: 1,
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
    },
    label: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
    text: { fontSize: 18, fontWeight: '800', color: palette.ink },
    negative: { color: palette.danger },
    unknown: { color: palette.muted },
    note: { fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.muted },
    warning: {
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 16,
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
    link: { marginTop: 'auto', fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
  });
