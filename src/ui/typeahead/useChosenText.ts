import { type RefObject, useRef } from 'react';

import { isSameName } from './matching';
import type { TypeaheadOption, TypeaheadProps } from './types';

interface Typing {
  /** What the form held before the typing: it drops its option at the first keystroke. */
  readonly held: TypeaheadOption | null;
  readonly text: string;
}

export interface DroppedText {
  readonly text: string;
  /** The option that the form holds in its place. */
  readonly left: TypeaheadOption | null;
}

interface ChosenText {
  /** Before the form hears of a keystroke. */
  typed(text: string): void;
  /** A pick or a clear has set the text. */
  forget(): void;
  /** The user has typed since the option was chosen. */
  isTyped(): boolean;
  /**
   * On blur: if the typed text matches no option, the chosen option's label is restored. Returns the text that was
   * dropped for it, if any.
   */
  settle(named: TypeaheadOption | null): DroppedText | null;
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
    isTyped: () => typing.current !== null,
    settle(named) {
      const { value, chosen, onChangeText, onClear } = latest.current;
      if (chosen === undefined || !typing.current) return null;
      const held = chosen ?? typing.current.held;
      typing.current = null;
      const meant = held && isSameName(held.label, value) ? held : named;
      const dropped = value.trim() && !meant ? { text: value.trim(), left: held } : null;
      const left = meant ?? held;
      if (!value.trim() || !left) {
        if (chosen) onClear?.();
        if (chosen || value) onChangeText('');
        return dropped;
      }
      const label = left.label.trim();
      if (chosen?.id === left.id && value === label) return dropped;
      onChangeText(label);
      // After the redraw with the new text, yet before the press that took the focus away counts.
      Promise.resolve().then(() => latest.current.onSelect(left));
      return dropped;
    },
  };
}
