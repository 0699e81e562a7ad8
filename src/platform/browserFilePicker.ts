/** No filter: browsers would grey out keys whose type they don't know. */
export const SELCOM_PEM_FILE_ACCEPT = '';
export const EXCEL_FILE_ACCEPT = '.xlsx,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

let endEarlier: (() => void) | undefined;

/**
 * Lets the user of a browser choose one file; null when the chooser is closed. Some browsers don't tell of that: the
 * next opening then ends the wait, so nothing may be locked until the answer comes.
 */
export function openBrowserFilePicker(accept = '', page: Document = document): Promise<File | null> {
  endEarlier?.();
  if (!page.body) return Promise.resolve(null);
  return new Promise((resolve) => {
    const input = page.createElement('input');
    input.type = 'file';
    if (accept) input.accept = accept;
    input.hidden = true;
    input.setAttribute('data-testid', 'browser-file-picker');
    const end = () => {
      if (endEarlier === end) endEarlier = undefined;
      input.remove();
      resolve(input.files?.[0] ?? null);
    };
    endEarlier = end;
    input.addEventListener('change', end, { once: true });
    input.addEventListener('cancel', end, { once: true });
    page.body.append(input);
    input.click();
  });
}
