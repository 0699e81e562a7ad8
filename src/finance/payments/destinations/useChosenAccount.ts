import { useEffect, useState } from 'react';

import { createLatestGate } from '@/core/actions/latestGate';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { loadFullSavedAccount } from '@/records/payouts/savedAccount';
import { type ExpensePayTo, payToChannel, payToDestination } from './expensePayTo';

export interface AccountChoice {
  readonly token: string | null | undefined;
  readonly collection: string;
  readonly value: ExpensePayTo;
  onChange(value: ExpensePayTo): void;
}

/** Copies a saved account into `value`. If the list only has the masked number, the full record is loaded first. */
export function useChosenAccount({ token, collection, value, onChange }: AccountChoice) {
  const [gate] = useState(createLatestGate);
  const [readingId, setReadingId] = useState('');
  const [problem, setProblem] = useState('');
  const { recipient } = value;
  const channel = payToChannel(value);

  // biome-ignore lint/correctness/useExhaustiveDependencies: after a change of recipient or channel, an account number that is still loading is ignored
  useEffect(() => {
    setReadingId('');
    setProblem('');
    return gate.close;
  }, [gate, recipient, channel]);

  const choose = async (destination: PayoutDestination) => {
    const pass = gate.enter();
    setProblem('');
    setReadingId('');
    if (destination.account) return onChange(payToDestination(value, collection, destination));
    if (!token) return;
    setReadingId(destination.id);
    const saved = await loadFullSavedAccount(token, collection, destination);
    if (!pass.current) return;
    if ('problem' in saved) setProblem(saved.problem);
    else onChange(payToDestination(value, collection, saved.destination));
    setReadingId('');
  };

  return { choose, readingId, problem };
}
