import { Pressable, StyleSheet, Text } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { MAX_SUPPLIERS } from '@/records/suppliers/supplierCatalog';
import { matchesTypeaheadQuery } from '@/ui/typeahead/matching';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption, TypeaheadProps } from '@/ui/typeahead/types';

import { supplierOptions } from './supplierOptions';
import { supplierCatalogStatusCopy, useSupplierCatalogSearch } from './useSupplierCatalogSearch';

interface SupplierTypeaheadSelectProps extends Omit<TypeaheadProps, 'options' | 'filtered' | 'footer'> {
  readonly token: string | null | undefined;
  /** Suppliers that the form has already loaded. */
  readonly extraOptions?: readonly TypeaheadOption[];
}

/** A picker for suppliers. It searches on the server while the user types. */
export function SupplierTypeaheadSelect({
  token,
  value,
  extraOptions = [],
  emptyOptionsHint = 'Type at least 2 letters to search suppliers',
  ...typeahead
}: SupplierTypeaheadSelectProps) {
  const { hits, status, retry } = useSupplierCatalogSearch(token, value);
  // Old results that don't match the new text disappear at once. Later, the user might press the wrong row.
  const fitting =
    status === 'searching' ? hits.filter((hit) => matchesTypeaheadQuery(value, hit.name, hit.subtitle)) : hits;
  return (
    <TypeaheadSelect
      {...typeahead}
      value={value}
      options={supplierOptions(value, extraOptions, fitting)}
      filtered
      takesNamed={status === 'ready' || status === 'empty'}
      minQueryLength={2}
      showInitialOnFocus
      showLoadingWhenEmpty={status === 'searching'}
      emptyOptionsHint={supplierCatalogStatusCopy(status) || emptyOptionsHint}
      footer={
        <>
          {status === 'error' && <RetryButton onPress={retry} />}
          {status === 'ready' && hits.length >= MAX_SUPPLIERS && <MoreHits />}
        </>
      }
      nativePresentation="inline"
      webPresentation="inline"
    />
  );
}

function MoreHits() {
  const styles = useStyles(buildStyles);
  return <Text style={styles.more}>There may be more — keep typing to narrow.</Text>;
}

function RetryButton({ onPress }: { onPress(): void }) {
  const styles = useStyles(buildStyles);
  return (
    <Pressable role="button" aria-label="Retry supplier search" onPress={onPress} style={styles.retry}>
      <Text style={styles.text}>Retry</Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    retry: { minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.md },
    more: { padding: PREMIUM_SPACE.md, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    text: { fontSize: 14, fontWeight: '700', color: accentTextColour(palette) },
  });
