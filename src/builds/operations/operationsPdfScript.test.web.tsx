/** @jest-environment-options {"url": "https://operations.harbo.example/owners"} */
import { waitFor } from '@testing-library/react';

import { MAX_REPORT_BYTES } from './operationsPdf';
import { OPERATIONS_PDF_SCRIPT } from './operationsPdfScript';

interface Message {
  readonly id: string;
  readonly name: string;
  readonly base64: string;
}

const messages: Message[] = [];
/**
 * A script element runs as soon as it is added to the document, in the page's own global scope,
 * much as an injected script would.
 */
const run = (script: string) => {
  const tag = document.createElement('script');
  tag.textContent = script;
  document.head.append(tag);
};
/**
 * Plays the app's part by reporting a result to the page. `JSON.stringify` turns an error into a
 * quoted string and leaves `null` as a literal.
 */
const finish = (id: string, error: string | null) =>
  run(`__qimOperationsPdfResult(${JSON.stringify(id)}, ${JSON.stringify(error)})`);
const pdf = (content = '%PDF-1.7', name = 'June.pdf') => new File([content], name, { type: 'application/pdf' });

async function nextMessage(): Promise<Message> {
  // The script reads the file asynchronously, so the message arrives some time after the share or
  // click.
  await waitFor(() => expect(messages).not.toHaveLength(0));
  const [message] = messages.splice(0);
  if (!message) throw new Error('No message');
  return message;
}

beforeAll(() => {
  const bridge = { postMessage: (text: string) => messages.push(JSON.parse(text)) };
  Object.assign(window, { ReactNativeWebView: bridge });
  // The app runs the script twice in each page.
  run(OPERATIONS_PDF_SCRIPT);
  // The second run must stop at the flag on `window`. Otherwise a click on a download link would
  // meet two listeners and send two messages.
  run(OPERATIONS_PDF_SCRIPT);
});

it('hands a shared report to the app and gives the page the result', async () => {
  const shared = navigator.share({ files: [pdf()], title: 'June' });
  const message = await nextMessage();
  // The number in the id counts the shares of this page from 1, so this test has to be the first
  // that shares a report.
  expect(message).toEqual({
    type: 'qim-operations-pdf',
    id: expect.stringMatching(/^[a-z\d]+-1$/),
    mimeType: 'application/pdf',
    name: 'June.pdf',
    base64: btoa('%PDF-1.7'),
  });
  // An id without a waiting job is ignored, so this error must not reject the share that is still
  // open.
  finish('unknown-1', 'Lost');
  finish(message.id, null);
  await expect(shared).resolves.toBeUndefined();

  const refused = navigator.share({ files: [pdf()] });
  finish((await nextMessage()).id, 'Sharing is unavailable on this device.');
  await expect(refused).rejects.toThrow('Sharing is unavailable on this device.');
});

// A report is a single file of 1 to 12,582,912 bytes with the PDF type or a name ending in `.pdf`.
// The second case is one byte over.
it.each([
  ['an empty file', [pdf('')]],
  ['a file that is too large', [pdf('x'.repeat(MAX_REPORT_BYTES + 1))]],
  ['a picture', [new File(['x'], 'truck.png', { type: 'image/png' })]],
  ['two reports', [pdf(), pdf()]],
  ['no file', []],
])('leaves %s to the browser, which has nothing for it', async (_case, files) => {
  expect(navigator.canShare({ files })).toBe(false);
  await expect(navigator.share({ files })).rejects.toThrow('Please download the PDF report to share it.');
});

it('shares what a PDF download link would save, and leaves other links alone', async () => {
  window.fetch = jest.fn(async () => ({ blob: async () => new Blob(['%PDF-1.7']) }) as Response);
  window.alert = jest.fn();
  document.body.innerHTML = `
    <a download="July.PDF" href="blob:https://operations.harbo.example/1"><b>July</b></a>
    <a download="July.pdf" href="#july">As a page</a>`;
  const click = (selector: string) => {
    const event = new MouseEvent('click', { bubbles: true, cancelable: true });
    document.querySelector(selector)?.dispatchEvent(event);
    return event.defaultPrevented;
  };
  // This link has a PDF name, but its address is neither `blob:` nor a PDF in `data:`, so the
  // browser keeps the click.
  expect(click('a + a')).toBe(false);
  // The click lands on the `<b>` inside the link, so the script has to search upwards for the link
  // itself.
  expect(click('b')).toBe(true);
  const message = await nextMessage();
  expect(message).toMatchObject({ name: 'July.PDF', base64: btoa('%PDF-1.7') });
  // A link has no promise to reject, so the error reaches the user as an alert.
  finish(message.id, 'No space left');
  await waitFor(() => expect(window.alert).toHaveBeenCalledWith('No space left'));
});
