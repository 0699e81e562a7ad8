import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { GroupMembership } from './GroupMembership';
import { type PendingAllocation, pendingAllocationText } from './pendingAllocation';

type AllocationKind = PendingAllocation['kind'];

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
  onPending(pending: PendingAllocation | null): void;
  /** Says what the chosen kind would change. */
  summaryOf?(kind: AllocationKind, label: string): string;
}

/** Who is to bear somebody's salary. Nothing is chosen until the user wants to change it. */
export function AllocationChoice({ summaryOf, ...props }: AllocationChoiceProps) {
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
          if (props.pending?.kind !== next) props.onPending(null);
        }}
      />
      <Text style={styles.hint}>
        {kind !== 'none' && label && summaryOf
          ? summaryOf(kind, label)
          : kind === 'none'
            ? 'No allocation is selected. Saving these details does not create a truck assignment or a cost-group membership. Choose one only when you want to add it.'
            : 'The truck or group you choose is saved when you press Save Changes. Saving it does not record a salary payment.'}
      </Text>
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
  onPending,
}: AllocationChoiceProps & { readonly kind: AllocationKind; readonly isInForm: boolean }) {
  const { token, panels, onMessage, workforce } = useEmployeePanel();
  const { DirectTruckAssign, OwnerPersonalAllocationPanel } = panels;
  const shared = {
    token,
    employeeId,
    isInForm,
    onMessage,
    // What the editor has saved itself doesn't wait any more.
    onSaved: () => {
      onPending(null);
      void workforce.load();
    },
  };
  if (kind === 'direct') {
    return (
      <DirectTruckAssign
        {...shared}
        jobTitle={jobTitle}
        onPending={(pending) => onPending(pending && { kind: 'direct', ...pending })}
      />
    );
  }
  if (kind === 'owner_personal') {
    return (
      <OwnerPersonalAllocationPanel
        {...shared}
        defaultSalary={salary}
        onPending={(pending) => onPending(pending && { kind: 'owner_personal', ...pending })}
      />
    );
  }
  return <GroupMembership {...shared} onPending={(pending) => onPending(pending && { kind: 'group', ...pending })} />;
}
