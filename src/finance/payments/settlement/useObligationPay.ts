import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { createLatestGate } from '@/core/actions/latestGate';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';

import {
  canConfirm,
  executeBody,
  firstObligationPayForm,
  type ObligationLine,
  type ObligationPayForm,
  previewBody,
  settledItems,
} from './obligationPay';
import { sendSettlement } from './sendSettlement';

const PREVIEW = { timeoutMs: 25_000, priority: true, onlyReads: true };
const NOT_CONFIRMED =
  'It is not known whether this payment was recorded. Confirm again: it is recorded only once. Or close, and the orders are read again.';

interface SettlementPreview {
  readonly canExecute: boolean;
  readonly text: string;
}

export interface ObligationPay {
  readonly token: string | null | undefined;
  readonly lines: readonly ObligationLine[];
  /** The creditor's funds, in shillings; 0 or less means none. */
  /** Null while nobody knows. */
  readonly supplierAvailable: number | null;
  onClose(): void;
  /** The server has taken the payment, or may have: read again what is owed. */
  onSettled(): void;
}

export function useObligationPay({ token, lines, supplierAvailable, onClose, onSettled }: ObligationPay) {
  const [form, setForm] = useState(() => firstObligationPayForm(lines, businessDay()));
  const [preview, setPreview] = useState<SettlementPreview | null>(null);
  const [error, setError] = useState('');
  const [guard, busy] = useActionGuard();
  const [previews] = useState(createLatestGate);
  /** A payment was sent whose end isn't known: nobody may pay these orders before they are read again. */
  const isOpen = useRef(false);

  const { items, principal } = settledItems(lines, form.amounts);
  const canExecute = preview?.canExecute ?? false;
  const isComplete = canConfirm(form, { principal, supplierAvailable, canExecute });

  const readAgain = () => {
    if (!isOpen.current) return;
    isOpen.current = false;
    onSettled();
  };
  // Also when the window around the form is closed, by its own button or the system's.
  const leave = useEffectEvent(readAgain);
  useEffect(() => () => leave(), []);

  const runPreview = () =>
    guard(async () => {
      if (!token) return;
      const pass = previews.enter();
      setError('');
      try {
        const reply = await fetchAuthedResourcePost(
          '/payments/selcom/settlement/preview',
          token,
          previewBody(form, items),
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
      const wasOpen = isOpen.current;
      isOpen.current = true;
      try {
        const { mayBeEarlierTry } = await sendSettlement(token, lines, executeBody(form, items));
        isOpen.current = false;
        onSettled();
        if (mayBeEarlierTry) {
          showAlert(
            'Look at the orders',
            'An earlier try had no answer, and only one of the two was recorded. The orders show what is still outstanding.',
          );
        }
      } catch (failure) {
        const sentence = parseApiError(failure, 'Payment was not posted.');
        const isRefused = isClearRefusal(failure);
        isOpen.current = wasOpen || !isRefused;
        if (isRefused) setError(sentence);
        else setError(isUnclearWriteError(failure) ? NOT_CONFIRMED : `${sentence} ${NOT_CONFIRMED}`);
      }
    });

  return {
    form,
    principal,
    preview,
    error,
    busy,
    isComplete,
    /** What a preview was about drops it. */
    change(changed: Partial<ObligationPayForm>) {
      const isNote = 'reference' in changed || 'supplierAction' in changed;
      if (!isNote) {
        previews.close();
        setPreview(null);
      }
      setForm((before) => ({ ...before, ...changed }));
    },
    runPreview,
    confirm,
    close() {
      readAgain();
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
