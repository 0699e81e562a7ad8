import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { useScrollToMessage } from '@/ui/keyboard/useScrollToMessage';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { OwnerTruck } from '../ownerPortalRecords';
import { formStepNumber, getSelectedPayoutMethod, OWNER_PAYOUT_METHODS, OWNER_REQUEST_KINDS } from './ownerPayoutState';
import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';
import { PanelLine } from './PanelLine';
import { PayoutAccountFields } from './PayoutAccountFields';
import { RequestReview } from './RequestReview';
import { SavedFavourites } from './SavedFavourites';

interface NewRequestFormProps {
  readonly viewModel: OwnerPayoutViewModel;
  readonly trucks: readonly OwnerTruck[];
}

/** The form for requesting money. The amount is reserved, and paid only after approval. */
export function NewRequestForm({ viewModel, trucks }: NewRequestFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const isReview = state.formStep === 'review';
  const title = isReview ? 'Review request' : 'New request';
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <FormTitle key={title} title={title} />
      <Text style={styles.hint}>Request type → Amount/reason → Receive through → Review → Submit</Text>
      <Text style={styles.text}>{`Step ${formStepNumber(state)} of 4`}</Text>
      {isReview ? <RequestReview viewModel={viewModel} /> : <Fields viewModel={viewModel} trucks={trucks} />}
    </View>
  );
}

/** The steps have different heights, so the page scrolls to the title after each step. */
function FormTitle({ title }: { readonly title: string }) {
  const styles = useStyles(buildCardPageStyles);
  const shown = useScrollToMessage();
  return (
    <Text ref={shown} role="heading" style={styles.heading}>
      {title}
    </Text>
  );
}

function Fields({ viewModel, trucks }: NewRequestFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { form, errors, busy } = state;
  const isBusy = busy.size > 0;
  const choices = trucks
    .filter(({ id }) => id)
    .map(({ id, registration }) => ({ value: id, label: registration || id }));
  return (
    <>
      <CompactChoiceRow
        label="Request type"
        value={form.kind}
        options={OWNER_REQUEST_KINDS}
        onChange={(kind) => viewModel.enter({ kind })}
      />
      <FormTextField
        label="Amount (TZS)"
        placeholder="Amount greater than zero"
        number="whole"
        value={form.amount}
        error={errors.amount}
        onChangeText={(text) => viewModel.enter({ amount: formatWholeAmountTyping(text) })}
      />
      <FormTextField
        label="Purpose / description"
        placeholder="Why this request is needed"
        value={form.purpose}
        error={errors.purpose}
        onChangeText={(purpose) => viewModel.enter({ purpose })}
      />
      {choices.length > 0 && (
        <View>
          <Text style={styles.strong}>Optional truck (does not create a truck operating expense)</Text>
          <FilterChips
            withoutMargin
            label="Optional truck"
            choices={[{ value: '', label: 'None' }, ...choices]}
            chosen={form.truckId}
            onChoose={(truckId) => viewModel.enter({ truckId })}
          />
        </View>
      )}
      <SavedFavourites viewModel={viewModel} inForm />
      <CompactChoiceRow
        label="Where should the money be received?"
        value={getSelectedPayoutMethod(state) ?? ''}
        options={OWNER_PAYOUT_METHODS}
        onChange={(through) => through && viewModel.receiveThrough(through)}
      />
      <Text style={styles.hint}>
        This is the payout destination, not the funding source. The login phone is not used as the account.
      </Text>
      {form.through === 'later' && (
        <Text style={styles.message}>
          This request will be labelled Payout details required. Admin can approve it without paying.
        </Text>
      )}
      {form.through === 'account' && (
        <PayoutAccountFields viewModel={viewModel} amount={null} saveLabel="Save as favourite" />
      )}
      <FormTextField
        label="Optional attachment name"
        placeholder="File name or reference"
        value={form.attachment}
        onChangeText={(attachment) => viewModel.enter({ attachment })}
      />
      <Text style={styles.hint}>Changing a favourite later does not change a request already submitted.</Text>
      <PanelLine viewModel={viewModel} />
      <View style={styles.row}>
        <ActionButton label="Review" disabled={isBusy} onPress={viewModel.review} />
        <ActionButton tone="quiet" label="Cancel" disabled={isBusy} onPress={() => void viewModel.cancelForm()} />
      </View>
    </>
  );
}
