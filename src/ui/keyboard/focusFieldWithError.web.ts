import { hasPhysicalKeyboard } from '@/platform/keyboard';

const FOCUSABLE = 'input, textarea, button, [tabindex="0"]';

/** Focuses the field that an error message belongs to, if the user has a computer's keyboard. */
export function focusFieldWithError(message: unknown): void {
  if (!hasPhysicalKeyboard() || !(message instanceof HTMLElement) || !message.id) return;
  const field = document.querySelector<HTMLElement>(`[aria-describedby="${CSS.escape(message.id)}"]`);
  const target = field?.matches(FOCUSABLE) ? field : field?.querySelector<HTMLElement>(FOCUSABLE);
  target?.focus({ preventScroll: true });
}
