import { useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import type { TextInput, TextInputKeyPressEvent } from 'react-native';

import { deviceInfo } from '@/platform/deviceInfo';
import { dismissKeyboard } from '@/platform/keyboard';
import { settleBeforePress } from '@/ui/keyboard/settleFields';
import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

import { type FoundOptions, findOptions, normTypeahead, optionNamed, prepareOptions } from './matching';
import type { TypeaheadOption, TypeaheadProps } from './types';
import { useChosenText } from './useChosenText';

/** How long the list outlives the focus: a tap on a row may still be on its way. */
const INLINE_CLOSE_MS = 900;
const MODAL_CLOSE_MS = 400;
/** In browsers, the click that picks a row comes just after the press has ended. */
const CLICK_MS = 100;
const STALLED_MS = 12_000;
const LEAST_ROWS = 10;
const NOTHING_FOUND: FoundOptions = { rows: [], total: 0 };

/** What the field, the list and the modal of one picker share. */
export type Typeahead = ReturnType<typeof useTypeahead>;

export function useTypeahead(props: TypeaheadProps) {
  const { value, options, chosen, filtered = false, maxVisible = 50, minQueryLength = 0 } = props;
  const { takesNamed = !filtered } = props;
  const listId = useId();
  const [open, setOpen] = useState(false);
  const [stalled, setStalled] = useState(false);
  const [marked, setMarked] = useState<TypeaheadOption | null>(null);
  /** The list as it was touched: an answer of the server that arrives during the press would move the row away. */
  const [touched, setTouched] = useState<FoundOptions | null>(null);
  const { inputRef, advance } = useFormFieldKeyboard();
  const modalInputRef = useRef<TextInput>(null);
  const closeTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** A finger is on a row. */
  const pressing = useRef(false);
  /** A row was taken. Until the field is used again, its list takes no second press: it may not have gone yet. */
  const taken = useRef(false);
  const latest = useRef(props);
  /** The rows that the user saw last. */
  const seen = useRef(NOTHING_FOUND.rows);
  const chosenText = useChosenText(latest);

  const queryLength = normTypeahead(value).length;
  const current = open
    ? findOptions({
        options,
        value,
        limit: Math.max(LEAST_ROWS, maxVisible),
        showInitialOnFocus: props.showInitialOnFocus ?? false,
        filtered,
      })
    : NOTHING_FOUND;
  const found = touched ?? current;
  const listOpen = open && queryLength >= minQueryLength && (found.total > 0 || queryLength > 0);
  const modal = listOpen && props.nativePresentation === 'modal' && deviceInfo().os !== 'web';
  const markedAt = found.rows.findIndex(({ id }) => id === marked?.id);
  useLayoutEffect(() => {
    latest.current = props;
    if (listOpen) seen.current = found.rows;
  });

  const openField = () => {
    clearTimeout(closeTimer.current);
    taken.current = false;
    setOpen(true);
  };

  const close = () => {
    clearTimeout(closeTimer.current);
    setOpen(false);
    setMarked(null);
    setTouched(null);
  };

  /** What the typed text names. Only what was on view and can be chosen is taken without a press on it. */
  const namedOption = () => {
    const now = latest.current;
    const named = (now.takesNamed ?? !now.filtered) ? optionNamed(now.options, now.value) : null;
    return named && named.selectable !== false && seen.current.some(({ id }) => id === named.id) ? named : null;
  };

  /** What Tab and Enter take in a form: the row that the arrow keys have reached, the only one, or the one named. */
  const meantOption = () => {
    if (found.rows[markedAt]) return found.rows[markedAt];
    if (queryLength === 0 || !chosenText.isTyped()) return null;
    const [only = null] = found.rows;
    return listOpen && takesNamed && found.total === 1 && only?.selectable !== false ? only : namedOption();
  };

  const leave = () => {
    if (pressing.current) return;
    if (latest.current.chosen !== undefined) {
      chosenText.settle(namedOption());
      return close();
    }
    clearTimeout(closeTimer.current);
    closeTimer.current = setTimeout(
      close,
      latest.current.nativePresentation === 'modal' ? MODAL_CLOSE_MS : INLINE_CLOSE_MS,
    );
  };

  const blurInputs = () => {
    dismissKeyboard();
    inputRef.current?.blur();
    modalInputRef.current?.blur();
  };

  /** Ends when the form has the option. */
  const pick = async (option: TypeaheadOption, focus: 'stays' | 'leaves' = 'leaves') => {
    const { searchOnly, onChangeText, onPressBlocked } = latest.current;
    if (taken.current) return;
    if (option.selectable === false) return onPressBlocked?.(option);
    taken.current = true;
    pressing.current = false;
    chosenText.forget();
    close();
    const label = option.label.trim();
    if (!searchOnly && label) onChangeText(label);
    if (focus === 'leaves') blurInputs();
    // After the redraw with the new text, yet before the next key or press counts.
    await Promise.resolve();
    latest.current.onSelect(option);
  };

  // Between the focus and the first keystroke, so that neither waits for thousands of options.
  useEffect(() => {
    if (!open || filtered) return;
    const timer = setTimeout(() => prepareOptions(options));
    return () => clearTimeout(timer);
  }, [open, options, filtered]);

  const waiting = open && options.length === 0;
  useEffect(() => {
    if (!waiting) return;
    const timer = setTimeout(() => setStalled(true), STALLED_MS);
    return () => {
      clearTimeout(timer);
      setStalled(false);
    };
  }, [waiting]);

  const modalShown = useRef(false);
  useEffect(() => {
    // With its last letter deleted, a modal list goes, and takes the input in focus with it.
    if (open && !modal && modalShown.current) inputRef.current?.focus();
    modalShown.current = modal;
  }, [open, modal, inputRef]);

  const settles = open && chosen !== undefined;
  const leaveBeforePress = useEffectEvent(leave);
  useEffect(() => (settles ? settleBeforePress(() => leaveBeforePress()) : undefined), [settles]);

  useEffect(() => () => clearTimeout(closeTimer.current), []);

  return {
    listId,
    inputRef,
    modalInputRef,
    open,
    stalled,
    found,
    hasQuery: queryLength >= Math.max(1, minQueryLength),
    listOpen,
    modal,
    /** The row that the arrow keys have reached; -1 for none. */
    markedAt,
    openField,
    leave,
    close,
    pick,
    type(text: string) {
      chosenText.typed(text);
      openField();
      setMarked(null);
      setTouched(null);
      props.onChangeText(text);
    },
    clear() {
      close();
      chosenText.forget();
      blurInputs();
      props.onClear?.();
      props.onChangeText('');
    },
    dismiss() {
      blurInputs();
      chosenText.settle(namedOption());
      close();
    },
    /** The return key. */
    async submit() {
      const option = chosen === undefined ? null : meantOption();
      // What is half typed would be dropped, and the form sent without it.
      if (!option) return advance(!chosenText.isTyped());
      await pick(option, 'stays');
      if (option.selectable !== false) await advance(false);
    },
    pressKey(event: TextInputKeyPressEvent) {
      const { key } = event.nativeEvent;
      if (chosen === undefined && key === 'Enter' && found.rows[markedAt]) {
        event.preventDefault();
        void pick(found.rows[markedAt], 'stays');
      }
      if (chosen !== undefined && key === 'Tab') {
        const option = meantOption();
        if (option && option.selectable !== false) void pick(option, 'stays');
      }
      if (key !== 'ArrowDown' && key !== 'ArrowUp') return;
      event.preventDefault();
      openField();
      const count = found.rows.length;
      const next = key === 'ArrowDown' ? markedAt + 1 : Math.max(markedAt, 0) - 1;
      setMarked(found.rows[(next + count) % count] ?? null);
    },
    pressInRow() {
      if (taken.current) return;
      pressing.current = true;
      setTouched(found);
      clearTimeout(closeTimer.current);
    },
    /** A press that became a scroll, or ended elsewhere, picks nothing: the field is left after all. */
    pressOutRow() {
      setTimeout(() => {
        if (!pressing.current) return;
        pressing.current = false;
        setTouched(null);
        if (!inputRef.current?.isFocused() && !modalInputRef.current?.isFocused()) leave();
      }, CLICK_MS);
    },
  };
}
