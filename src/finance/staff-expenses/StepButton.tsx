import { useStore } from 'zustand';

import { ActionButton, type ButtonTone } from '@/ui/buttons/ActionButton';

import type { StaffExpenseVerdict } from './expenseDecisionActions';
import type { StaffExpenseViewModel } from './staffExpenseViewModel';

interface StepButtonProps {
  readonly viewModel: StaffExpenseViewModel;
  /** Where on the page the result is shown, and the name of the action. */
  readonly place: string;
  readonly step: string;
  readonly label: string;
  readonly tone?: ButtonTone;
  onPress(): unknown;
}

/** While one action runs, its button shows a spinner and all others are disabled. */
export function StepButton({ viewModel, place, step, label, tone = 'plain', onPress }: StepButtonProps) {
  const running = useStore(viewModel.store, ({ busy }) => busy.get('write'));
  const isHere = useStore(viewModel.store, ({ message }) => message.at === place);
  return (
    <ActionButton
      label={label}
      tone={tone}
      busy={isHere && running === step}
      disabled={running !== undefined}
      onPress={() => void onPress()}
    />
  );
}

interface ApproveOrRejectProps extends Pick<StepButtonProps, 'viewModel' | 'place'> {
  readonly labels: readonly [approve: string, reject: string];
  onPress(verdict: StaffExpenseVerdict): unknown;
}

export function ApproveOrReject({ labels: [approve, reject], onPress, ...at }: ApproveOrRejectProps) {
  return (
    <>
      <StepButton {...at} step="approve" label={approve} onPress={() => onPress('approve')} />
      <StepButton {...at} step="reject" label={reject} tone="danger" onPress={() => onPress('reject')} />
    </>
  );
}
