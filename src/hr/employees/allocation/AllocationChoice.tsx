import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { GroupMembership } from './GroupMembership';
import { type PendingAllocation, pendingAllocationText } from './pendingAllocation';

type AllocationKind = PendingAllocation['kind'];

/** The error while the choice is incomplete. */
const LACKS: Readonly<Record<AllocationKind, string>> = {
  direct: 'Choose a truck, or "No allocation".',
  group: 'Choose a truck cost group and fill in its fields, or choose "No allocation".',
  owner_personal: 'Choose a truck owner and an amount, or "No allocation".',
};
const KINDS: readonly { readonly id: AllocationKind; readonly label: string }[] = [
  { id: 'direct', label: 'Direct Truck Assignment' },
  { id: 'group', label: 'Truck Cost Group' },
  { id: 'owner_personal', label: 'Truck Owner Personal Expense' },
];

interface AllocationChoiceProps {
  /** Undefined for a new employee. */
  readonly employeeId?: string;
  readonly jobTitle: string;
  readonly salary: number;
  /** Saved together with the employee. */
  readonly pending: PendingAllocation | null;
  /** If the choice is incomplete, `pending` is null and `lacks` is the error message. */
  onPending(pending: PendingAllocation | null, lacks: string): void;
  readonly error?: string;
  /** Describes what the chosen kind would change. */
  summaryOf?(kind: AllocationKind, label: string): string;
}

/** Chooses who bears an employee's salary cost: a truck, a group of trucks, or a truck owner. */
export function AllocationChoice({ summaryOf, error, ...props }: AllocationChoiceProps) {
  const styles = useStyles(buildCardPageStyles);
  const [kind, setKind] = useState<AllocationKind | 'none'>(props.pending?.kind ?? 'none');
  const label = KINDS.find(({ id }) => id === kind)?.label;
  return (
    <View style={styles.section}>
      <CompactChoiceRow
        label="Salary-cost allocation"
        value={kind}
        options={[{ id: 'none', label: 'No allocation' }, ...KINDS]}
        onChange={(next) => {
          setKind(next);
          if (props.pending?.kind !== next) props.onPending(null, next === 'none' ? '' : LACKS[next]);
        }}
      />
      <Text style={styles.hint}>
        {kind !== 'none' && label && summaryOf
          ? summaryOf(kind, label)
          : kind === 'none'
            ? 'No allocation is selected. Saving these details does not create a truck assignment or a cost-group membership. Choose an allocation only if you want to add one.'
            : 'The allocation is saved together with the employee. This does not record a salary payment.'}
      </Text>
      <FieldError message={error} />
      {props.pending && <Text style={styles.strong}>{`Not saved yet: ${pendingAllocationText(props.pending)}`}</Text>}
      {kind !== 'none' && <AllocationEditor kind={kind} isInForm={!summaryOf} {...props} />}
    </View>
  );
}

function AllocationEditor({
  kind,
  employeeId,
  jobTitle,
  salary,
  isInForm,
  ...props
}: AllocationChoiceProps & { readonly kind: AllocationKind; readonly isInForm: boolean }) {
  const { token, panels, onMessage, workforce } = useEmployeePanel();
  const { DirectTruckAssign, OwnerPersonalAllocationPanel } = panels;
  const hold = (pending: PendingAllocation | null) => props.onPending(pending, pending ? '' : LACKS[kind]);
  const shared = {
    token,
    employeeId,
    isInForm,
    onMessage,
    // The editor has saved this allocation itself, so it is no longer pending.
    onSaved: () => {
      props.onPending(null, '');
      void workforce.load();
    },
  };
  if (kind === 'direct') {
    return (
      <DirectTruckAssign
        {...shared}
        jobTitle={jobTitle}
        onPending={(pending) => hold(pending && { kind: 'direct', ...pending })}
      />
    );
  }
  if (kind === 'owner_personal') {
    return (
      <OwnerPersonalAllocationPanel
        {...shared}
        defaultSalary={salary}
        onPending={(pending) => hold(pending && { kind: 'owner_personal', ...pending })}
      />
    );
  }
  return <GroupMembership {...shared} onPending={(pending) => hold(pending && { kind: 'group', ...pending })} />;
}
