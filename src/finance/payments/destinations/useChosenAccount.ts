import { useEffect, useState } from 'react';

import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import {
  destinationTitle,
  type PayoutDestination,
  readOnePayoutDestination,
} from '@/records/payouts/payoutDestination';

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
    const refused = `${destinationTitle(destination)} was not chosen:`;
    try {
      const path = collection + apiPath`/${destination.id}`;
      const whole = readOnePayoutDestination(await fetchAuthedResource(path, token, { priority: true }));
      if (!pass.current) return;
      if (whole?.account) onChange(payToDestination(value, collection, { ...destination, account: whole.account }));
      else setProblem(`${refused} its whole account number is not known.`);
    } catch (failure) {
      if (!pass.current) return;
      setProblem(`${refused} ${parseApiError(failure, 'its account number could not be read.')}`);
    }
    setReadingId('');
  };

  return { choose, readingId, problem };
}
