import { useEffect, useLayoutEffect, useRef, useState } from 'react';

import { buildOptionIndex, type FoundOptions, findOptions, normTypeahead } from './matching';
import type { TypeaheadOption, TypeaheadProps } from './types';

const STALLED_MS = 12_000;
const LEAST_ROWS = 10;
const NOTHING_FOUND: FoundOptions = { rows: [], total: 0 };

/** The options that a picker lists for the typed text, while the field is in use. */
export function useFoundOptions(props: TypeaheadProps, isInUse: boolean) {
  const { value, options, filtered = false, maxVisible = 50, minQueryLength = 0 } = props;
  /**
   * The list as it was when a finger touched it. New results from the server would move the row away during the press.
   */
  const [touched, setTouched] = useState<FoundOptions | null>(null);
  /** The rows that the user saw last. */
  const seen = useRef(NOTHING_FOUND.rows);
  const stalled = useStalled(isInUse && options.length === 0);

  const queryLength = normTypeahead(value).length;
  const current = isInUse
    ? findOptions({
        options,
        value,
        limit: Math.max(LEAST_ROWS, maxVisible),
        showInitialOnFocus: props.showInitialOnFocus ?? false,
        filtered,
      })
    : NOTHING_FOUND;
  const found = touched ?? current;
  const listOpen = isInUse && queryLength >= minQueryLength && (found.total > 0 || queryLength > 0);
  useLayoutEffect(() => {
    if (listOpen) seen.current = found.rows;
  });

  // Prepares thousands of options between the focus and the first keystroke, so that the user doesn't have to wait for
  // either.
  useEffect(() => {
    if (!isInUse || filtered) return;
    const timer = setTimeout(() => buildOptionIndex(options));
    return () => clearTimeout(timer);
  }, [isInUse, options, filtered]);

  return {
    found,
    listOpen,
    stalled,
    hasQuery: queryLength >= Math.max(1, minQueryLength),
    wasSeen: (option: TypeaheadOption) => seen.current.some(({ id }) => id === option.id),
    /** The list doesn't change any more until `release` is called. */
    hold: () => setTouched(found),
    release: () => setTouched(null),
  };
}

/** True once `waiting` has lasted so long that something is probably wrong. */
function useStalled(waiting: boolean): boolean {
  const [stalled, setStalled] = useState(false);
  useEffect(() => {
    if (!waiting) return;
    const timer = setTimeout(() => setStalled(true), STALLED_MS);
    return () => {
      clearTimeout(timer);
      setStalled(false);
    };
  }, [waiting]);
  return stalled;
}
