/** Puts the document into a frame of its own, because the browser would otherwise print the app. */
export async function printInBrowser(html: string): Promise<void> {
  const frame = document.createElement('iframe');
  frame.setAttribute('aria-hidden', 'true');
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0';
  const isLoaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  frame.srcdoc = html;
  document.body.append(frame);
  await isLoaded;
  const printer = frame.contentWindow;
  printer?.addEventListener('afterprint', () => frame.remove(), { once: true });
  printer?.focus();
  printer?.print();
}
