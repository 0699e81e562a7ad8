import type { onDismissal as OnDismissal } from './dismissal';

/** The click comes just after the press: what it is meant for must not move away before. */
const CLICK_MS = 100;

/** Escape, unless a field or a window above has taken it, and a press beside the part. */
export const onDismissal: typeof OnDismissal = (part, listener) => {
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
