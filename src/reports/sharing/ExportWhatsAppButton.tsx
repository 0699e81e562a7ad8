import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { ExportFileKind } from './shareTarget';
import { type ExportHandler, promptWhatsAppExportFormat } from './whatsAppExport';

interface ExportWhatsAppButtonProps {
  readonly reportTitle: string;
  readonly formats: readonly ExportFileKind[];
  readonly onExport: ExportHandler;
  readonly label?: string;
  readonly style?: StyleProp<ViewStyle>;
  readonly textStyle?: StyleProp<TextStyle>;
}

export function ExportWhatsAppButton({
  reportTitle,
  formats,
  onExport,
  label = 'WhatsApp',
  style,
  textStyle,
}: ExportWhatsAppButtonProps) {
  const styles = useStyles(buildStyles);
  return (
    <Pressable
      role="button"
      aria-label={`Export ${reportTitle} via WhatsApp`}
      onPress={() => promptWhatsAppExportFormat(reportTitle, formats, onExport)}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, style]}
    >
      <Text style={[styles.label, textStyle]}>{label}</Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.md },
    pressed: { opacity: 0.88 },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', textAlign: 'center', color: accentTextColour(palette) },
  });
