import { type RefObject, useRef } from 'react';

import type { TypeaheadOption, TypeaheadProps } from './types';

interface Typing {
  /** What the form held before the typing: it drops its option at the first keystroke. */
  readonly held: TypeaheadOption | null;
  readonly text: string;
}

interface ChosenText {
  /** Before the form hears of a keystroke. */
  typed(text: string): void;
  /** A pick or a clear has set the text. */
  forget(): void;
  /** The user leaves the field: text that isn't the chosen option's label gives way to it. */
  settle(): void;
}

/** Keeps the text of a picker in a form equal to the option that the form holds. */
export function useChosenText(latest: RefObject<TypeaheadProps>): ChosenText {
  const typing = useRef<Typing>(null);
  return {
    typed(text) {
      const { value, chosen } = latest.current;
      const before = typing.current;
      const emptiedByForm = Boolean(before?.text) && !value;
      typing.current = { held: chosen ?? (emptiedByForm ? null : (before?.held ?? null)), text };
    },
    forget() {
      typing.current = null;
    },
    settle() {
      const { value, chosen, onChangeText, onClear } = latest.current;
      if (chosen === undefined || !typing.current) return;
      const held = chosen ?? typing.current.held;
      typing.current = null;
      if (!value.trim() || !held) {
        if (chosen) onClear?.();
        if (chosen || value) onChangeText('');
        return;
      }
      const label = held.label.trim();
      if (chosen && value === label) return;
      onChangeText(label);
      // After the redraw with the new text, yet before the press that took the focus away counts.
      Promise.resolve().then(() => latest.current.onSelect(held));
    },
  };
}
