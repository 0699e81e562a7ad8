/*
 * Loads records from the review service for test pages, and offers buttons that build documents
 * from them. A press passes the shared record loader to that document's function, and a failure
 * ends up as text under the buttons. Every load first waits for the sign-in, which happens once
 * and is then reused.
 */
import { useState } from 'react';
import { Text } from 'react-native';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { loginRequest } from '@/core/session/accountCalls';
import { extractLoginPayload } from '@/core/session/loginPayload';
import { ActionButton } from '@/ui/buttons/ActionButton';

/**
 * Paths are passed on to the authenticated fetch as they are. Each method returns a promise that
 * rejects when the sign-in or the load fails.
 */
export interface ReviewRecords {
  token(): Promise<string>;
  list(path: string): Promise<readonly JsonRecord[]>;
  first(path: string): Promise<JsonRecord>;
  record(path: string): Promise<JsonRecord>;
}

type Documents = Readonly<Record<string, (records: ReviewRecords) => Promise<void>>>;

/** A button for each document. They are created from the records that an accountant can load. */
export function DocumentButtons({ documents }: { readonly documents: Documents }) {
  const [failure, setFailure] = useState('');
  return (
    <>
      {Object.entries(documents).map(([name, share]) => (
        <ActionButton
          key={name}
          tone="plain"
          label={name}
          onPress={() => share(records).catch((error: unknown) => setFailure(String(error)))}
        />
      ))}
      <Text>{failure}</Text>
    </>
  );
}

export const records: ReviewRecords = {
  token: signIn,
  // For a path that answers with one object. A reply of another shape throws here, with the path
  // in the message, and not later in a document.
  async record(path) {
    const reply = await fetchAuthedResource(path, await signIn());
    if (!isJsonRecord(reply)) throw new Error(`${path} holds no record.`);
    return reply;
  },
  async list(path) {
    return normalizeApiListResponse(await fetchAuthedResource(path, await signIn()));
  },
  // Calls the list through the constant and not through `this`, so the method also works when it
  // is passed around on its own. An empty list is an error, so callers needn't check for
  // undefined.
  async first(path) {
    const [record] = await records.list(path);
    if (!record) throw new Error(`${path} is empty.`);
    return record;
  },
};

/**
 * Holds the promise and not the token, so calls that start at the same time share one login
 * request.
 */
let session: Promise<string> | null = null;

/**
 * The assignment happens before anything is awaited. A second caller therefore finds the promise
 * already set, even while the first login is still running.
 */
function signIn(): Promise<string> {
  session ??= loginRequest('grace@harbo.example', 'karibu').then((reply) => {
    const { token } = extractLoginPayload(reply);
    if (!token) throw new Error('The review service sent no token.');
    return token;
  });
  return session;
}
