import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { promptWhatsAppExportFormat } from '@/reports/sharing/whatsAppExport';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { hasOneSize, viewSlice } from '@/resource-list/engine/viewSlice';
import { exportSlice, listExports, runExport } from '@/resource-list/exports/runExport';
import { FilterChipRow } from '@/ui/buttons/FilterChips';
import { selectedState } from '@/ui/buttons/selectedState';

const VIEW_MODES = [
  { mode: 'compact', label: 'Compact' },
  { mode: 'expanded', label: 'Expanded' },
] as const;

/** How much the cards show, and the ways in which the list leaves as a file. */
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
          <ToolButton
            key={mode}
            label={label}
            look={mode === viewMode ? 'chosen' : 'choice'}
            onPress={() => list.write(viewSlice, { viewMode: mode })}
          />
        ))}
      {running && <ActivityIndicator size="small" color={palette.muted} aria-label="Making the file…" />}
      {exports.flatMap((wanted, place) => {
        const { label, busyLabel = label } = wanted;
        if (!label) return [];
        return (
          <ToolButton
            key={label}
            label={(running === wanted && busyLabel) || label}
            look={place === 0 ? 'first' : 'further'}
            onPress={() => void runExport(list, wanted)}
          />
        );
      })}
      {inMenu.length > 0 && <ToolButton label="WhatsApp" look="share" onPress={() => void shareByWhatsApp()} />}
    </FilterChipRow>
  );
}

interface ToolButtonProps {
  readonly label: string;
  readonly look: 'choice' | 'chosen' | 'first' | 'further' | 'share';
  onPress(): void;
}

function ToolButton({ label, look, onPress }: ToolButtonProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const isChoice = look === 'choice' || look === 'chosen';
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...(isChoice && selectedState(look === 'chosen'))}
      onPress={onPress}
      style={[styles.target, isWide && styles.pointed]}
    >
      {({ pressed }) => (
        <View style={[styles.button, isChoice && styles.pill, styles[look], pressed && styles.pressed]}>
          <Text style={[styles.text, look === 'choice' && styles.choiceText]}>{label}</Text>
        </View>
      )}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    target: { minHeight: 44, justifyContent: 'center' },
    pointed: { minHeight: 38 },
    button: { borderWidth: 1, borderRadius: 8, paddingHorizontal: 10, paddingVertical: 6 },
    pill: { borderRadius: PREMIUM_RADIUS.pill },
    choice: { borderColor: palette.line, backgroundColor: palette.card },
    chosen: { borderColor: palette.navy, backgroundColor: palette.navy },
    first: { borderColor: palette.navy, backgroundColor: palette.navy },
    further: { borderColor: '#991b1b', backgroundColor: '#991b1b' },
    share: { borderColor: palette.accent, backgroundColor: palette.accent },
    pressed: { opacity: 0.7 },
    text: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', textAlign: 'center', color: '#FFFFFF' },
    choiceText: { color: palette.ink },
  });
