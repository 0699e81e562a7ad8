const NAMED = 'button, input, textarea, [role=button]';

/** Not every browser has `requestIdleCallback`. */
const whenIdle =
  'requestIdleCallback' in globalThis ? requestIdleCallback : (work: () => void) => setTimeout(work, 200);

/** For screen readers, marks each text whose language differs from the text around it. */
export function markTextLanguages(languageOf: (text: string) => string | null): () => void {
  const marked = new WeakSet<Element>();
  const changed = new Set<Node>();
  let waiting = false;

  function mark(part: Element, text: string): void {
    // The app has already marked the language of this text.
    if (part.hasAttribute('lang') && !marked.has(part)) return;
    const language = languageOf(text);
    const around = part.parentElement?.closest('[lang]')?.getAttribute('lang');
    if (language && language !== around) {
      marked.add(part);
      part.setAttribute('lang', language);
    } else if (marked.has(part)) part.removeAttribute('lang');
  }

  function look(node: Node): void {
    if (node instanceof Text && node.parentElement) mark(node.parentElement, node.parentElement.textContent ?? '');
    else if (node instanceof HTMLElement && node.matches(NAMED)) {
      mark(node, node.ariaLabel ?? node.getAttribute('placeholder') ?? '');
    }
  }

  function lookAtChanges(): void {
    waiting = false;
    for (const top of changed) {
      if (!top.isConnected) continue;
      const parts = document.createTreeWalker(top, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
      for (let node: Node | null = top; node; node = parts.nextNode()) look(node);
    }
    changed.clear();
  }

  const observer = new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      if (type === 'childList') for (const node of addedNodes) changed.add(node);
      else changed.add(target);
    }
    if (waiting || changed.size === 0) return;
    waiting = true;
    // Typing and scrolling must not wait for this.
    whenIdle(lookAtChanges);
  });
  changed.add(document.body);
  lookAtChanges();
  observer.observe(document.body, { childList: true, characterData: true, subtree: true });
  return () => observer.disconnect();
}
