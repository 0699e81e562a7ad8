import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import { watchFileDrops } from '@/platform/fileDrops';

import type { UploadedFile } from './upload';
import { webFilesFromFileList } from './uploadedFiles';

/** How many files are dragged over the window. 0 if the browser doesn't say, null if there are none. */
export function useFileDrop(onFiles: (files: readonly UploadedFile[]) => void, isBusy: boolean): number | null {
  // Other screens may also accept dropped files.
  const isOnView = useIsFocused();
  const [dragged, setDragged] = useState<number | null>(null);
  const onOver = useEffectEvent((count: number) => {
    if (!isBusy) setDragged((known) => count || known || 0);
  });
  const onDrop = useEffectEvent((files: readonly File[]) => {
    if (!isBusy) onFiles(webFilesFromFileList(files));
  });
  useEffect(() => {
    if (isOnView) return watchFileDrops({ onOver, onDrop, onLeave: () => setDragged(null) });
  }, [isOnView]);
  return dragged;
}
