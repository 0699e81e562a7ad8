import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { codeToWords } from '@/core/text/codeToWords';
import { countWithNoun } from '@/core/text/countWithNoun';
import { useStyles } from '@/core/theme/useStyles';
import { payrollStatusLabel } from '@/records/payroll/payrollStatus';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { selectDraftLines } from './payrollSelection';
import {
  getNextPayrollApprovalStep,
  getPendingDraftLineApproval,
  getSecondInstallmentDate,
  getSelectedPayrollPlan,
  selectedDraftLineIds,
} from './payrollState';
import type { PayrollViewModel } from './payrollViewModel';
import { visibleRows } from './visibleRows';

const LEFT_OVER =
  'Period approval does not approve leftover calculated lines. Search and tick only the employees you intend to approve. The visible-list helper never pays anyone.';

/** Calculates, reviews and approves a payroll month. Nothing here pays anybody. */
export function PayrollPreparation({ viewModel }: { readonly viewModel: PayrollViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { selected, busy, reading, pending } = state;
  const plan = getSelectedPayrollPlan(state);
  const step = getNextPayrollApprovalStep(plan);
  const ask = (next: typeof pending) => viewModel.store.setState({ pending: next });
  return (
    <View style={styles.section}>
      <View style={styles.fields}>
        <View style={layout.date}>
          <DatePickField
            label="Month-end date (stored)"
            value={getSecondInstallmentDate(state)}
            onChange={(day) => viewModel.store.setState({ secondDate: { day } })}
          />
        </View>
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label={reading > 0 ? 'Working…' : 'Refresh payroll'}
          disabled={reading > 0}
          onPress={viewModel.refresh}
        />
        <ActionButton
          tone="plain"
          label="Prepare selected"
          disabled={!plan || selected.length === 0}
          busy={busy.get('preparation') === 'selected'}
          onPress={() => void viewModel.prepare(false)}
        />
        <ActionButton
          tone="plain"
          label="Prepare all ready"
          disabled={!plan}
          busy={busy.get('preparation') === 'all'}
          onPress={() => void viewModel.prepare(true)}
        />
      </View>
      {plan && <Text style={styles.strong}>{payrollStatusLabel(plan.periodStatus)}</Text>}
      {step && (
        <Confirmed
          label={step.label}
          question={step.confirm}
          isAsked={pending === step.next}
          busy={busy.has('approval')}
          onAsk={() => ask(step.next)}
          onConfirm={() => void viewModel.takeStep()}
          onCancel={() => ask(null)}
        />
      )}
      {plan && <DraftLines viewModel={viewModel} />}
    </View>
  );
}

/** Approves payroll lines that were calculated after their month had been approved. */
function DraftLines({ viewModel }: { readonly viewModel: PayrollViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const plan = getSelectedPayrollPlan(state);
  const offer = plan && getPendingDraftLineApproval(plan);
  if (!offer) return null;
  const chosen = selectedDraftLineIds(plan, state.selected).length;
  const lines = countWithNoun(offer.lines, 'calculated draft line');
  const ask = (pending: 'approve-lines' | null) => viewModel.store.setState({ pending });
  return (
    <View style={styles.card}>
      <Text style={styles.message}>
        {`Period ${codeToWords(plan.periodStatus)}. ${lines} still need line approval before they become payable.`}
      </Text>
      <Text style={styles.hint}>{LEFT_OVER}</Text>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label="Select visible calculated draft lines"
          onPress={() => viewModel.change((now) => selectDraftLines(visibleRows(plan.rows, now)))}
        />
      </View>
      <Confirmed
        label={offer.label}
        question={`${offer.confirm} Selected draft lines: ${chosen}.`}
        isAsked={state.pending === 'approve-lines'}
        disabled={chosen === 0}
        busy={state.busy.has('approval')}
        onAsk={() => ask('approve-lines')}
        onConfirm={() => void viewModel.approveLines()}
        onCancel={() => ask(null)}
      />
    </View>
  );
}

interface ConfirmedProps {
  readonly label: string;
  readonly question: string;
  readonly isAsked: boolean;
  readonly disabled?: boolean;
  readonly busy: boolean;
  onAsk(): void;
  onConfirm(): void;
  onCancel(): void;
}

/** A button that asks for a confirmation in its own place before it acts. */
function Confirmed({ label, question, isAsked, disabled, busy, onAsk, onConfirm, onCancel }: ConfirmedProps) {
  const styles = useStyles(buildCardPageStyles);
  if (!isAsked) {
    return (
      <View style={styles.row}>
        <ActionButton label={label} disabled={disabled} onPress={onAsk} />
      </View>
    );
  }
  return (
    <>
      <Text role="alert" style={styles.message}>
        {question}
      </Text>
      <View style={styles.row}>
        <ActionButton label={`Confirm ${label}`} busy={busy} onPress={onConfirm} />
        <ActionButton tone="plain" label="Cancel" disabled={busy} onPress={onCancel} />
      </View>
    </>
  );
}

const layout = StyleSheet.create({ date: { width: 280 } });
