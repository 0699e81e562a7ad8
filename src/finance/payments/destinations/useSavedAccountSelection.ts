import { useEffect, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { loadFullSavedAccount } from '@/records/payouts/savedAccount';
import { type ExpensePayTo, readPayoutChannel, withSavedDestination } from './expensePayTo';

export interface SavedAccountSelectionProps {
  readonly token: string | null | undefined;
  readonly collection: string;
  readonly value: ExpensePayTo;
  onChange(value: ExpensePayTo): void;
}

/** Copies a saved account into `value`. If the list only has the masked number, the full record is loaded first. */
export function useSavedAccountSelection({ token, collection, value, onChange }: SavedAccountSelectionProps) {
  const [gate] = useState(createLatestRequestGuard);
  const [readingId, setReadingId] = useState('');
  const [problem, setProblem] = useState('');
  const { recipient } = value;
  const channel = readPayoutChannel(value);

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
    if (destination.account) return onChange(withSavedDestination(value, collection, destination));
    if (!token) return;
    setReadingId(destination.id);
    const saved = await loadFullSavedAccount(token, collection, destination);
    if (!pass.current) return;
    if ('problem' in saved) setProblem(saved.problem);
    else onChange(withSavedDestination(value, collection, saved.destination));
    setReadingId('');
  };

  return { choose, readingId, problem };
}
