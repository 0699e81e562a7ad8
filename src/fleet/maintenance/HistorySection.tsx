import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { cancelErrorFocus } from '@/ui/keyboard/registerFieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { useMaintenanceViewModels } from './maintenanceViewModels';
import { formatServiceHistoryRow, type ServiceHistoryFilters, type ServiceHistoryRow } from './serviceHistory';
import { FLEET_SERVICE_TYPES } from './serviceLines';

export function HistorySection() {
  const styles = useStyles(buildCardPageStyles);
  const { history } = useMaintenanceViewModels();
  const { filters, rows, isExporting } = useStore(history.store);
  const change = (changes: Partial<ServiceHistoryFilters>) =>
    history.store.setState({ filters: { ...filters, ...changes } });
  const leave = (label: string, format: 'xlsx' | 'pdf') => (
    <ActionButton label={label} tone="plain" disabled={isExporting} onPress={() => void history.leave(format)} />
  );
  return (
    <View style={styles.section}>
      <View style={styles.card}>
        <Text role="heading" style={styles.heading}>
          Service history
        </Text>
        <View style={styles.fields}>
          <FormTextField
            label="Workshop or supplier"
            value={filters.supplier}
            onChangeText={(supplier) => change({ supplier })}
            containerStyle={styles.field}
          />
          <View style={styles.field}>
            <DatePickField label="From" allowEmpty value={filters.from} onChange={(from) => change({ from })} />
          </View>
          <View style={styles.field}>
            <DatePickField label="To" allowEmpty value={filters.to} onChange={(to) => change({ to })} />
          </View>
        </View>
        <FilterChipRow withoutMargin label="Service type" wraps>
          {FLEET_SERVICE_TYPES.map(({ id, label }) => (
            <FilterChip
              key={id}
              label={label}
              selected={filters.serviceType === id}
              onPress={() => change({ serviceType: filters.serviceType === id ? '' : id })}
            />
          ))}
        </FilterChipRow>
        <View style={styles.row}>
          <ActionButton isPressedByEnter label="Search history" onPress={() => void history.searchHistory()} />
          {leave('Excel', 'xlsx')}
          {leave('PDF', 'pdf')}
        </View>
        <Text style={styles.hint}>
          Draft, waiting for approval, approved, rejected, and posted stay separate. Totals are on each row.
        </Text>
      </View>
      {rows?.status === 'loading' && <Spinner />}
      {(rows === null || (rows.status === 'ready' && rows.value.length === 0)) && (
        <Text style={styles.text}>Bado hamjaingiza data</Text>
      )}
      {rows?.value?.map((row) => (
        <HistoryRow key={row.id} row={row} />
      ))}
    </View>
  );
}

function HistoryRow({ row }: { readonly row: ServiceHistoryRow }) {
  const styles = useStyles(buildCardPageStyles);
  const { rights, openService } = useMaintenanceViewModels();
  const canEdit = row.status === 'draft' || row.status === 'rejected';
  const opens = canEdit || ((rights.canApprove || rights.canPost) && row.status !== 'posted');
  const line = formatServiceHistoryRow(row) + (canEdit ? ' · tap to edit' : opens ? ' · tap to review' : '');
  const open = () => {
    // Otherwise the screen would scroll down to the message beside the form's buttons.
    cancelErrorFocus();
    void openService(row);
  };
  if (!opens) return <Text style={[styles.card, styles.text]}>{line}</Text>;
  return (
    <Pressable role="button" aria-label={line} onPress={open} style={styles.card}>
      <Text style={styles.text}>{line}</Text>
    </Pressable>
  );
}
