import { StyleSheet, View } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { promptWhatsAppExportFormat } from '@/reports/sharing/whatsAppExport';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { hasSingleCardSize, viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { exportStateSlice, findListExports, runExport } from '@/resource-list/exports/runExport';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';

const VIEW_MODES = [
  { mode: 'compact', label: 'Compact' },
  { mode: 'expanded', label: 'Expanded' },
] as const;

/** Switches between compact and expanded cards, and has the export buttons. */
export function ExportRow() {
  const list = useOpenList();
  const { palette } = usePremiumTheme();
  const { viewMode } = useListState((open) => open.read(viewStateSlice));
  const hasViewModes = useListState((open) => !hasSingleCardSize(open));
  const exports = useListState(findListExports);
  const { running } = useListState((open) => open.read(exportStateSlice));
  const inMenu = exports.filter(({ format }) => format !== 'csv');

  const shareByWhatsApp = () =>
    promptWhatsAppExportFormat(
      list.getSetup().props.title,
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
            onPress={() => list.write(viewStateSlice, { viewMode: mode })}
          />
        ))}
      {hasViewModes && <View style={layout.gap} />}
      {running && <Spinner aria-label="Creating the file…" />}
      {exports.flatMap((wanted, place) => {
        const { label, busyLabel = label } = wanted;
        if (!label) return [];
        return (
          <ExportButton
            key={label}
            label={(running === wanted && busyLabel) || label}
            colour={premiumPaint(palette, 'color', place === 0 ? '#0b1c33' : '#991b1b')}
            onPress={() => void runExport(list, wanted)}
          />
        );
      })}
      {inMenu.length > 0 && <ExportButton label="WhatsApp" onPress={() => void shareByWhatsApp()} />}
    </FilterChipRow>
  );
}

const layout = StyleSheet.create({
  gap: { width: PREMIUM_SPACE.sm },
});
