import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import type { InvoiceSubmission } from './invoiceSubmission';
import type { InvoiceSubmissionViewModel } from './invoiceSubmissionViewModel';

interface FollowUpFormProps {
  readonly viewModel: InvoiceSubmissionViewModel;
  readonly view: InvoiceSubmission;
}

const SUGGESTED_DAYS = [3, 7, 14];

/** Records that the customer was reminded to pay, and when to remind them again. */
export function FollowUpForm({ viewModel, view }: FollowUpFormProps) {
  const styles = useStyles(buildStyles);
  const { form, isSaving } = useStore(viewModel.store);
  const isSubmitted = view.fields.invoice_submitted_on !== '';
  return (
    <>
      <Text role="heading" style={styles.title}>
        Follow-up
      </Text>
      {!isSubmitted && (
        <Text style={styles.text}>
          Record the invoice submitted date above, then save submission, before this follow-up can be stored. The note
          and dates below are kept.
        </Text>
      )}
      <View style={styles.fields}>
        <FormTextField
          label="Follow-up note"
          value={form.note}
          onChangeText={(note) => viewModel.change({ note })}
          containerStyle={styles.field}
        />
        <View style={styles.field}>
          <DatePickField
            label="Date the customer was contacted"
            value={form.contactedOn}
            onChange={(contactedOn) => viewModel.change({ contactedOn })}
            allowEmpty
          />
        </View>
        <View style={styles.field}>
          <DatePickField
            label="Next follow-up date"
            value={form.nextFollowUpOn}
            onChange={(nextFollowUpOn) => viewModel.change({ nextFollowUpOn })}
            allowEmpty
          />
        </View>
      </View>
      <Text style={styles.text}>
        Any real calendar date is allowed. Suggestions do not replace the date you picked.
      </Text>
      <FilterChipRow withoutMargin label="Suggested dates" wraps>
        {SUGGESTED_DAYS.map((days) => (
          <FilterChip key={days} label={`Suggest ${days} days`} onPress={() => viewModel.suggest(days)} />
        ))}
      </FilterChipRow>
      <ActionButton
        label="Save follow-up"
        tone="plain"
        busy={isSaving}
        disabled={!isSubmitted}
        onPress={() => void viewModel.saveFollowUp()}
        style={styles.save}
      />
      {view.history.length > 0 && (
        <View>
          <Text style={styles.title}>Contact history</Text>
          {view.history.map(({ contactedAt, nextFollowUpOn, note }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: contacts have no id, and the list comes whole
            <Text key={place} style={styles.text}>
              {`Contacted ${contactedAt.slice(0, 10) || '—'} · next ${nextFollowUpOn || '—'}${note && ` · ${note}`}`}
            </Text>
          ))}
        </View>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md, rowGap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
    save: { alignSelf: 'flex-start' },
  });
