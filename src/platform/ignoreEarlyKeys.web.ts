import type { ignoreEarlyKeys as OnlyMeantKeys } from './ignoreEarlyKeys';

export const ignoreEarlyKeys: typeof OnlyMeantKeys = (keys, isNew) => {
  const meant = new Set<string>();
  let hasTyped = false;

  function judge(event: KeyboardEvent): void {
    const { key, type, repeat, target } = event;
    if (!keys.includes(key) || writes(key, target)) return;
    const isPressed = type === 'keydown';
    if (isPressed && !repeat && (hasTyped || !isNew())) meant.add(key);
    // A key that is held down counts only once.
    if (meant.has(key) && !repeat) {
      if (!isPressed) meant.delete(key);
      return;
    }
    event.preventDefault();
    // The button that has opened the window still waits for the release of its key.
    if (isPressed || key === 'Escape') event.stopImmediatePropagation();
  }
  // Once the user has typed in the window, their keys are meant for it.
  const type = () => {
    hasTyped = true;
  };

  window.addEventListener('keydown', judge, true);
  window.addEventListener('keyup', judge, true);
  window.addEventListener('input', type, true);
  return () => {
    window.removeEventListener('keydown', judge, true);
    window.removeEventListener('keyup', judge, true);
    window.removeEventListener('input', type, true);
  };
};

function writes(key: string, target: EventTarget | null): boolean {
  return target instanceof HTMLTextAreaElement ? key !== 'Escape' : target instanceof HTMLInputElement && key === ' ';
}
