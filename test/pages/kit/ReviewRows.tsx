import { type ReactNode, useEffect, useState } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';

import { records } from './DocumentButtons';
import { Note } from './Note';

interface ReviewRowsProps {
  readonly paths: readonly string[];
  /** Called once the lists are loaded, in the order of `paths`. `token` belongs to an accountant. */
  children(token: string, lists: readonly (readonly JsonRecord[])[]): ReactNode;
}

/** Loads lists from the review service for a test page. */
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
