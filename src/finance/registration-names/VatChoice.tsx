import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { formatRegistrationInvoicesExportVatSetting } from '@/reports/invoices/salesStatement';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { registrationInvoicesSlice } from './registrationInvoices';

interface VatChoiceProps {
  /** Text before the current setting, such as "VAT on export: ". */
  readonly prefix: string;
  /** Label of the option without VAT. */
  readonly without: string;
}

/** Turns VAT on or off for the exports of all statements in the list. */
export function VatChoice({ prefix, without }: VatChoiceProps) {
  const list = useOpenList();
  const styles = useStyles(buildCardPageStyles);
  const hasVat = useListState((open) => open.read(registrationInvoicesSlice).includeVatOnTzsInvoices);
  const choose = (includeVatOnTzsInvoices: boolean) =>
    list.write(registrationInvoicesSlice, { includeVatOnTzsInvoices });
  return (
    <View style={styles.row}>
      <Text style={styles.hint}>{prefix + formatRegistrationInvoicesExportVatSetting(hasVat)}</Text>
      <View style={styles.row}>
        <FilterChip label={without} selected={!hasVat} onPress={() => choose(false)} />
        <FilterChip label="+18% VAT (TZS invoices)" selected={hasVat} onPress={() => choose(true)} />
      </View>
    </View>
  );
}
