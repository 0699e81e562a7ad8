export const DISABLED_BUTTON_PROPS: object = { tabIndex: -1 };

export function markButtonDisabled(button: unknown, isResting: boolean): void {
  if (!(button instanceof HTMLElement)) return;
  button.style.cursor = isResting ? 'default' : '';
  if (isResting) button.setAttribute('aria-disabled', 'true');
  else button.removeAttribute('aria-disabled');
}
