import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import { followFileDrops } from '@/platform/fileDrops';

import type { UploadedFile } from './upload';
import { webFilesFromFileList } from './uploadedFiles';

/** How many files hang over the window, 0 where nobody can tell; null while none do. */
export function useFileDrop(onFiles: (files: readonly UploadedFile[]) => void, isBusy: boolean): number | null {
  // Other screens may take files, too.
  const isOnView = useIsFocused();
  const [dragged, setDragged] = useState<number | null>(null);
  const onOver = useEffectEvent((count: number) => {
    if (!isBusy) setDragged((known) => count || known || 0);
  });
  const onDrop = useEffectEvent((files: readonly File[]) => {
    if (!isBusy) onFiles(webFilesFromFileList(files));
  });
  useEffect(() => {
    if (isOnView) return followFileDrops({ onOver, onDrop, onLeave: () => setDragged(null) });
  }, [isOnView]);
  return dragged;
}
