/*
 * Looks up records on the server for the text typed so far and returns the hits with a status. An
 * effect waits for a pause, sends the request and stores the reply in `answer` together with the
 * text it belongs to. Rendering compares that text with the current one, so the status is derived
 * and never stored.
 */
import { useEffect, useState } from 'react';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { ModuleId } from '@/core/navigation/moduleIds';

import { type RecordSearchHit, readRecordHits } from './recordHits';

const PAUSE_MS = 280;
const TIMEOUT_MS = 15_000;
const SHORTEST = 2;

/** State of the record search. While it is searching, `hits` are the results for an earlier text. */
export interface RecordSearchState {
  readonly status: 'too short' | 'searching' | 'ready' | 'failed';
  readonly hits: readonly RecordSearchHit[];
}

interface Answer {
  readonly text: string;
  readonly hits: readonly RecordSearchHit[];
  readonly failed?: true;
}

const NO_ANSWER: Answer = { text: '', hits: [] };

/** Searches when the user stops typing. Leaves out records of modules that aren't in `allowedModuleIds`. */
export function useRecordSearch(
  text: string,
  token: string | null,
  allowedModuleIds?: ReadonlySet<ModuleId>,
): RecordSearchState {
  const [answer, setAnswer] = useState(NO_ANSWER);
  const searches = token !== null && text.length >= SHORTEST;

  useEffect(() => {
    if (!token || !searches) return setAnswer(NO_ANSWER);
    let current = true;
    // The updater form hands over the answer stored at that time, so a failed search can keep the
    // earlier hits.
    const take = (next: (before: Answer) => Answer) => {
      if (current) setAnswer(next);
    };
    const timer = setTimeout(() => {
      fetchAuthedResource(`/command-center/search?q=${encodeURIComponent(text)}`, token, {
        timeoutMs: TIMEOUT_MS,
      }).then(
        (reply) => take(() => ({ text, hits: readRecordHits(reply) })),
        () => take(({ hits }) => ({ text, hits, failed: true })),
      );
    }, PAUSE_MS);
    return () => {
      // Clearing the timer stops only a request that hasn't been sent yet. This flag drops the
      // reply of one that has, which could otherwise replace a newer answer.
      current = false;
      clearTimeout(timer);
    };
  }, [text, token, searches]);

  if (!searches) return { status: 'too short', hits: [] };
  // Filtered while rendering, so a changed set applies without a new request. Without a set, every
  // hit stays.
  const hits = answer.hits.filter(({ openModuleId }) => allowedModuleIds?.has(openModuleId) ?? true);
  if (answer.text !== text) return { status: 'searching', hits };
  return { status: answer.failed ? 'failed' : 'ready', hits };
}
