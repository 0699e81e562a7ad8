import type { watchPanelDismissal as OnDismissal } from './watchPanelDismissal';

/** The click follows shortly after the release. Until then, the button below the pointer must not move. */
const CLICK_MS = 100;

/** Calls `listener` on a press outside the panel, and on Escape unless a field or a window above has used it. */
export const watchPanelDismissal: typeof OnDismissal = (part, listener) => {
  const release = ({ target }: PointerEvent) => {
    if (!(target instanceof Element) || target.closest('[aria-modal=true]')) return;
    if (part instanceof Element && !part.contains(target)) setTimeout(listener, CLICK_MS);
  };
  const lift = ({ key }: KeyboardEvent) => {
    if (key === 'Escape') listener();
  };
  window.addEventListener('pointerup', release, true);
  window.addEventListener('keyup', lift);
  return () => {
    window.removeEventListener('pointerup', release, true);
    window.removeEventListener('keyup', lift);
  };
};
