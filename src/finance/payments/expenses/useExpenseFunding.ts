import { useEffect, useEffectEvent, useRef, useState } from 'react';

import {
  applyExpenseFundingCarry,
  type ExpensePaymentDraft,
  formatExpenseAmount,
  type PaymentIntent,
} from '@/records/funding/expensePaymentDraft';
import type { FundingSource } from '@/records/funding/fundingSources';

import { useSupplierSelectedBalance } from '../supplier-funds/useSupplierSelectedBalance';
import { type ExpenseFacts, fundingContext, readExpenseFunding } from './expenseFunding';

interface ExpenseFundingInput {
  readonly token: string | null | undefined;
  readonly draft: ExpensePaymentDraft;
  onChange(draft: ExpensePaymentDraft): void;
  readonly sources: readonly FundingSource[];
  readonly facts: ExpenseFacts;
  /** Whether the user sees where the money comes from. */
  readonly isShown: boolean;
}

const CARRIED_FIELDS = ['amount', 'sourceId', 'sourceQuery', 'funding'] as const;

/** Keeps the payment in step with its expense, and knows what its source can pay. */
export function useExpenseFunding({ token, draft, onChange, sources, facts, isShown }: ExpenseFundingInput) {
  const [isChanging, setChanging] = useState(false);
  const paysFromSupplier = isShown && draft.funding === 'supplier_available_funds';
  const { balance, refresh } = useSupplierSelectedBalance(
    token,
    paysFromSupplier ? draft.sourceId : '',
    draft.sourceQuery,
  );
  const funding = readExpenseFunding(draft, sources, facts, balance);

  /** What the payment last took over. An emptied field of the expense is no new fact: the next one counts. */
  const taken = useRef({ amount: formatExpenseAmount(facts.expenseAmount), sourceId: '' });
  const carryInto = (next: ExpensePaymentDraft) =>
    applyExpenseFundingCarry(next, fundingContext(facts), taken.current.amount, taken.current.sourceId);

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
  // biome-ignore lint/correctness/useExhaustiveDependencies: the payment follows these facts alone, not its own fields
  useEffect(
    () => follow(),
    [draft.intent, expenseAmount, expenseSupplierId, expenseSupplierLabel, expenseAccountId, expenseAccountLabel],
  );

  return {
    ...funding,
    balance,
    refreshBalance: refresh,
    /** The user is choosing another source. */
    isChanging,
    setChanging,
    chooseIntent(intent: PaymentIntent) {
      setChanging(false);
      // Only a request can wait for Selcom.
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
