/*
 * Draws the salary section of an employee's record from the store of one view model. Input goes
 * out through viewModel.type, and both the fields and the preview build their values from that
 * store with buildSalaryFields, so they show the same draft. The saved profile is handed down
 * separately, for comparison with the draft and for choosing the actions on offer. Until a profile
 * has loaded, only the spinner or the failure message can appear.
 */
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatShillingsOrDash } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FactLines } from '@/ui/figures/FactLines';
import { Spinner } from '@/ui/icons/Spinner';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { SalaryHistory } from './SalaryHistory';
import { salaryEventSummary } from './salaryDraft';
import { PAYMENT_SCHEDULES, type SalaryProfile, salarySetupLabel, savedSalaryText } from './salaryProfile';
import { buildSalaryFields, buildSchedulePreview, type SalaryViewModel } from './salaryViewModel';

/**
 * The ids are the SplitMode values. With "equal" no amount is asked for, while "custom" brings up
 * the field for the 15th amount.
 */
const SPLITS = [
  { id: 'equal', label: 'Automatic equal split' },
  { id: 'custom', label: 'Custom 15th amount' },
] as const;

interface SalaryScheduleCardProps {
  readonly viewModel: SalaryViewModel;
  /**
   * False makes the text fields read-only and puts a note in place of the buttons.
   */
  readonly canEdit: boolean;
}

/** Edits an employee's salary and payment schedule, with a preview of the month's installments. */
export function SalaryScheduleCard({ viewModel, canEdit }: SalaryScheduleCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { profile } = useStore(viewModel.store);
  useAutoReload(viewModel);
  // Loading, failure and value are tested one by one, not as alternatives, so a profile that is
  // already there can stay on screen beside a spinner or an error message.
  return (
    <View style={styles.section}>
      {profile.status === 'loading' && <Spinner />}
      <ReadFailure message={profile.message} onRetry={viewModel.load} />
      {profile.value && (
        <>
          <SavedSalary saved={profile.value} />
          <View style={styles.halves}>
            <View style={styles.half}>
              <ScheduleFields viewModel={viewModel} canEdit={canEdit} />
            </View>
            <View style={styles.half}>
              <Preview viewModel={viewModel} saved={profile.value} />
              <SalaryActions viewModel={viewModel} saved={profile.value} canEdit={canEdit} />
            </View>
          </View>
          <Text role="heading" style={styles.strong}>
            Salary history
          </Text>
          <SalaryHistory history={profile.value.history} />
        </>
      )}
    </View>
  );
}

/**
 * Shows what is stored, whatever is being typed in the fields below. The warning about later
 * events matters because the salary recorded last isn't the current one while such events exist.
 */
function SavedSalary({ saved }: { readonly saved: SalaryProfile }) {
  const styles = useStyles(buildCardPageStyles);
  const { amount, appliesFrom, laterEvents } = saved;
  // Two later events give one line, such as "TZS 400,000 from 2027-01-01; TZS 450,000 from
  // 2027-06-01". Without events the text is empty, which hides the warning.
  const later = laterEvents.map((event) => `${formatMoneyWhole(event.amount)} from ${event.effectiveOn}`).join('; ');
  // filter(Boolean) drops the date part when appliesFrom is null, so no separator is left dangling
  // after the schedule label.
  return (
    <View>
      <Text style={styles.strong}>{`Current saved salary: ${savedSalaryText(amount)}`}</Text>
      <Text style={styles.hint}>
        {[salarySetupLabel(saved), appliesFrom && `Applies from ${appliesFrom}.`].filter(Boolean).join(' · ')}
      </Text>
      {later !== '' && <Text style={styles.message}>{`A later salary event still applies: ${later}.`}</Text>}
    </View>
  );
}

/**
 * Amounts are formatted at each keystroke, before they reach the view model, so the draft holds
 * the formatted text. The base salary goes through the decimal formatter because it may have
 * cents, the other amounts through the one for whole numbers. Each change passes on just the field
 * that was edited. Switching from split to monthly therefore hides the split fields without
 * sending a change for them.
 */
