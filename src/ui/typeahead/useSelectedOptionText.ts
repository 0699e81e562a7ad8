import { type RefObject, useRef } from 'react';

import { isSameOptionName } from './matching';
import type { TypeaheadOption, TypeaheadProps } from './types';

interface Typing {
  /** The option that was chosen before the user began to type. The form itself drops it at the first keystroke. */
  readonly held: TypeaheadOption | null;
  readonly text: string;
}

export interface DroppedText {
  readonly text: string;
  /** The option that the form has instead of the dropped text. */
  readonly left: TypeaheadOption | null;
}

interface ChosenText {
  /** Call this before the form gets a keystroke. */
  typed(text: string): void;
  /** Call this when a chosen option or the clear button has set the text. */
  forget(): void;
  /** The user has typed since the option was chosen. */
  isTyped(): boolean;
  /**
   * On blur: if the typed text matches no option, the chosen option's label is restored. Returns the text that was
   * dropped for it, if any.
   */
  settle(named: TypeaheadOption | null): DroppedText | null;
}

/** After the user has left a picker, its text is the label of the chosen option. */
export function useSelectedOptionText(latest: RefObject<TypeaheadProps>): ChosenText {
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
      const meant = held && isSameOptionName(held.label, value) ? held : named;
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
      // Runs after the new text is rendered, but before the button gets the press that took the focus away.
      Promise.resolve().then(() => latest.current.onSelect(left));
      return dropped;
    },
  };
}
