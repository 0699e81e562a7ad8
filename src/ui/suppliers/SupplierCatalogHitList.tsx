import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import type { SupplierCatalogHit } from '@/records/suppliers/supplierCatalog';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Spinner } from '@/ui/icons/Spinner';

import type { SupplierCatalogStatus } from './useSupplierCatalogSearch';

interface SupplierCatalogHitListProps {
  readonly hits: readonly SupplierCatalogHit[];
  readonly status: SupplierCatalogStatus;
  /** Empty if no supplier is chosen. */
  readonly selectedId: string;
  onSelect(hit: SupplierCatalogHit): void;
  onRetry(): void;
}

/** The results of a supplier search, for a screen with its own search field. */
export function SupplierCatalogHitList({ hits, status, selectedId, onSelect, onRetry }: SupplierCatalogHitListProps) {
  const styles = useStyles(buildStyles);
  if (status === 'idle') return null;
  if (status === 'empty') return <Text style={styles.none}>No matching suppliers</Text>;
  return (
    <View style={styles.list}>
      {status === 'searching' && <Searching />}
      {status === 'error' && <ActionButton tone="quiet" label="Could not load — Retry" onPress={onRetry} />}
      {hits.length > 0 && (
        <ScrollView
          role="group"
          aria-label="Matching suppliers"
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={styles.results}
        >
          {hits.map((hit) => (
            <Hit key={hit.id} hit={hit} selected={hit.id === selectedId} onPress={() => onSelect(hit)} />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

function Searching() {
  const styles = useStyles(buildStyles);
  return (
    <View role="status" aria-label="Searching" style={styles.searching}>
      <Spinner aria-hidden />
      <Text style={styles.none}>Searching</Text>
    </View>
  );
}

interface HitProps {
  readonly hit: SupplierCatalogHit;
  readonly selected: boolean;
  onPress(): void;
}

function Hit({ hit: { name, subtitle }, selected, onPress }: HitProps) {
  const styles = useStyles(buildStyles);
  return (
    <Pressable
      role="button"
      aria-label={subtitle ? `${name}. ${subtitle}` : name}
      {...selectedAriaProps(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.hit, selected && styles.selected, pressed && styles.pressed]}
    >
      <Text style={styles.name}>{name}</Text>
      {subtitle ? <Text style={styles.subtitle}>{subtitle}</Text> : null}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    list: { gap: PREMIUM_SPACE.xs },
    searching: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    none: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
    results: {
      maxHeight: 280,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    hit: {
      minHeight: 48,
      justifyContent: 'center',
      gap: 2,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
    },
    selected: { backgroundColor: selectedStyle(palette).backgroundColor },
    pressed: { backgroundColor: palette.canvas },
    name: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
