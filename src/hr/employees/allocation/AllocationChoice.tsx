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

/** What the form says while the choice isn't whole. */
const LACKS: Readonly<Record<AllocationKind, string>> = {
  direct: 'Choose the truck, or "No allocation".',
  group: 'Choose the truck cost group with all that it asks for, or "No allocation".',
  owner_personal: 'Choose the truck owner and the amount, or "No allocation".',
};
const KINDS: readonly { readonly id: AllocationKind; readonly label: string }[] = [
  { id: 'direct', label: 'Direct Truck Assignment' },
  { id: 'group', label: 'Truck Cost Group' },
  { id: 'owner_personal', label: 'Truck Owner Personal Expense' },
];

interface AllocationChoiceProps {
  /** Absent for somebody who isn't saved yet. */
  readonly employeeId?: string;
  readonly jobTitle: string;
  readonly salary: number;
  /** Goes out with the next save of the employee. */
  readonly pending: PendingAllocation | null;
  /** While a chosen kind has nothing to be saved, `lacks` says why. */
  onPending(pending: PendingAllocation | null, lacks: string): void;
  readonly error?: string;
  /** Says what the chosen kind would change. */
  summaryOf?(kind: AllocationKind, label: string): string;
}

/** Who is to bear somebody's salary. Nothing is chosen until the user wants to change it. */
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
            ? 'No allocation is selected. Saving these details does not create a truck assignment or a cost-group membership. Choose one only when you want to add it.'
            : 'What you choose is saved with the employee. Saving it does not record a salary payment.'}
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
    // What the editor has saved itself doesn't wait any more.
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
