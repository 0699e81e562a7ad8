import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useMaintenanceViewModels } from './maintenanceViewModels';
import { ServiceLineBox } from './ServiceLineBox';
import { ServiceReview } from './ServiceReview';
import { SupplierPick } from './SupplierPick';
import { calculateServiceTotals, emptyLine, FLEET_SERVICE_TYPES } from './serviceLines';
import type { ServiceFormValues as ServiceDraft } from './serviceRecord';

export function ServiceForm() {
  const styles = useStyles(buildCardPageStyles);
  const { service } = useMaintenanceViewModels();
  const form = useStore(service.store, (state) => state.form);
  const [showsIntervals, setShowsIntervals] = useState(false);
  const { change } = service;
  const number = (label: string, field: 'odometer' | 'intervalKm' | 'intervalDays' | 'labour' | 'other') => (
    <FormTextField
      label={label}
      number="amount"
      value={form[field]}
      onChangeText={(text) => change({ [field]: formatDecimalAmountTyping(text) })}
      containerStyle={styles.field}
    />
  );
  return (
    <View style={styles.halves}>
      <View style={styles.half}>
        <View style={styles.card}>
          <Text role="heading" style={styles.heading}>
            Service / items
          </Text>
          <CompactChoiceRow
            label="Service type"
            value={form.serviceType}
            options={FLEET_SERVICE_TYPES}
            onChange={(serviceType) => change({ serviceType })}
          />
          <View style={styles.fields}>
            {form.serviceType === 'other' && (
              <FormTextField
                label="Other service name"
                value={form.otherName}
                onChangeText={(otherName) => change({ otherName })}
                containerStyle={styles.field}
              />
            )}
            <View style={styles.field}>
              <DatePickField
                label="Service date"
                value={form.serviceOn}
                onChange={(serviceOn) => change({ serviceOn })}
              />
            </View>
            {number('Odometer km, if read', 'odometer')}
            {showsIntervals && number('Next service after km', 'intervalKm')}
            {showsIntervals && number('Next service after days', 'intervalDays')}
          </View>
          <ActionButton
            label={showsIntervals ? 'Hide next-service intervals' : 'Next-service intervals'}
            tone="quiet"
            onPress={() => setShowsIntervals(!showsIntervals)}
            style={{ alignSelf: 'flex-start' }}
          />
        </View>
        <Items lines={form.lines} serviceType={form.serviceType} />
      </View>
      <View style={styles.half}>
        <View style={styles.card}>
          <Text role="heading" style={styles.heading}>
            Suppliers and costs
          </Text>
          <View style={styles.fields}>
            {number('Labour charge', 'labour')}
            {number('Other charges', 'other')}
          </View>
          <SupplierPick
            label="Labour supplier"
            placeholder="Search labour supplier, for example QI"
            value={form.labourSupplier}
            onChange={(labourSupplier) => change({ labourSupplier })}
          />
          <Totals form={form} />
          <SupplierPick
            label="Workshop"
            placeholder="Search workshop or supplier, for example QI"
            emptyText="No workshop or supplier matched this search."
            value={{ id: '', label: form.workshop }}
            isFreeText
            onChange={({ label }) => change({ workshop: label })}
          />
          <FormTextField
            label="Technician"
            value={form.technician}
            onChangeText={(technician) => change({ technician })}
          />
          <FormTextField label="Notes" multiline value={form.notes} onChangeText={(notes) => change({ notes })} />
        </View>
        <ServiceReview />
      </View>
    </View>
  );
}

function Items({ lines, serviceType }: Pick<ServiceDraft, 'lines' | 'serviceType'>) {
  const styles = useStyles(buildCardPageStyles);
  const { service } = useMaintenanceViewModels();
  /** Only one item shows its details at a time. */
  const [openKey, setOpenKey] = useState<number | null>(null);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Items
      </Text>
      {lines.map((line, index) => (
        <ServiceLineBox
          key={line.key}
          line={line}
          number={index + 1}
          showsDetails={line.key === openKey}
          onToggleDetails={() => setOpenKey(line.key === openKey ? null : line.key)}
          onChange={(next) => service.change({ lines: lines.map((each) => (each.key === line.key ? next : each)) })}
          onRemove={
            lines.length > 1 ? () => service.change({ lines: lines.filter(({ key }) => key !== line.key) }) : undefined
          }
        />
      ))}
      <ActionButton
        label="Add item"
        tone="plain"
        onPress={() => service.change({ lines: [...lines, emptyLine(serviceType)] })}
      />
    </View>
  );
}

function Totals({ form }: { readonly form: ServiceDraft }) {
  const styles = useStyles(buildCardPageStyles);
  const { purchased, stock, labour, other, grand, suppliers } = calculateServiceTotals(
    form.lines,
    form.labour,
    form.other,
  );
  const parts = [
    `Purchased items ${formatWhole(purchased)}`,
    `Stock issued ${formatWhole(stock)}`,
    `Labour ${formatWhole(labour)}`,
    `Other ${formatWhole(other)}`,
  ];
  return (
    <View>
      <Text style={styles.heading}>{`Grand total ${formatWhole(grand)}`}</Text>
      <Text style={styles.text}>{parts.join(' · ')}</Text>
      {suppliers.map(({ name, amount }) => (
        <Text key={name} style={styles.text}>{`Supplier ${name}: ${formatWhole(amount)}`}</Text>
      ))}
    </View>
  );
}
