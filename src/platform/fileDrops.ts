/** What happens while files are dragged over the window of a browser. */
export interface FileDrops {
  /** With the number of files, where the browser tells it. */
  onOver(count: number): void;
  onLeave(): void;
  onDrop(files: readonly File[]): void;
}

/** False on phones: nothing can be dropped there. */
export const takesFileDrops: boolean = false;

/** Follows them until the returned function is called. */
export function followFileDrops(_drops: FileDrops): () => void {
  return () => {};
}
