/*
 * Keeps the saved diary in state for a component: one effect loads it on mount, `update` changes
 * it in memory, and a second effect writes the new state back.
 */
import { useEffect, useState } from 'react';

import { showAlert } from '@/platform/dialogs';

import type { ChildSchoolData } from './schoolDocument';
import { type LoadedSchool, loadSchool, saveSchool } from './schoolStore';

export type UpdateSchool = (change: (data: ChildSchoolData) => ChildSchoolData) => void;

/** The saved diary, or null while it is loading. Every change is saved. */
export function useSchoolDocument(): readonly [data: ChildSchoolData | null, update: UpdateSchool] {
  const [school, setSchool] = useState<LoadedSchool | null>(null);

  useEffect(() => {
    let open = true;
    loadSchool().then((loaded) => {
      if (!open) return;
      setSchool(loaded);
      if (loaded.failed) showAlert('Could not load', 'Please try opening the app again.');
    });
    return () => {
      open = false;
    };
  }, []);

  useEffect(() => {
    // This runs after loading too, so data that was just read is written back once unchanged, if
    // `maySave` allows it.
    if (school?.maySave) saveSchool(school.data);
  }, [school]);

  // `change` gets the newest data, so two updates in a row build on each other.
  const update: UpdateSchool = (change) => setSchool((before) => before && { ...before, data: change(before.data) });
  return [school?.data ?? null, update];
}
