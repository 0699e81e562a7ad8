import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { useEmployeePanel } from '../EmployeePanelContext';
import { createEmployeeRemovalViewModel } from './employeeRemovalViewModel';

interface EmployeeRemovalProps {
  readonly employeeId: string;
  readonly name: string;
  readonly code: string;
}

/** Deletes or archives an employee. The server decides which of the two is possible. */
export function EmployeeRemoval({ employeeId, name, code }: EmployeeRemovalProps) {
  const styles = useStyles(buildCardPageStyles);
  const { token, onMessage, profile, onEmployeeId } = useEmployeePanel();
  const [viewModel] = useState(() => {
    const onRemoved = () => {
      const { pane } = profile.store.getState();
      if (pane.kind !== 'employee' || pane.employee.id !== employeeId) return;
      profile.drop();
      onEmployeeId('');
    };
    return createEmployeeRemovalViewModel(token, { employeeId, name, code, onRemoved }, (text, isError) =>
      onMessage(text, isError ? 'err' : 'ok'),
    );
  });
  const { check, error, busy } = useStore(viewModel.store);
  const isBusy = busy.has('removal');
  return (
    <View style={styles.section}>
      {!check && (
        <View style={styles.row}>
          <ActionButton tone="danger" label="Delete Employee" busy={isBusy} onPress={() => void viewModel.ask()} />
        </View>
      )}
      <FieldError message={error} />
      {check && (
        <View role="group" aria-label="Delete Employee" style={styles.card}>
          <Text role="heading" style={styles.strong}>
            {`${check.name} · ${check.code || 'No employee number'}`}
          </Text>
          <Text style={styles.text}>{check.message}</Text>
          {check.reasons.map((reason) => (
            <Text key={reason} style={styles.message}>
              {reason}
            </Text>
          ))}
          <View style={styles.row}>
            <ActionButton
              tone={check.canDelete ? 'danger' : 'plain'}
              label={check.canDelete ? 'Delete Employee' : 'Archive / Deactivate'}
              busy={isBusy}
              onPress={() => void viewModel.remove()}
            />
            <ActionButton tone="quiet" label="Cancel" disabled={isBusy} onPress={viewModel.cancel} />
          </View>
        </View>
      )}
    </View>
  );
}
