import { useState } from 'react';
import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { useStyles } from '@/core/theme/useStyles';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { endEmployeeAllocation } from './endEmployeeAllocation';
import { allocationChangeSummary } from './pendingAllocation';

/** Ends the employee's allocation to trucks and groups. The first press only shows what would change. */
export function EndAllocation({ current }: { readonly current: EmployeeWorkspaceRow }) {
  const styles = useStyles(buildCardPageStyles);
  const { token, onMessage, workforce } = useEmployeePanel();
  const [day, setDay] = useState('');
  const [reviewed, setReviewed] = useState('');
  const [guard, isBusy] = useActionGuard();
  const summary = allocationChangeSummary(current.allocationLabel, 'Not allocated', day);
  const isReviewed = reviewed === summary;

  const end = () =>
    guard(async () => {
      if (!day) return onMessage('Choose the date this allocation ends.');
      if (!isReviewed) {
        setReviewed(summary);
        return onMessage(summary, 'ok');
      }
      const refusal = REFUSALS[current.allocationKind];
      if (refusal) return onMessage(refusal);
      try {
        await endEmployeeAllocation(token, current, day);
      } catch (error) {
        onMessage(parseApiError(error, 'The allocation could not be ended. The dates you entered were kept.'));
        // Some of the allocations may have ended.
        return workforce.load();
      }
      setReviewed('');
      await workforce.load();
      onMessage('Allocation ended. No salary payment or expense was created.', 'ok');
    });

  return (
    <View role="group" aria-label="End the current allocation" style={styles.card}>
      <Text role="heading" style={styles.strong}>
        End the current allocation
      </Text>
      <Text style={styles.hint}>
        Leave this employee unallocated from the date you choose. Saved payroll months stay as they were.
      </Text>
      <DatePickField label="Unallocated from" allowEmpty emptyLabel="Select a date" value={day} onChange={setDay} />
      {isReviewed && <Text style={styles.text}>{reviewed}</Text>}
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label={isReviewed ? 'Confirm end allocation' : 'Review end allocation'}
          busy={isBusy}
          onPress={() => void end()}
        />
      </View>
    </View>
  );
}

const REFUSALS: Readonly<Partial<Record<EmployeeWorkspaceRow['allocationKind'], string>>> = {
  none: 'This employee is already unallocated.',
  unavailable: 'Couldn’t load this employee’s allocation. Nothing was ended.',
};
