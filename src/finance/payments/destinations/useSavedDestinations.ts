import { useEffect, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { type PayoutDestination, readPayoutDestinations } from '@/records/payouts/payoutDestination';

interface DestinationWrite {
  readonly method: 'POST' | 'PATCH';
  readonly path: string;
  readonly body?: unknown;
  /** Message for the user if the error has none. */
  readonly failure: string;
}

/**
 * The saved accounts of a supplier or of the user. Components that use this hook need `savedDestinationsKey` as their
 * React key, so that they never show another supplier's accounts.
 */
export function useSavedDestinations(token: string | null | undefined, collection: string) {
  const isAsked = Boolean(token && collection);
  const [list, setList] = useState<Loaded<readonly PayoutDestination[]>>(isAsked ? LOADING : ready([]));
  const [error, setError] = useState('');
  const [guard, busy] = useActionGuard();
  const [gate] = useState(createLatestRequestGuard);

  const reload = async () => {
    if (!token || !collection) return;
    const pass = gate.enter();
    try {
      const destinations = readPayoutDestinations(await fetchAuthedResource(collection, token));
      if (pass.current) setList(ready(destinations));
    } catch (failure) {
      const sentence = parseApiError(failure, 'Payment details could not be loaded.');
      if (pass.current) setList((before) => failed(before, sentence));
    }
  };
  // Also reloads after an unconfirmed write, because it may have been saved.
  useAutoLoad([collection], () => void reload(), savedDestinationsKey(token, collection));
  useEffect(() => gate.close, [gate]);

  /** Adds or changes an account. Returns an error message, or null if the account was saved. */
  const write = ({ method, path, body, failure }: DestinationWrite): Promise<string | null | undefined> =>
    guard(async () => {
      if (!token) return failure;
      setError('');
      try {
        await mutateAuthedResource(method, path, token, body);
      } catch (reason) {
        const sentence = parseApiError(reason, failure);
        setError(sentence);
        return sentence;
      }
      return null;
    });

  return { list, reload, write, busy, error };
}

export function savedDestinationsKey(token: string | null | undefined, collection: string): string {
  return `${token} ${collection}`;
}
