import { ActivityIndicator } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { promptWhatsAppExportFormat } from '@/reports/sharing/whatsAppExport';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import { exportSlice, listExports, runExport } from '@/resource-list/exports/runExport';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';

const VIEW_MODES = [
  { mode: 'compact', label: 'Compact' },
  { mode: 'expanded', label: 'Expanded' },
] as const;

/** How much the cards show, and the ways in which the list leaves as a file. */
export function ExportRow() {
  const list = useOpenList();
  const { palette } = usePremiumTheme();
  const { viewMode } = useListState((open) => open.read(viewSlice));
  const hasViewModes = useListState((open) => open.opening().flags.hasViewModes);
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
      {running && <ActivityIndicator size="small" color={palette.muted} aria-label="Making the file…" />}
      {exports.map((wanted) => {
        const { label, busyLabel = label } = wanted;
        return (
          label && (
            <FilterChip
              key={label}
              label={(running === wanted && busyLabel) || label}
              onPress={() => void runExport(list, wanted)}
            />
          )
        );
      })}
      {inMenu.length > 0 && <FilterChip label="WhatsApp" onPress={() => void shareByWhatsApp()} />}
    </FilterChipRow>
  );
}
