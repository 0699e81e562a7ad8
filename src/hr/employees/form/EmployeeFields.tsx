import { type PropsWithChildren, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FoldingSection } from '@/ui/inputs/FoldingSection';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { AllocationChoice } from '../allocation/AllocationChoice';
import type { PendingAllocation } from '../allocation/pendingAllocation';
import { useWorkforceState } from '../EmployeePanelContext';
import { EMPLOYMENT_STATUSES, EMPLOYMENT_TYPES, employmentStatusEffect } from '../record/employeeRecord';
import { DraftText } from './DraftText';
import type { EmployeeForm } from './employeeForm';
import { LinkedUserField } from './LinkedUserField';
import { PayoutMethodFields } from './PayoutMethodFields';
import { SalaryEventFields } from './SalaryEventFields';

interface EmployeeFieldsProps {
  readonly form: EmployeeForm;
  readonly title: string;
  readonly saveLabel: string;
  onAllocation(pending: PendingAllocation | null, lacks: string): void;
  onCancel(): void;
}

/** The form for a new or existing employee. */
export function EmployeeFields({ form, title, saveLabel, onAllocation, onCancel }: EmployeeFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { draft, errors, allocation, busy } = useStore(form.store);
  const { opened } = form;
  const isSaving = busy.has('employee');
  const isPayoutWrong = Object.entries(errors).some(([field, error]) => error && /^(bank|mobile)_/.test(field));
  return (
    <View role="group" aria-label={title} style={[styles.card, styles.form]}>
      <View>
        <Text role="heading" style={styles.heading}>
          {title}
        </Text>
        <Text style={styles.hint}>* Required. A failed save keeps what you typed.</Text>
      </View>
      <View style={styles.fields}>
        <DraftText form={form} field="full_name" label="Full name *" placeholder="Name on the payroll" />
        <DraftText
          form={form}
          field="employee_code"
          label="Employee number"
          editable={!opened}
          placeholder={opened ? undefined : 'Assigned on save if blank'}
        />
        <DraftText form={form} field="phone" label="Phone" placeholder="Optional" keyboardType="phone-pad" />
        <DraftText
          form={form}
          field="email"
          label="Email"
          placeholder="name@example.com"
          keyboardType="email-address"
          autoCapitalize="none"
        />
        <DraftText form={form} field="job_title" label="Job title" placeholder="Optional" />
        <DraftText form={form} field="department" label="Department" placeholder="Optional" />
        <View style={[styles.field, own.date]}>
          <DatePickField
            label="Joining date"
            allowEmpty
            emptyLabel="Select a date"
            value={draft.joined_on}
            error={errors.joined_on}
            onChange={(joined_on) => form.type({ joined_on })}
          />
        </View>
      </View>
      <CompactChoiceRow
        label="Employment type"
        value={draft.employment_type}
        options={EMPLOYMENT_TYPES}
        error={errors.employment_type}
        onChange={(employment_type) => form.type({ employment_type })}
      />
      <StatusFields form={form} />
      <Disclosure title="Linked user account" isOpenFirst={draft.user_id !== ''}>
        <LinkedUserField draft={draft} onChange={form.type} />
      </Disclosure>
      <Disclosure title="Salary payout method" isOpenFirst={draft.payout_method !== ''} isWanted={isPayoutWrong}>
        <PayoutMethodFields form={form} method={draft.payout_method} />
      </Disclosure>
      <SalaryEventFields form={form} />
      {opened && <CurrentAllocation employeeId={opened.id} />}
      <AllocationChoice
        employeeId={opened?.id}
        jobTitle={draft.job_title}
        salary={form.savedSalary.value?.amount ?? 0}
        pending={allocation}
        onPending={onAllocation}
        error={errors.allocation}
      />
      <View style={styles.row}>
        <ActionButton isPressedByEnter label={saveLabel} busy={isSaving} onPress={() => void form.save()} />
        <ActionButton tone="plain" label="Cancel" disabled={isSaving} onPress={onCancel} />
      </View>
    </View>
  );
}

/** The saved allocation, which this form doesn't end. */
function CurrentAllocation({ employeeId }: { readonly employeeId: string }) {
  const styles = useStyles(buildCardPageStyles);
  const current = useWorkforceState((state) => state.workspace.value?.rows.find(({ id }) => id === employeeId));
  if (!current) return null;
  return (
    <View>
      <Text style={styles.strong}>{`Current allocation: ${current.allocationLabel || 'Not allocated'}`}</Text>
      <Text style={styles.hint}>To end this allocation, open the Allocation tab.</Text>
    </View>
  );
}

function StatusFields({ form }: Pick<EmployeeFieldsProps, 'form'>) {
  const styles = useStyles(buildCardPageStyles);
  const { stored, draft, statusOn, errors } = useStore(form.store);
  const { employment_status: status } = draft;
  const before = form.opened && stored.employment_status;
  return (
    <View style={styles.section}>
      <CompactChoiceRow
        label="Employment status"
        value={status}
        options={EMPLOYMENT_STATUSES}
        error={errors.employment_status}
        onChange={(employment_status) => form.type({ employment_status })}
      />
      <Text style={styles.hint}>
        Employment status is Active, Inactive, Suspended, or Terminated. It is separate from employment type, the salary
        payment schedule, and the payout method.
      </Text>
      {before && before !== status && (
        <>
          <DatePickField
            label="Date recorded on employment history"
            proposesToday
            value={statusOn}
            error={errors.status_on}
            onChange={(day) => form.store.setState({ statusOn: day, errors: { ...errors, status_on: '' } })}
          />
          <Text style={styles.hint}>{employmentStatusEffect(status, statusOn)}</Text>
        </>
      )}
    </View>
  );
}

interface DisclosureProps extends PropsWithChildren {
  readonly title: string;
  readonly isOpenFirst: boolean;
  /** Opens the section, because a field in it has an error. */
  readonly isWanted?: boolean;
}

function Disclosure({ title, isOpenFirst, isWanted = false, children }: DisclosureProps) {
  const [isOpen, setOpen] = useState(isOpenFirst);
  if (isWanted && !isOpen) setOpen(true);
  return (
    <FoldingSection title={title} isOpen={isOpen} onToggle={() => setOpen(!isOpen)}>
      {children}
    </FoldingSection>
  );
}

/** Keeps the date field from filling the whole line when it is alone there. */
const own = StyleSheet.create({ date: { maxWidth: 360 } });
