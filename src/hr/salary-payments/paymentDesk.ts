import type { Desk } from '@/core/desks/desk';
import type { OpenSubmission } from '@/core/http/openSubmission';
import type { FundingSource } from '@/records/funding/fundingSources';

import { createBatchReview } from './batchReview';
import { NO_LINKS } from './booksLinks';
import { pickSalaryAccountSource, withChosen } from './fundingLists';
import { createPaymentEntries } from './paymentEntries';
import { followTarget, isSameInstallment, type PaymentForm, type PaymentTarget } from './paymentForm';
import { createPaymentRecording } from './paymentRecording';
import { createPaymentRoom, NOT_RECORDED, type PaymentDeskState, type PaymentHost } from './paymentRoom';

export interface PaymentDesk extends Desk<PaymentDeskState> {
  /** The panel is about other people now, or another installment. */
  follow(target: PaymentTarget, host: PaymentHost): void;
  /** Says how batches end and takes out of the form what they paid, while the panel is open. Returns how to stop. */
  followBatches(): () => void;
  change(part: Partial<PaymentForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** For a new payment, or for one that may be in the books already. */
  chooseSalaryAccount(mode: 'new' | 'historical'): void;
  clearPreview(): void;
  review(): Promise<void>;
  record(): Promise<void>;
  /** Looks what became of a batch whose answer was lost. */
  settle(open: OpenSubmission): Promise<void>;
  tell(text: string, isGood: boolean): void;
}

const NEW_PAYMENT =
  'New salary payment does not link an old transfer. Confirm creates one salary expense on the selected funding account. It does not send Selcom. The supplier available balance is a ledger figure, not proof that money reached the employees.';

export function createPaymentDesk(token: string, target: PaymentTarget, firstHost: PaymentHost): PaymentDesk {
  const room = createPaymentRoom(token, target, firstHost);
  const { desk, tell, now } = room;
  const { getState, setState } = desk.store;
  const entries = createPaymentEntries(room);
  const { linkSubject, setForm, findLinks } = entries;
  const review = createBatchReview(room);
  const { clearPreview } = review;

  let isAccountPicked = false;
  desk.store.subscribe(({ lists, form }) => {
    const account = lists.value && pickSalaryAccountSource(lists.value);
    if (isAccountPicked || !account || form.fundingId) return;
    isAccountPicked = true;
    setForm({ fundingKind: account.kind, fundingId: account.id });
  });

  return {
    ...desk,
    ...review,
    ...createPaymentRecording(room, entries, review),
    tell,
    follow(target, nextHost) {
      room.setHost(nextHost);
      const before = getState();
      if (target === before.target) return;
      // What was said of one installment isn't true of another.
      if (!isSameInstallment(target, before.target)) setState(NOT_RECORDED);
      const [subject, batch] = [linkSubject(), JSON.stringify(now().batch)];
      const form = followTarget(before.form, before.target, target);
      setState({ target, form });
      if (JSON.stringify(now().batch) !== batch) clearPreview();
      if (linkSubject() !== subject || form.seeksLinks !== before.form.seeksLinks) void findLinks();
    },
    change(part) {
      // A note of the receipt leaves the review on view: it only is no longer of this batch.
      if (Object.keys(part).some((name) => name !== 'receipt')) clearPreview();
      setForm(part);
    },
    chooseSource(source) {
      clearPreview();
      const { lists, form } = getState();
      if (source) setState({ lists: withChosen(lists, source) });
      setForm({ fundingKind: source?.kind ?? form.fundingKind, fundingId: source?.id ?? '' });
    },
    chooseSalaryAccount(mode) {
      clearPreview();
      const { lists, form } = getState();
      const account = lists.value && pickSalaryAccountSource(lists.value);
      setForm({
        seeksLinks: mode === 'historical',
        links: { ...NO_LINKS, copy: mode === 'new' ? NEW_PAYMENT : '' },
        fundingKind: account?.kind ?? form.fundingKind,
        fundingId: account?.id ?? form.fundingId,
      });
    },
  };
}
