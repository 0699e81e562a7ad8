import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { submitOnce } from '@/core/http/submissionMemory';
import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';
import { payResultLabel, readPayAttempts } from '@/records/payouts/payAttempt';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';

import { obligationRecordName } from '../queue/queueItem';
import {
  buildObligationPayRequest,
  buildObligationPreviewRequest,
  canConfirmObligationPay,
  createInitialObligationPayForm,
  type ObligationLine,
  type ObligationPayForm,
  parseSettlementItems,
} from './obligationPay';
import { buildSettlementSubmission } from './settlementRequest';

const PREVIEW = { timeoutMs: 25_000, priority: true, onlyReads: true };

interface SettlementPreview {
  readonly canExecute: boolean;
  readonly text: string;
}

export interface ObligationPayProps {
  readonly token: string | null | undefined;
  readonly lines: readonly ObligationLine[];
  readonly creditorName: string;
  /** The creditor's funds in shillings. 0 or less means that there are none. Null means that we don't know. */
  readonly supplierAvailable: number | null;
  onClose(): void;
  /** Called when the payment was saved, or may have been. Reload the company's debts then. */
  onSettled(): void;
}

export function useObligationPay({
  token,
  lines,
  creditorName,
  supplierAvailable,
  onClose,
  onSettled,
}: ObligationPayProps) {
  const [opened] = useState(() => createInitialObligationPayForm(lines, businessDay()));
  const [form, setForm] = useState(opened);
  const [preview, setPreview] = useState<SettlementPreview | null>(null);
  const [error, setError] = useState('');
  const [guard, busy] = useActionGuard();
  const [isPaying, setPaying] = useState(false);
  const [previews] = useState(createLatestRequestGuard);
  /**
   * Unconfirmed payments for these orders, from any screen. Until they are settled, nothing else can pay the orders.
   */
  const open = useUnconfirmedSubmissions(lines.map(obligationRecordName));
  const isOpen = open.length > 0;
  /** True if a payment was sent after the orders were loaded. */
  const isOutdated = useRef(isOpen);

  const { items, principal } = parseSettlementItems(lines, form.amounts);
  const canExecute = preview?.canExecute ?? false;
  const isComplete = canConfirmObligationPay(form, { principal, supplierAvailable, canExecute });

  const reload = () => {
    if (!isOutdated.current) return;
    isOutdated.current = false;
    onSettled();
  };
  // Also reports a sent payment if the user closes the window around the form.
  const leave = useEffectEvent(reload);
  useEffect(() => () => leave(), []);
  const answered = useEffectEvent(() => busy || reload());
  // Another tab may have settled the unconfirmed payment.
  useEffect(() => {
    if (!isOpen) answered();
  }, [isOpen]);

  useBeforeClose(() => {
    if (isPaying) return refuseCloseWhileSending();
    return isOpen || isSameData(form, opened) || confirmDiscard('payment');
  });

  const runPreview = () =>
    guard(async () => {
      if (!token) return;
      const pass = previews.enter();
      setError('');
      try {
        const reply = await fetchAuthedResourcePost(
          '/payments/selcom/settlement/preview',
          token,
          buildObligationPreviewRequest(form, items),
          PREVIEW,
        );
        if (pass.current) setPreview(readPreview(reply));
      } catch (failure) {
        if (pass.current) setError(parseApiError(failure, 'Preview failed.'));
      }
    });

  const confirm = () =>
    guard(async () => {
      if (!token || !isComplete) return;
      setError('');
      if (form.funding === 'supplier_available_funds' && form.supplierAction === 'request_supplier') {
        setError('Requesting a supplier to pay does not mark this paid. Create or link a payment request first.');
        return;
      }
      const request = buildObligationPayRequest(form, items);
      const amount = formatMoneyWhole(principal);
      const title = `${creditorName} · ${amount}`;
      isOutdated.current = true;
      setPaying(true);
      const outcome = await submitOnce(token, buildSettlementSubmission(request, title, `ord-${Date.now()}`)).finally(
        () => setPaying(false),
      );
      if (outcome.status === 'booked' || outcome.status === 'booked before') {
        reload();
        const unpaid = readPayAttempts(outcome.answer).filter(({ result }) => result !== 'completed');
        const lines = unpaid.map(({ payee, id, result, message }) =>
          joinFilled([payee || id, payResultLabel(result), message], ' · '),
        );
        if (lines.length > 0) void showAlert('Not everything was paid', lines.join('\n'));
        else if (outcome.status === 'booked' && !outcome.isRepeat)
          void showAlert('Paid', `The payment of ${amount} to ${creditorName} is now recorded.`);
        else void showAlert(...formatOutcomeMessage(outcome, ''));
      } else if (outcome.status === 'refused') {
        isOutdated.current = outcome.isRepeat;
        const [attempt] = readPayAttempts(outcome.answer);
        setError(attempt?.message || formatOutcomeMessage(outcome, 'Payment was not posted.')[1]);
      }
    });

  return {
    open,
    form,
    principal,
    preview,
    error,
    busy,
    isComplete,
    /** The preview disappears if it depends on the changed fields. */
    change(changed: Partial<ObligationPayForm>) {
      const isNote = 'reference' in changed || 'supplierAction' in changed;
      if (!isNote) {
        previews.close();
        setPreview(null);
      }
      setError('');
      setForm((before) => ({ ...before, ...changed }));
    },
    runPreview,
    confirm,
    settled: () => {
      isOutdated.current = true;
      reload();
    },
    close() {
      reload();
      onClose();
    },
  };
}

function readPreview(reply: unknown): SettlementPreview {
  const preview = isJsonRecord(reply) ? reply : {};
  return {
    canExecute: preview.can_execute === true,
    text: fieldText(preview.note) || fieldText(preview.awaitingFundingLabel) || 'Preview only.',
  };
}