function ScheduleFields({ viewModel, canEdit }: SalaryScheduleCardProps) {
  const styles = useStyles(buildCardPageStyles);
  // Without a selector, useStore returns the whole state, so the fields are drawn again after any
  // change in the store.
  const fields = buildSalaryFields(useStore(viewModel.store));
  return (
    <>
      <Text style={styles.hint}>
        Saving this schedule does not pay, disburse, or recover money. Enter the 15th amount here. No installment is
        invented.
      </Text>
      <View style={styles.fields}>
        <FormTextField
          label="New base salary (TZS)"
          placeholder="Leave empty to keep the saved salary"
          number="amount"
          editable={canEdit}
          value={fields.amount}
          onChangeText={(amount) => viewModel.type({ amount: formatDecimalAmountTyping(amount) })}
          containerStyle={styles.field}
        />
        <View style={styles.field}>
          <DatePickField
            label="Salary effective date"
            allowEmpty
            emptyLabel="Select a date"
            value={fields.date}
            onChange={(date) => viewModel.type({ date })}
          />
        </View>
      </View>
      <CompactChoiceRow
        label="Payment schedule"
        value={fields.schedule}
        options={PAYMENT_SCHEDULES}
        onChange={(schedule) => viewModel.type({ schedule })}
      />
      {fields.schedule === 'split' && (
        <CompactChoiceRow
          label="Installment split"
          value={fields.splitMode}
          options={SPLITS}
          onChange={(splitMode) => viewModel.type({ splitMode })}
        />
      )}
      {fields.schedule === 'split' && fields.splitMode === 'custom' && (
        <FormTextField
          label="15th amount (TZS)"
          placeholder="Enter the actual 15th amount"
          number="whole"
          editable={canEdit}
          value={fields.fifteenth}
          onChangeText={(fifteenth) => viewModel.type({ fifteenth: formatWholeAmountTyping(fifteenth) })}
        />
      )}
      <View style={styles.fields}>
        <FormTextField
          label="NSSF this month (TZS)"
          placeholder="Entered NSSF deduction, or 0"
          number="whole"
          editable={canEdit}
          value={fields.nssf}
          onChangeText={(nssf) => viewModel.type({ nssf: formatWholeAmountTyping(nssf) })}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Loan deduction this month (TZS)"
          placeholder="This month’s deduction, not the loan balance"
          number="whole"
          editable={canEdit}
          value={fields.loanDeduction}
          onChangeText={(loanDeduction) => viewModel.type({ loanDeduction: formatWholeAmountTyping(loanDeduction) })}
          containerStyle={styles.field}
        />
      </View>
      <Text style={styles.hint}>
        NSSF and loan deduction are applied once. Month-end is monthly net minus the 15th amount.
      </Text>
    </>
  );
}

interface WithSavedProps {
  readonly viewModel: SalaryViewModel;
  /**
   * The loaded profile. The card draws these parts only once there is one, so they needn't handle
   * its absence.
   */
  readonly saved: SalaryProfile;
}

/**
 * Shows how the month would be paid with the values typed so far, before anything is saved. For
 * example, a gross of 500,000 with 50,000 NSSF and a 20,000 loan deduction leaves a net of
 * 430,000. A custom 15th amount of 100,000 then leaves 330,000 for the month-end, and the two
 * installments add up to the net again.
 */
function Preview({ viewModel, saved }: WithSavedProps) {
  const styles = useStyles(buildCardPageStyles);
  const fields = buildSalaryFields(useStore(viewModel.store));
  // The saved amount goes in as well, because an empty salary field means that the saved salary is
  // kept.
  const preview = buildSchedulePreview(fields, saved.amount);
  // The fault alone decides the status line: any text in it means "Not ready", an empty one means
  // that the installments match. The summary of the salary event waits for a typed amount, since
  // without one there is no new salary to describe.
  return (
    <View role="group" aria-label="Preview" style={styles.card}>
      <FactLines
        lines={[
          { label: 'Gross', text: formatShillingsOrDash(preview.gross) },
          { label: 'Deductions', text: formatShillingsOrDash(preview.deductions) },
          { label: 'Monthly net', text: formatShillingsOrDash(preview.net) },
          { label: '15th', text: formatShillingsOrDash(preview.fifteenth) },
          { label: 'Month-end remainder', text: formatShillingsOrDash(preview.monthEnd) },
          { label: 'Installment total', text: formatShillingsOrDash(preview.total) },
        ]}
      />
      <Text role="status" style={preview.fault ? styles.message : styles.strong}>
        {preview.fault ? `Not ready: ${preview.fault}` : 'Ready: installments match monthly net.'}
      </Text>
      {fields.amount.trim() !== '' && <Text style={styles.hint}>{salaryEventSummary(saved.amount, fields)}</Text>}
    </View>
  );
}

function SalaryActions({ viewModel, saved, canEdit }: WithSavedProps & Pick<SalaryScheduleCardProps, 'canEdit'>) {
  const styles = useStyles(buildCardPageStyles);
  // The selector picks the one entry for salary actions, so other changes in the store don't
  // redraw the buttons. The entry names the running action, and undefined means that none is
  // running.
  const working = useStore(viewModel.store, ({ busy }) => busy.get('salary'));
  // This return has to stay below the hooks, which React needs to run in the same order on every
  // render.
  if (!canEdit) {
    return (
      <Text style={styles.message}>
        You cannot change salary. A clerk can pay an approved salary, but cannot edit the salary amount.
      </Text>
    );
  }
  // Either running action disables both buttons, so a save and a change of the current salary
  // can't be started side by side here. Only the button of the running action shows as busy. The
  // second button needs a recorded salary to make current and at least one later event that stands
  // in its way.
  return (
    <View style={styles.row}>
      <ActionButton
        label="Save salary & schedule"
        busy={working === 'save'}
        disabled={working !== undefined}
        onPress={() => void viewModel.save()}
      />
      {saved.lastRecorded && saved.laterEvents.length > 0 && (
        <ActionButton
          tone="plain"
          label="Make the saved amount current"
          busy={working === 'make current'}
          disabled={working !== undefined}
          onPress={() => void viewModel.makeCurrent()}
        />
      )}
    </View>
  );
}
