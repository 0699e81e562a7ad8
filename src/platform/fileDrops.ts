/** Called while the user drags files over the browser window. */
export interface FileDrops {
  /** `count` is the number of files, or 0 if the browser doesn't say. */
  onOver(count: number): void;
  onLeave(): void;
  onDrop(files: readonly File[]): void;
}

/** False on phones, where nobody can drop files. */
export const takesFileDrops: boolean = false;

/** Calls the functions of `drops` until the returned function is called. */
export function followFileDrops(_drops: FileDrops): () => void {
  return () => {};
}
