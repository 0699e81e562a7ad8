import { type RefObject, useRef } from 'react';

import { isSameName } from './matching';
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
  /** The user has typed since the option was chosen. */
  isTyped(): boolean;
  /** The user leaves the field: text that names no option gives way to the chosen one. */
  settle(named: TypeaheadOption | null): void;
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
      if (chosen === undefined || !typing.current) return;
      const held = chosen ?? typing.current.held;
      typing.current = null;
      const left = held && isSameName(held.label, value) ? held : (named ?? held);
      if (!value.trim() || !left) {
        if (chosen) onClear?.();
        if (chosen || value) onChangeText('');
        return;
      }
      const label = left.label.trim();
      if (chosen?.id === left.id && value === label) return;
      onChangeText(label);
      // After the redraw with the new text, yet before the press that took the focus away counts.
      Promise.resolve().then(() => latest.current.onSelect(left));
    },
  };
}
