import { hasOwnKeyboard } from '@/platform/keyboard';

const FOCUSABLE = 'input, textarea, button, [tabindex="0"]';

/** On a desk, puts the focus into the field that names this message as what is wrong with it. */
export function focusRefused(message: unknown): void {
  if (!hasOwnKeyboard() || !(message instanceof HTMLElement) || !message.id) return;
  const field = document.querySelector<HTMLElement>(`[aria-describedby="${CSS.escape(message.id)}"]`);
  const target = field?.matches(FOCUSABLE) ? field : field?.querySelector<HTMLElement>(FOCUSABLE);
  target?.focus({ preventScroll: true });
}
