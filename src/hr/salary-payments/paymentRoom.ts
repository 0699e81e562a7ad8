import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type DeskState } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';

import { type FundingLists, NO_FUNDING } from './fundingLists';
import { FUNDING_SOURCES, readFunding } from './fundingReads';
import { firstPaymentForm, type PaymentForm, type PaymentTarget } from './paymentForm';
import { type PaymentState, type Preview, paymentState } from './paymentState';
import { peopleOf, type SalaryRecording } from './recordSalaries';

export type PaymentHost = Pick<PayrollPaymentPanelProps, 'onMessage' | 'onRecorded'>;

export interface PaymentDeskState {
  readonly target: PaymentTarget;
  readonly form: PaymentForm;
  readonly lists: Loaded<FundingLists>;
  readonly preview: Preview | null;
  /** What became of the last press; a review has its words itself. */
  readonly said: { readonly text: string; readonly isGood: boolean };
  readonly isLookingForLinks: boolean;
  /** Since the panel was opened, for this installment. */
  readonly hasRecorded: boolean;
  /** What the account should hold after the last recorded batch; null when it isn't known. */
  readonly expectedAvailable: number | null;
}

export const NOTHING_SAID = { text: '', isGood: true };
export const NOT_RECORDED = { said: NOTHING_SAID, hasRecorded: false, expectedAvailable: null } as const;

/** What follows from a desk's form; `busy` while anything is being recorded. */
export function paymentStateOf(
  state: DeskState<PaymentDeskState>,
  { busy = false, mayBeRecorded = state.hasRecorded } = {},
): PaymentState {
  return paymentState({ ...state, lists: state.lists.value ?? NO_FUNDING, busy, mayBeRecorded });
}

/** Whom the panel is about. A payment in full can be reversed too. */
export function peopleOfPanel({ rows, chosen }: PaymentTarget): PaymentTarget['chosen'] {
  return rows.length === 0 && chosen.length === 1 ? chosen : rows;
}

/** Whom a batch was for, if the panel is about it. */
export function peopleOfBatch(recording: SalaryRecording | null, target: PaymentTarget): readonly string[] {
  const place = { period_start: target.periodStart, installment: target.installment };
  return peopleOf(recording, place, peopleOfPanel(target));
}

/** What all parts of the desk work with. */
export type PaymentRoom = ReturnType<typeof createPaymentRoom>;

export function createPaymentRoom(token: string, target: PaymentTarget, firstHost: PaymentHost) {
  let host = firstHost;
  const desk = createDesk<PaymentDeskState>(
    {
      target,
      form: firstPaymentForm(target),
      lists: LOADING,
      preview: null,
      isLookingForLinks: false,
      ...NOT_RECORDED,
    },
    (text, isError) => text && tell(text, !isError),
  );
  const now = () => paymentStateOf(desk.store.getState());

  function tell(text: string, isGood: boolean): void {
    desk.store.setState({ said: { text, isGood } });
    if (text) host.onMessage(text, isGood ? 'ok' : 'err');
  }

  readInto(desk, 'lists', {
    of: [FUNDING_SOURCES],
    failure: 'Funding sources could not be loaded.',
    ask: () => readFunding(token, () => now().source),
  });

  return {
    token,
    desk,
    tell,
    /** What follows from the form as it is filled in now. */
    now,
    /** Whom to tell at this moment. */
    host: () => host,
    setHost(next: PaymentHost): void {
      host = next;
    },
  };
}
