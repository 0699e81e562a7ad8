import { useEffect, useState } from 'react';

import { createLatestGate } from '@/core/actions/latestGate';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { readSavedAccount } from '@/records/payouts/savedAccount';
import { type ExpensePayTo, payToChannel, payToDestination } from './expensePayTo';

export interface AccountChoice {
  readonly token: string | null | undefined;
  readonly collection: string;
  readonly value: ExpensePayTo;
  onChange(value: ExpensePayTo): void;
}

/** Takes a saved account over into the value. Where the list has only its masked number, its record is read first. */
export function useChosenAccount({ token, collection, value, onChange }: AccountChoice) {
  const [gate] = useState(createLatestGate);
  const [readingId, setReadingId] = useState('');
  const [problem, setProblem] = useState('');
  const { recipient } = value;
  const channel = payToChannel(value);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a number that comes after another recipient or channel was chosen is no longer wanted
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
    const saved = await readSavedAccount(token, collection, destination);
    if (!pass.current) return;
    if ('problem' in saved) setProblem(saved.problem);
    else onChange(payToDestination(value, collection, saved.destination));
    setReadingId('');
  };

  return { choose, readingId, problem };
}
