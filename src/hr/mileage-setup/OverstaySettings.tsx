import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { formatOverstayLocation, formatPayRateTyping, type OverstayDraft, overstayExample } from './driverPayRates';
import { MileageField } from './mileageFields';
import { isMileageSetupSaving } from './mileageSetupState';
import type { MileageSetupViewModel } from './mileageSetupViewModel';

const BASES = [
  { id: 'per_calendar_day', label: 'Calendar days' },
  { id: 'per_hour', label: 'Completed 24-hour periods' },
] as const;

/** Sets what drivers get for waiting after their arrival. */
export function OverstaySettings({ viewModel }: { readonly viewModel: MileageSetupViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { places, overstay, busy } = state;
  const change = (part: Partial<OverstayDraft>) => viewModel.store.setState({ overstay: { ...overstay, ...part } });
  return (
    <View role="group" aria-label="Overstay settings" style={styles.card}>
      <PageHead
        title="Overstay settings"
        help="Overstay is waiting time at a location. It is not a mileage stage and is not included in the template total."
      />
      <ReadFailure message={places.message} onRetry={viewModel.load} />
      {places.value?.map((place) => (
        <View key={place.id} role="group" aria-label={place.name} style={styles.row}>
          <Text style={styles.text}>{formatOverstayLocation(place)}</Text>
          {place.isActive && (
            <ActionButton
              label="Deactivate"
              accessibilityLabel={`Deactivate ${place.name}`}
              tone="quiet"
              busy={busy.has(`deactivate ${place.id}`)}
              onPress={() => void viewModel.deactivate(place)}
            />
          )}
        </View>
      ))}
      <View style={styles.fields}>
        <View style={styles.field}>
          <FormTextField
            label="Location name  Required"
            placeholder="Location name"
            autoCorrect={false}
            value={overstay.name}
            onChangeText={(name) => change({ name })}
          />
        </View>
        <View style={styles.field}>
          <MileageField hint="Leave blank if the live rate is not known. Do not invent a production rate.">
            <FormTextField
              label="Rate amount  Optional"
              placeholder="Rate amount"
              number="amount"
              value={overstay.rate}
              onChangeText={(text) => change({ rate: formatPayRateTyping(text) })}
            />
          </MileageField>
        </View>
      </View>
      <CompactChoiceRow
        label="Free waiting counts"
        value={overstay.basis}
        options={BASES}
        onChange={(basis) => change({ basis })}
      />
      <View style={styles.fields}>
        <View style={styles.field}>
          <MileageField hint="Default 7. Overstay starts after this waiting period following confirmed arrival, not trip creation. Drivers cannot change this.">
            <FormTextField
              label="Free waiting days  Required"
              placeholder="7"
              number="whole"
              value={overstay.freeDays}
              onChangeText={(freeDays) => change({ freeDays })}
            />
          </MileageField>
        </View>
        <View style={styles.field}>
          <MileageField hint="Optional cap. Leave blank if not configured.">
            <FormTextField
              label="Maximum eligible hours after waiting starts  Optional"
              placeholder="Leave blank if not used"
              number="quantity"
              value={overstay.mostHours}
              onChangeText={(mostHours) => change({ mostHours })}
            />
          </MileageField>
        </View>
      </View>
      <Text style={styles.text}>{overstayExample(overstay)}</Text>
      <View style={DATE}>
        <DatePickField
          label="Effective from (required)"
          value={overstay.from}
          proposesToday
          onChange={(from) => change({ from })}
        />
      </View>
      <View style={styles.row}>
        <ActionButton
          label="Save overstay settings"
          busy={busy.has('overstay')}
          disabled={isMileageSetupSaving(state) || !overstay.name.trim()}
          onPress={() => void viewModel.saveOverstay()}
        />
      </View>
    </View>
  );
}

const DATE = { maxWidth: 240 };
