/** No filter: browsers would grey out key files, because they don't know their type. */
export const SELCOM_PEM_FILE_ACCEPT = '';
export const EXCEL_FILE_ACCEPT = '.xlsx,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

let endEarlier: (() => void) | undefined;

/** A chooser that is open for longer counts as closed. */
const LONGEST_WAIT_MS = 120_000;

/**
 * Lets the user of a browser choose one file. Null if the chooser was closed. Some browsers report that only when the
 * next chooser opens, so don't block anything in the meantime.
 */
export async function openBrowserFilePicker(accept = '', page: Document = document): Promise<File | null> {
  const [file] = await choose(accept, false, page);
  return file ?? null;
}

/** Like `openBrowserFilePicker`, for several files. Empty if the chooser was closed, or was open for two minutes. */
export function openBrowserMultiFilePicker(accept: string, page: Document = document): Promise<readonly File[]> {
  return choose(accept, true, page);
}

function choose(accept: string, several: boolean, page: Document): Promise<readonly File[]> {
  endEarlier?.();
  if (!page.body) return Promise.resolve([]);
  return new Promise((resolve) => {
    const input = page.createElement('input');
    input.type = 'file';
    input.multiple = several;
    if (accept) input.accept = accept;
    input.hidden = true;
    input.setAttribute('data-testid', 'browser-file-picker');
    const end = () => {
      if (endEarlier === end) endEarlier = undefined;
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    endEarlier = end;
    if (several) setTimeout(end, LONGEST_WAIT_MS);
    input.addEventListener('change', end, { once: true });
    input.addEventListener('cancel', end, { once: true });
    page.body.append(input);
    input.click();
  });
}
