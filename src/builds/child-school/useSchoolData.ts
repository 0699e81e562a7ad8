/*
 * Reads the diary once when the component mounts, keeps it in state, and saves it from an effect
 * after every change of that state, so callers only hand a change to `update`.
 */
import { useEffect, useState } from 'react';

import { showAlert } from '@/platform/dialogs';

import type { ChildSchoolData } from './schoolData';
import { type LoadedSchoolData, loadSchoolData, saveSchoolData } from './schoolStore';

export type UpdateSchoolData = (change: (data: ChildSchoolData) => ChildSchoolData) => void;

/** The saved diary, or null while it is loading. Every change is saved. */
export function useSchoolData(): readonly [data: ChildSchoolData | null, update: UpdateSchoolData] {
  const [school, setSchool] = useState<LoadedSchoolData | null>(null);

  useEffect(() => {
    // Turned off on unmount, so that a load that ends later neither sets state nor shows an alert.
    let open = true;
    loadSchoolData().then((loaded) => {
      if (!open) return;
      setSchool(loaded);
      if (loaded.failed) showAlert('Could not load', 'Please try opening the app again.');
    });
    return () => {
      open = false;
    };
  }, []);

  useEffect(() => {
    if (school?.maySave) saveSchoolData(school.data);
  }, [school]);

  // The spread keeps `maySave`, so changes to data that may not be saved stay in memory. Before
  // loading ends, a change is dropped.
  const update: UpdateSchoolData = (change) =>
    setSchool((before) => before && { ...before, data: change(before.data) });
  return [school?.data ?? null, update];
}
