import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { EmployeeViewModel } from '../profile/employeeViewModel';
import { AllocationChoice } from './AllocationChoice';
import { EndAllocation } from './EndAllocation';
import { allocationChangeSummary } from './pendingAllocation';

interface AllocationTabProps {
  readonly employee: EmployeeViewModel;
  /** Undefined if the employee isn't in the loaded list. */
  readonly current: EmployeeWorkspaceRow | undefined;
}

/** Shows and changes who bears the employee's salary cost. */
export function AllocationTab({ employee, current }: AllocationTabProps) {
  const styles = useStyles(buildCardPageStyles);
  const { allocation, record } = useStore(employee.store);
  return (
    <View style={styles.section}>
      {current && (
        <View>
          <Text style={styles.strong}>{`Current allocation: ${current.allocationLabel || 'Not allocated'}`}</Text>
          {[current.salaryCostNote, current.associationLabel].filter(Boolean).map((note) => (
            <Text key={note} style={styles.text}>
              {note}
            </Text>
          ))}
          <Text style={styles.hint}>
            {`Saved monthly base salary: ${current.salaryLabel || 'not configured'}. Base salary, payroll net, and employer cost are different amounts.`}
          </Text>
        </View>
      )}
      <AllocationChoice
        employeeId={employee.id}
        jobTitle={record.value?.job_title ?? current?.jobTitle ?? ''}
        salary={current?.salaryAmount ?? 0}
        pending={allocation}
        onPending={employee.holdAllocation}
        summaryOf={(kind, label) =>
          kind === 'owner_personal'
            ? 'Saving this routes only the component you enter. Direct truck assignments and truck cost groups already saved are left as they are.'
            : allocationChangeSummary(current?.allocationLabel ?? '', label, 'the date you choose')
        }
      />
      {current && <EndAllocation current={current} />}
    </View>
  );
}
