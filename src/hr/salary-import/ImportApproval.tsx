import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { Icon } from '@/ui/icons/Icon';
import { StaysInSight } from '@/ui/lists/StaysInSight';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { canApproveSalaryImport, hasCheckedDecisions } from './salaryImportState';
import type { SalaryImportViewModel } from './salaryImportViewModel';

export function ImportApproval({ viewModel }: { readonly viewModel: SalaryImportViewModel }) {
  const isDecided = useStore(viewModel.store, ({ summary }) => summary?.unresolved === 0);
  const approval = <Approval viewModel={viewModel} />;
  // Once every row is decided, the button stays visible. It would otherwise be below hundreds of rows.
  return isDecided ? <StaysInSight>{approval}</StaysInSight> : approval;
}

function Approval({ viewModel }: { readonly viewModel: SalaryImportViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { isReviewed, busy } = state;
  const words = `${isReviewed ? 'Confirmed' : 'Confirm'}: I have reviewed this file. Apply salary history only.`;
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <CheckPressable
          checked={isReviewed}
          aria-label={words}
          // The check in progress may still change the rows that the user confirms.
          disabled={busy.size > 0}
          onPress={viewModel.toggleReviewed}
          style={[styles.row, LINE]}
        >
          <Icon name={isReviewed ? 'checkbox' : 'square-outline'} size={22} color={styles.text.color} />
          <Text style={[styles.strong, WORDS]}>{words}</Text>
        </CheckPressable>
        <ActionButton
          label="Approve & Apply"
          busy={busy.get('workbook') === 'approve'}
          disabled={busy.size > 0 || !canApproveSalaryImport(state)}
          onPress={() => void viewModel.approve()}
        />
      </View>
      {busy.size === 0 && !hasCheckedDecisions(state) && (
        <Text style={styles.message}>The date or a row has changed since the last check. Press Check again.</Text>
      )}
    </View>
  );
}

const LINE = { minHeight: 44, flexShrink: 1, flexWrap: 'nowrap' } as const;
const WORDS = { flexShrink: 1 };
