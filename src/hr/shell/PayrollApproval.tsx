/*
 * Takes one payroll month through its approval steps. A view model made for the month loads the
 * summary, findNextPayrollApproval derives the next step from it, and that step is offered as a
 * button. Pressing the button only stores the step as pending, which swaps it for a question;
 * viewModel.confirm() is called from the Confirm button alone. Until the summary has a periodId,
 * nothing shows except what ReadFailure renders.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { payrollStatusLabel } from '@/records/payroll/payrollStatus';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useHrShell } from './hrShellContext';
import { createPayrollMonthViewModel, findNextPayrollApproval } from './payrollMonthViewModel';

const PATH =
  'The path is Calculated, then Reviewed, then Approved. Clerk cannot take these steps. Paid and partially paid come only from Record salary payment.';

/** Moves a payroll month from calculated to reviewed and approved. Nothing is paid here. */
export function PayrollApproval({ period }: { readonly period: PayrollMonthPeriod }) {
  const styles = useStyles(buildCardPageStyles);
  const { token, showInlineMessage } = useHrShell();
  // The initializer runs once per mount, so a changed period alone would keep the old month's view
  // model. PayrollTab passes the month as the key, which remounts this component for each month.
  const [viewModel] = useState(() => createPayrollMonthViewModel(token, period, showInlineMessage));
  const { summary, pending, busy } = useStore(viewModel.store);
  useAutoReload(viewModel);
  const step = findNextPayrollApproval(summary.value);
  // The question shows only while the pending step is still the next one. If a reload moves the
  // month on, the two differ and the question goes away. The null test also lets TypeScript treat
  // step as present wherever isAsked is true.
  const isAsked = step !== null && step.next === pending;
  // setState merges, so summary and busy keep their values.
  const decide = (next: typeof pending) => viewModel.store.setState({ pending: next });
  return (
    <>
      <ReadFailure message={summary.message} onRetry={viewModel.load} />
      {summary.value?.periodId && (
        <ExpandableDetails label={`Payroll approval (not payment) · ${period.label}`}>
          <View style={styles.section}>
            <Text style={styles.strong}>{`Payroll status: ${payrollStatusLabel(summary.value.periodStatus)}`}</Text>
            <Text style={styles.hint}>{PATH}</Text>
            {step && !isAsked && (
              <ActionButton label={step.label} onPress={() => decide(step.next)} style={styles.send} />
            )}
            {isAsked && (
              <>
                <Text role="alert" style={styles.message}>{`${period.label}: ${step.confirm}`}</Text>
                <View style={styles.row}>
                  <ActionButton
                    label={`Confirm ${step.label}`}
                    busy={busy.has('approval')}
                    onPress={() => void viewModel.confirm()}
                  />
                  <ActionButton
                    tone="plain"
                    label="Cancel"
                    disabled={busy.has('approval')}
                    onPress={() => decide(null)}
                  />
                </View>
              </>
            )}
          </View>
        </ExpandableDetails>
      )}
    </>
  );
}
