import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import {
  exportTruckOwnersListBalances,
  OWNER_EXPORT_PART_SIZE,
  type OwnerExportFormat,
  type OwnerExportOptions,
  splitOwnerExport,
} from './exportOwnerBalances';

const FORMATS: readonly (readonly [format: OwnerExportFormat, word: string])[] = [
  ['pdf', 'PDF'],
  ['xlsx', 'Excel'],
  ['csv', 'CSV'],
];

interface OwnerExportButtonsProps {
  /** While owners are still loading, the file would be incomplete. */
  readonly isLoading: boolean;
  readonly owners: OwnerExportOptions;
  onIncludeAll(isIncluded: boolean): void;
}

/** Exports the owners that match the search. A long list is split into several files. */
export function OwnerExportButtons({ isLoading, owners, onIncludeAll }: OwnerExportButtonsProps) {
  const styles = useStyles(buildStyles);
  const [guard, isExporting] = useActionGuard();
  const count = owners.active.length;
  const [, ...laterParts] = splitOwnerExport(count);

  const exportLine = (name: string, partIndex: number) => (
    <View key={partIndex} style={styles.group}>
      <Text style={styles.name}>{name}</Text>
      {FORMATS.map(([format, word]) => (
        <ExportButton
          key={format}
          label={word}
          aria-label={`${name} ${word}`}
          busy={isExporting}
          disabled={isLoading || count === 0}
          onPress={() => void guard(() => exportTruckOwnersListBalances(owners, format, partIndex))}
        />
      ))}
    </View>
  );

  return (
    <View>
      <View style={styles.tools}>
        <View style={[styles.group, styles.links]}>
          <ActionButton
            label="Include all visible"
            tone="quiet"
            onPress={() => onIncludeAll(true)}
            style={styles.button}
          />
          <ActionButton
            label="Exclude all visible"
            tone="quiet"
            onPress={() => onIncludeAll(false)}
            style={styles.button}
          />
        </View>
        {exportLine('Export active', 0)}
      </View>
      {laterParts.length > 0 && (
        <ExpandableDetails label={`More export files (${laterParts.length})`}>
          <Text style={styles.text}>
            {`More active owners than one file (${OWNER_EXPORT_PART_SIZE} per part). Buttons above export part 1 (rows 1–${OWNER_EXPORT_PART_SIZE}); use those below for later rows.`}
          </Text>
          <View style={styles.tools}>
            {laterParts.map(({ number, firstRow, lastRow }) =>
              exportLine(`Part ${number} · rows ${firstRow}–${lastRow}`, number - 1),
            )}
          </View>
        </ExpandableDetails>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tools: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl },
    group: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.sm,
      maxWidth: '100%',
    },
    // Offsets the buttons' padding, so that their text aligns with the lines below.
    links: { marginLeft: -PREMIUM_SPACE.sm },
    button: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm },
    name: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    text: { maxWidth: TEXT_MAX_WIDTH, fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
  });
