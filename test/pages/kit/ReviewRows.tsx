import { type ReactNode, useEffect, useState } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';

import { records } from './DocumentButtons';
import { Note } from './Note';

interface ReviewRowsProps {
  readonly paths: readonly string[];
  /** Draws the rows of each path, with the accountant's session. */
  children(token: string, lists: readonly (readonly JsonRecord[])[]): ReactNode;
}

/** Gives a test page lists of the review service. */
export function ReviewRows({ paths, children }: ReviewRowsProps) {
  const [loaded, setLoaded] = useState<{ token: string; lists: readonly (readonly JsonRecord[])[] } | null>(null);
  const wanted = paths.join(' ');
  useEffect(() => {
    const load = async () => {
      const token = await records.token();
      setLoaded({ token, lists: await Promise.all(wanted.split(' ').filter(Boolean).map(records.list)) });
    };
    load();
  }, [wanted]);
  return loaded ? children(loaded.token, loaded.lists) : <Note text="Loading…" />;
}
