import { pause } from '@/core/actions/abortableWait';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { chooseHistoricalLinks, NO_HISTORICAL_LINKS, readSalaryLedgerEntries } from './historicalLinks';
import type { PayrollPaymentForm } from './payrollPaymentForm';
import type { PayrollPaymentInternals } from './payrollPaymentInternals';

const TYPING_MS = 300;

export type PaymentFormActions = ReturnType<typeof createPaymentFormActions>;

/** Changes the form, and looks for entries in the books that already cover the salaries. */
export function createPaymentFormActions({ token, viewModel, now }: PayrollPaymentInternals) {
  const { getState, setState } = viewModel.store;
  const links = createLatestRequestGuard();

  /** Account, amount and day that the entries were searched for. If one changes, search again. */
  function linkSubject(): string {
    const { form } = getState();
    return [form.fundingKind, form.fundingId, now().totals.recording, form.paidOn].join('|');
  }

  function setForm(part: Partial<PayrollPaymentForm>): void {
    const subject = linkSubject();
    setState(({ form }) => ({ form: { ...form, ...part } }));
    if (linkSubject() !== subject || part.seeksLinks !== undefined) void findLinks();
  }

  async function findLinks(): Promise<void> {
    const pass = links.enter();
    const { form } = getState();
    const total = now().totals.recording;
    const isWanted = form.seeksLinks && form.fundingId !== '' && total > 0;
    setState({
      isLookingForLinks: isWanted,
      form: {
        ...form,
        links: form.seeksLinks ? NO_HISTORICAL_LINKS : { ...NO_HISTORICAL_LINKS, copy: form.links.copy },
      },
    });
    if (!isWanted) return;
    await pause(TYPING_MS);
    if (!pass.current) return;
    const query = new URLSearchParams({
      funding_id: form.fundingId,
      funding_kind: form.fundingKind,
      amount: String(total),
      paid_on: form.paidOn,
    });
    const found = await fetchAuthedResource(`/hr/payroll/funding-matches?${query}`, token).then(
      (reply) => chooseHistoricalLinks(total, form.paidOn, readSalaryLedgerEntries(reply)),
      (error: unknown) => ({
        ...NO_HISTORICAL_LINKS,
        copy: parseApiError(error, "Couldn't check whether this salary expense is already in the books."),
      }),
    );
    if (!pass.current) return;
    setState((state) => ({ isLookingForLinks: false, preview: null, form: { ...state.form, links: found } }));
  }

  return { linkSubject, setForm, findLinks };
}
