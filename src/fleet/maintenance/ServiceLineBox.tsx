import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { useMaintenanceViewModels } from './maintenanceViewModels';
import { SupplierPick } from './SupplierPick';
import {
  changeServiceLineSource,
  FLEET_SERVICE_TYPES,
  lineTotal,
  SERVICE_LINE_SOURCES,
  type ServiceLineDraft,
} from './serviceLines';
import { fillServiceLineFromSource } from './serviceOptions';

interface ServiceLineBoxProps {
  readonly line: ServiceLineDraft;
  readonly number: number;
  readonly showsDetails: boolean;
  onToggleDetails(): void;
  onChange(line: ServiceLineDraft): void;
  readonly onRemove?: () => void;
}

export function ServiceLineBox(props: ServiceLineBoxProps) {
  const { line, number, showsDetails, onToggleDetails, onChange, onRemove } = props;
  const styles = useStyles(buildCardPageStyles);
  const change = (changes: Partial<ServiceLineDraft>) => onChange({ ...line, ...changes });
  return (
    <View role="group" aria-label={`Item ${number}`} style={styles.card}>
      <View style={[styles.row, { justifyContent: 'space-between' }]}>
        <Text style={styles.strong}>{`Item ${number}`}</Text>
        <Text style={styles.strong}>{`Total ${formatWhole(lineTotal(line))}`}</Text>
      </View>
      <View style={styles.fields}>
        <FormTextField
          label="Description"
          value={line.item}
          onChangeText={(item) => change({ item })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Quantity"
          number="quantity"
          value={line.quantity}
          onChangeText={(quantity) => change({ quantity: formatDecimalAmountTyping(quantity, -1) })}
          containerStyle={styles.small}
        />
        {line.source !== 'stock' && (
          <FormTextField
            label="Unit price"
            number="amount"
            value={line.unitPrice}
            onChangeText={(unitPrice) => change({ unitPrice: formatDecimalAmountTyping(unitPrice) })}
            containerStyle={styles.small}
          />
        )}
      </View>
      <CompactChoiceRow
        label="Source"
        value={line.source}
        options={SERVICE_LINE_SOURCES}
        onChange={(source) => onChange(changeServiceLineSource(line, source))}
      />
      <SourcePick line={line} onChange={onChange} />
      {showsDetails && (
        <>
          <CompactChoiceRow
            label="Service type"
            value={line.serviceType}
            options={FLEET_SERVICE_TYPES}
            onChange={(serviceType) => change({ serviceType })}
          />
          <View style={styles.fields}>
            <FormTextField
              label="Specification or grade"
              value={line.specification}
              onChangeText={(specification) => change({ specification })}
              containerStyle={styles.field}
            />
            <FormTextField
              label="Unit, for example L or pcs"
              value={line.unit}
              onChangeText={(unit) => change({ unit })}
              containerStyle={styles.field}
            />
          </View>
        </>
      )}
      <View style={styles.row}>
        <ActionButton
          label={showsDetails ? 'Hide extra details' : 'Extra details'}
          tone="quiet"
          onPress={onToggleDetails}
        />
        {onRemove && <ActionButton label="Remove" tone="danger" onPress={onRemove} />}
      </View>
    </View>
  );
}

/** Chooses the supplier, order line or yard stock that the item comes from. */
function SourcePick({ line, onChange }: Pick<ServiceLineBoxProps, 'line' | 'onChange'>) {
  const styles = useStyles(buildCardPageStyles);
  const { store } = useMaintenanceViewModels().fleet;
  const orders = useStore(store, (state) => state.orders);
  const stock = useStore(store, (state) => state.stock);
  const suppliers = useStore(store, (state) => state.suppliers);
  if (line.source === 'purchase') {
    return (
      <SupplierPick
        label="Supplier"
        placeholder="Search supplier, for example QI"
        value={line.supplier}
        onChange={(supplier) => onChange({ ...line, supplier })}
      />
    );
  }
  const isOrder = line.source === 'order';
  const options = isOrder ? orders : stock;
  const [none, noMatch] = isOrder
    ? ['No open orders were returned.', 'No open order matched this search.']
    : ['No yard stock with a balance was returned.', 'No yard stock matched this search.'];
  return (
    <>
      <TypeaheadSelect
        {...choicePickerProps(line.sourceRef, (sourceRef) => {
          const option = options.find(({ id }) => id === sourceRef.id);
          onChange(option ? fillServiceLineFromSource(line, option, [...orders, ...stock]) : { ...line, sourceRef });
        })}
        label={isOrder ? 'Existing order line' : 'Yard stock item'}
        placeholder={isOrder ? 'Search an existing order' : 'Search yard stock'}
        options={options}
        showInitialOnFocus
        nativePresentation="inline"
        webPresentation="inline"
        showLoadingWhenEmpty={options.length === 0 && suppliers.status === 'loading'}
        emptyOptionsHint={options.length > 0 ? noMatch : none}
      />
      <Text style={styles.hint}>
        {isOrder ? 'Existing order — linked, not bought again.' : 'Yard stock — no second purchase.'}
      </Text>
    </>
  );
}
