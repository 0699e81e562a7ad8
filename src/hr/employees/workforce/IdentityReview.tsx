import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { identityHold } from '@/records/payroll/payFacts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { ToldInWindow } from '../ToldInWindow';
import { usePayFacts } from './usePayFacts';

/** Explains why an employee can't be paid until their identity is confirmed. */
export function IdentityReview() {
  const styles = useStyles(buildCardPageStyles);
  const { workforce, canPay } = useEmployeePanel();
  const heldId = useWorkforceState((state) => state.heldId);
  const person = useWorkforceState((state) => state.workspace.value?.rows.find(({ id }) => id === heldId));
  const isBusy = useWorkforceState((state) => state.busy.has('identity'));
  const hold = identityHold(usePayFacts().get(heldId));
  if (!heldId) return null;
  return (
    <SheetWindow title="Identity review" maxWidth={520} onClose={() => workforce.store.setState({ heldId: '' })}>
      {person && <Text style={styles.strong}>{`${person.fullName} · ${person.employeeCode}`}</Text>}
      <Text style={styles.text}>
        {hold.held
          ? `${hold.next}. ${hold.resolve}`
          : 'There is no unresolved identity exclusion on this employee for the selected month.'}
      </Text>
      <Text style={styles.hint}>
        This hold is not a missing workbook link. Confirming identity does not record a payment.
      </Text>
      {canPay ? (
        <SheetFooter>
          <ActionButton label="Confirm identity" busy={isBusy} onPress={() => void workforce.confirmIdentity()} />
        </SheetFooter>
      ) : (
        <Text style={styles.hint}>Payroll payment permission is needed to confirm identity.</Text>
      )}
      <ToldInWindow />
    </SheetWindow>
  );
}
