/** No filter: browsers would grey out keys whose type they don't know. */
export const SELCOM_PEM_FILE_ACCEPT = '';
export const EXCEL_FILE_ACCEPT = '.xlsx,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

let endEarlier: (() => void) | undefined;

/** A chooser that was forgotten. */
const LONGEST_WAIT_MS = 120_000;

/**
 * Lets the user of a browser choose one file; null when the chooser is closed. Some browsers don't tell of that: the
 * next opening then ends the wait, so nothing may be locked until the answer comes.
 */
export async function openBrowserFilePicker(accept = '', page: Document = document): Promise<File | null> {
  const [file] = await choose(accept, false, page);
  return file ?? null;
}

/** The same for several files; none when the chooser is closed, or stays open for more than two minutes. */
export function openBrowserFilesPicker(accept: string, page: Document = document): Promise<readonly File[]> {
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
