import type { FileDropHandlers } from './fileDrops';

export const canDropFiles: boolean = true;

function carriesFiles({ dataTransfer }: DragEvent): boolean {
  return dataTransfer?.types.includes('Files') === true;
}

function countOf({ dataTransfer }: DragEvent): number {
  return [...(dataTransfer?.items ?? [])].filter(({ kind }) => kind === 'file').length;
}

export function watchFileDrops({ onOver, onLeave, onDrop }: FileDropHandlers): () => void {
  const following = new AbortController();
  const { signal } = following;
  // How many nested elements the files are over. A drag enters and leaves each of them.
  let depth = 0;
  const on = (name: 'dragenter' | 'dragover' | 'dragleave' | 'drop', react: (event: DragEvent) => void) =>
    globalThis.addEventListener(
      name,
      (event) => {
        if (!carriesFiles(event)) return;
        // Otherwise the browser would refuse the files, or open them instead of the app.
        event.preventDefault();
        react(event);
      },
      { signal },
    );
  const end = () => {
    depth = 0;
    onLeave();
  };
  on('dragenter', (event) => {
    depth += 1;
    onOver(countOf(event));
  });
  on('dragover', ({ dataTransfer }) => {
    if (dataTransfer) dataTransfer.dropEffect = 'copy';
  });
  on('dragleave', () => {
    depth = Math.max(0, depth - 1);
    if (depth === 0) end();
  });
  on('drop', ({ dataTransfer }) => {
    end();
    const files = [...(dataTransfer?.files ?? [])];
    if (files.length > 0) onDrop(files);
  });
  globalThis.addEventListener('dragend', end, { signal });
  return () => following.abort();
}
