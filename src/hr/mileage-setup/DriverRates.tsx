import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { type DriverRateDraft, formatDriverRate } from './driverPayRates';
import { isMileageSetupSaving } from './mileageSetupState';
import type { MileageSetupViewModel } from './mileageSetupViewModel';

const HELP =
  'Driver override beats an explicit route-pair/stage override, which beats the shared template. The winner is stored on new snapshots only. Overstay stays separate and is configured below. Historical entitlements are not rewritten.';

/** Amounts for single drivers that replace the amounts of the open template. */
export function DriverRates({ viewModel }: { readonly viewModel: MileageSetupViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { draft, rate, rates, drivers, busy } = state;
  const change = (part: Partial<DriverRateDraft>) => viewModel.store.setState({ rate: { ...rate, ...part } });
  return (
    <View role="group" aria-label="Driver-specific rates" style={styles.card}>
      <PageHead title="Driver-specific rates" help={HELP} />
      {!draft.id && <Text style={styles.hint}>Open a template first.</Text>}
      {draft.id !== '' && (
        <>
          <TypeaheadSelect
            label="Driver (required)"
            placeholder="Search employee"
            options={drivers}
            showInitialOnFocus
            nativePresentation="inline"
            {...choicePickerProps(rate.driver, (driver) => change({ driver }))}
          />
          <View style={styles.fields}>
            <FormTextField
              label="Stage number  Required"
              placeholder="Stage number"
              number="whole"
              value={rate.stage}
              onChangeText={(stage) => change({ stage })}
              containerStyle={styles.small}
            />
            <FormTextField
              label="Amount (TZS)  Required"
              placeholder="Amount in TZS"
              number="amount"
              value={rate.amount}
              onChangeText={(text) => change({ amount: formatDecimalAmountTyping(text) })}
              containerStyle={styles.small}
            />
            <View style={styles.small}>
              <DatePickField
                label="Effective from (required)"
                value={rate.from}
                proposesToday
                onChange={(from) => change({ from })}
              />
            </View>
          </View>
          <Text style={styles.hint}>1 is the first stage on this template.</Text>
          <View style={styles.row}>
            <ActionButton
              label="Save driver rate"
              tone="plain"
              sendsForm
              busy={busy.has('rate')}
              disabled={isMileageSetupSaving(state) || !rate.driver.id || !parseAmountInput(rate.amount)}
              onPress={() => void viewModel.saveRate()}
            />
          </View>
          <ReadFailure message={rates.message} onRetry={viewModel.load} />
          {rates.value?.map((each) => (
            <Text key={each.id} style={styles.text}>
              {formatDriverRate(each)}
            </Text>
          ))}
        </>
      )}
    </View>
  );
}
