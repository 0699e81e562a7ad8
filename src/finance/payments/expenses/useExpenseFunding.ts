import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import {
  applyExpenseFundingCarry,
  type ExpensePaymentDraft,
  formatExpenseAmount,
  type PaymentIntent,
} from '@/records/funding/expensePaymentDraft';
import type { FundingSource } from '@/records/funding/fundingSources';
import { useDefaultDateRefresh } from '@/ui/inputs/useDefaultDateRefresh';

import { useSupplierSelectedBalance } from '../supplier-funds/useSupplierSelectedBalance';
import { buildExpenseFunding, buildFundingContext, type ExpenseFacts } from './expenseFunding';

interface ExpenseFundingInput {
  readonly token: string | null | undefined;
  readonly draft: ExpensePaymentDraft;
  onChange(draft: ExpensePaymentDraft): void;
  readonly sources: readonly FundingSource[];
  readonly facts: ExpenseFacts;
  /** Whether the form shows where the money comes from. */
  readonly isShown: boolean;
  /** Identifies the form among unconfirmed submissions. Empty if it wasn't sent yet. */
  readonly formKey?: string;
}

const CARRIED_FIELDS = ['amount', 'sourceId', 'sourceQuery', 'funding'] as const;

/** Copies changes of the expense into its payment, and checks whether the chosen source can pay. */
export function useExpenseFunding({ token, draft, onChange, sources, facts, isShown, formKey }: ExpenseFundingInput) {
  const [isChanging, setChanging] = useState(false);
  const paysFromSupplier = isShown && draft.funding === 'supplier_available_funds';
  const { balance, refresh } = useSupplierSelectedBalance(
    token,
    paysFromSupplier ? draft.sourceId : '',
    draft.sourceQuery,
  );
  const funding = buildExpenseFunding(draft, sources, facts, balance);
  // The date field can't follow the day itself, because it is hidden while the expense is unpaid.
  useDefaultDateRefresh(true, draft.payDate, (payDate) => {
    // While the expense is unconfirmed, the date stays, so that a retry is the same payment.
    const isUnconfirmed = formKey && getUnconfirmedSubmissions().some(({ form }) => form.includes(formKey));
    if (!isUnconfirmed) onChange({ ...draft, payDate });
  });

  /**
   * The values last copied from the expense. If the user empties a field there, the old value stays until the next one.
   */
  const taken = useRef({ amount: formatExpenseAmount(facts.expenseAmount), sourceId: '' });
  const carryInto = (next: ExpensePaymentDraft) =>
    applyExpenseFundingCarry(next, buildFundingContext(facts), taken.current.amount, taken.current.sourceId);

  const follow = useEffectEvent(() => {
    if (draft.intent === 'unpaid') return;
    const next = carryInto(draft);
    taken.current = {
      amount: formatExpenseAmount(facts.expenseAmount) || taken.current.amount,
      sourceId: funding.carried?.sourceId ?? taken.current.sourceId,
    };
    if (CARRIED_FIELDS.some((field) => next[field] !== draft[field])) onChange(next);
  });
  const { expenseAmount, expenseSupplierId, expenseSupplierLabel, expenseAccountId, expenseAccountLabel } = facts;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the payment only follows changes of the expense, not of its own fields
  useEffect(
    () => follow(),
    [draft.intent, expenseAmount, expenseSupplierId, expenseSupplierLabel, expenseAccountId, expenseAccountLabel],
  );

  return {
    ...funding,
    balance,
    refreshBalance: refresh,
    isChanging,
    setChanging,
    chooseIntent(intent: PaymentIntent) {
      setChanging(false);
      // Selcom can only pay requests. A recorded payment needs another channel.
      const startsOver = intent === 'record_payment' && draft.funding === 'selcom_disbursement';
      onChange(carryInto({ ...draft, intent, ...(startsOver && { funding: 'supplier_available_funds' }) }));
    },
    chooseChannel(channel: ExpensePaymentDraft['funding']) {
      const emptied = { ...draft, funding: channel, sourceId: '', sourceQuery: '' };
      const next = channel === 'selcom_disbursement' ? emptied : carryInto(emptied);
      setChanging(channel !== 'selcom_disbursement' && !next.sourceId);
      onChange(next);
    },
  };
}

export type ExpenseFundingState = ReturnType<typeof useExpenseFunding>;
