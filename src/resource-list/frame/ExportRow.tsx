import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { promptWhatsAppExportFormat } from '@/reports/sharing/whatsAppExport';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { hasOneSize, viewSlice } from '@/resource-list/engine/viewSlice';
import { exportSlice, listExports, runExport } from '@/resource-list/exports/runExport';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';

const VIEW_MODES = [
  { mode: 'compact', label: 'Compact' },
  { mode: 'expanded', label: 'Expanded' },
] as const;

/** How much the cards show; and last and small, the ways in which the list leaves as a file. */
export function ExportRow() {
  const list = useOpenList();
  const { palette } = usePremiumTheme();
  const { viewMode } = useListState((open) => open.read(viewSlice));
  const hasViewModes = useListState((open) => !hasOneSize(open));
  const exports = useListState(listExports);
  const { running } = useListState((open) => open.read(exportSlice));
  const inMenu = exports.filter(({ format }) => format !== 'csv');

  const shareByWhatsApp = () =>
    promptWhatsAppExportFormat(
      list.opening().props.title,
      inMenu.map(({ format }) => format),
      async (format) => {
        const wanted = inMenu.find((each) => each.format === format);
        if (wanted) await runExport(list, wanted);
      },
    );

  return (
    <FilterChipRow label="View and export">
      {hasViewModes &&
        VIEW_MODES.map(({ mode, label }) => (
          <FilterChip
            key={mode}
            label={label}
            selected={mode === viewMode}
            onPress={() => list.write(viewSlice, { viewMode: mode })}
          />
        ))}
      {hasViewModes && <View style={layout.gap} />}
      {running && <ActivityIndicator size="small" color={palette.muted} aria-label="Making the file…" />}
      {exports.flatMap((wanted, place) => {
        const { label, busyLabel = label } = wanted;
        if (!label) return [];
        return (
          <ExportButton
            key={label}
            label={(running === wanted && busyLabel) || label}
            look={place === 0 ? 'first' : 'further'}
            onPress={() => void runExport(list, wanted)}
          />
        );
      })}
      {inMenu.length > 0 && <ExportButton label="WhatsApp" look="share" onPress={() => void shareByWhatsApp()} />}
    </FilterChipRow>
  );
}

interface ExportButtonProps {
  readonly label: string;
  readonly look: 'first' | 'further' | 'share';
  onPress(): void;
}

function ExportButton({ label, look, onPress }: ExportButtonProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <Pressable role="button" aria-label={label} onPress={onPress} style={[layout.target, isWide && layout.pointed]}>
      {({ pressed }) => (
        <View style={[styles.button, { borderColor: `${styles[look].color}55` }, pressed && styles.pressed]}>
          <Text style={[styles.text, styles[look]]}>{label}</Text>
        </View>
      )}
    </Pressable>
  );
}

const layout = StyleSheet.create({
  target: { minHeight: 44, justifyContent: 'center' },
  pointed: { minHeight: 38 },
  gap: { width: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: { borderWidth: 1, borderRadius: 8, paddingHorizontal: 8, paddingVertical: 4 },
    pressed: { opacity: 0.7 },
    text: { fontSize: PREMIUM_TYPE.caption, fontWeight: '600', textAlign: 'center' },
    first: { color: premiumPaint(palette, 'color', '#0b1c33') },
    further: { color: premiumPaint(palette, 'color', '#991b1b') },
    share: { color: accentText(palette) },
  });
