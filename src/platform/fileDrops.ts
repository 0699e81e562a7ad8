/** Called while the user drags files over the browser window. */
export interface FileDropHandlers {
  /** `count` is the number of files, or 0 if the browser doesn't say. */
  onOver(count: number): void;
  onLeave(): void;
  onDrop(files: readonly File[]): void;
}

/** False on phones, where nobody can drop files. */
export const canDropFiles: boolean = false;

/** Calls the functions of `drops` until the returned function is called. */
export function watchFileDrops(_drops: FileDropHandlers): () => void {
  return () => {};
}
