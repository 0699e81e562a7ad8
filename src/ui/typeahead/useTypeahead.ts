import { useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

import { getDeviceInfo } from '@/platform/deviceInfo';
import { ignoreSecondTap } from '@/ui/dialogs/ignoreSecondTap';
import { useIsInFrontCheck } from '@/ui/dialogs/windowOrder';
import { registerFieldCompletion } from '@/ui/keyboard/completeTypedFields';

import { findOptionByName, findOptions } from './matching';
import type { TypeaheadOption, TypeaheadProps } from './types';
import { useDroppedTextMessage } from './useDroppedTextMessage';
import { useFoundOptions } from './useFoundOptions';
import { useMarkedRow } from './useMarkedRow';
import { usePickerInputs } from './usePickerInputs';
import { useSelectedOptionText } from './useSelectedOptionText';

/** How long the list stays open after the field has lost the focus, because the user may be pressing a row. */
const INLINE_CLOSE_MS = 900;
const MODAL_CLOSE_MS = 400;
/** In browsers, the click that chooses a row comes shortly after the press has ended. */
const CLICK_MS = 100;

/** State and actions that the field, the list and the modal of a picker share. */
export type Typeahead = ReturnType<typeof useTypeahead>;

export function useTypeahead(props: TypeaheadProps) {
  const { chosen } = props;
  const listId = useId();
  const [open, setOpen] = useState(false);
  const { found, listOpen, stalled, hasQuery, wasSeen, hold, release } = useFoundOptions(props, open);
  const marked = useMarkedRow(found.rows);
  const modal = listOpen && props.nativePresentation === 'modal' && getDeviceInfo().os !== 'web';
  const { inputRef, modalInputRef, advance, hasFocus, blur } = usePickerInputs(open, modal);
  const closeTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** A finger is on a row. */
  const pressing = useRef(false);
  /**
   * A row was chosen. The list ignores further presses until the field is used again, because it may still be on
   * screen.
   */
  const taken = useRef(false);
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const chosenText = useSelectedOptionText(latest);
  const isInFront = useIsInFrontCheck();
  const droppedText = useDroppedTextMessage(chosen, isInFront);

  const openField = () => {
    clearTimeout(closeTimer.current);
    taken.current = false;
    setOpen(true);
  };

  const close = () => {
    clearTimeout(closeTimer.current);
    setOpen(false);
    marked.forget();
    release();
  };

  /**
   * The option whose name is the typed text. Without a press on it, an option is only chosen if the user has seen it in
   * the list.
   */
  const namedOption = () => {
    const now = latest.current;
    const named = takesNamed(now) ? findOptionByName(now.options, now.value) : null;
    return named && named.selectable !== false && wasSeen(named) ? named : null;
  };

  /**
   * What Tab and Enter choose in a form: the row reached with the arrow keys, the only match, or the option whose name
   * is the typed text.
   */
  const meantOption = () => {
    if (marked.option) return marked.option;
    if (!props.value.trim() || !chosenText.isTyped()) return null;
    const [only = null] = found.rows;
    return listOpen && takesNamed(props) && found.total === 1 && only?.selectable !== false ? only : namedOption();
  };

  const settle = () => {
    const dropped = chosenText.settle(namedOption());
    if (dropped) droppedText.tell(dropped, isUnknown(latest.current, dropped.text));
  };

  const leave = () => {
    if (pressing.current) return;
    if (latest.current.chosen !== undefined) {
      settle();
      return close();
    }
    clearTimeout(closeTimer.current);
    closeTimer.current = setTimeout(
      close,
      latest.current.nativePresentation === 'modal' ? MODAL_CLOSE_MS : INLINE_CLOSE_MS,
    );
  };

  /** Resolves once the form has the option. */
  const pick = async (option: TypeaheadOption, focus: 'stays' | 'leaves' = 'leaves') => {
    const { searchOnly, onChangeText, onPressBlocked } = latest.current;
    if (taken.current) return;
    if (option.selectable === false) return onPressBlocked?.(option);
    taken.current = true;
    pressing.current = false;
    chosenText.forget();
    droppedText.forget();
    close();
    const label = option.label.trim();
    if (!searchOnly && label) onChangeText(label);
    if (focus === 'leaves') {
      // The list is gone. The second tap of a double tap must not press what was behind it.
      ignoreSecondTap();
      blur();
    }
    // Wait until the new text is rendered. This is over before the next key or press.
    await Promise.resolve();
    latest.current.onSelect(option);
  };

  const settles = open && chosen !== undefined;
  // A press in a window has nothing to do with the form behind it.
  const leaveBeforePress = useEffectEvent(() => isInFront() && leave());
  useEffect(() => (settles ? registerFieldCompletion(() => leaveBeforePress()) : undefined), [settles]);

  useEffect(() => () => clearTimeout(closeTimer.current), []);

  return {
    listId,
    inputRef,
    modalInputRef,
    open,
    stalled,
    found,
    hasQuery,
    listOpen,
    modal,
    droppedText: droppedText.message,
    /** Index of the row that the user has reached with the arrow keys, or -1. */
    markedAt: marked.at,
    openField,
    /** On phones, a press on a button closes the list, but the field keeps the focus. Its next press opens the list again. */
    pressField: () => hasFocus() && openField(),
    leave,
    close,
    pick,
    type(text: string) {
      chosenText.typed(text);
      droppedText.forget();
      openField();
      marked.forget();
      release();
      props.onChangeText(text);
    },
    clear() {
      close();
      chosenText.forget();
      droppedText.forget();
      blur();
      props.onClear?.();
      props.onChangeText('');
    },
    dismiss() {
      blur();
      settle();
      close();
    },
    /** Call this for the return key. */
    async submit() {
      const option = chosen === undefined ? null : meantOption();
      // Don't send the form with half-typed text in the field, because the text would be dropped.
      if (!option) return advance(!chosenText.isTyped());
      await pick(option, 'stays');
      if (option.selectable !== false) await advance(false);
    },
    pressKey(event: TextInputKeyPressEvent) {
      const { key } = event.nativeEvent;
      if (chosen === undefined && key === 'Enter' && marked.option) {
        event.preventDefault();
        void pick(marked.option, 'stays');
      }
      if (chosen !== undefined && key === 'Tab') {
        const option = meantOption();
        if (option && option.selectable !== false) void pick(option, 'stays');
      }
      if (key !== 'ArrowDown' && key !== 'ArrowUp') return;
      event.preventDefault();
      openField();
      marked.move(key);
    },
    pressInRow() {
      if (taken.current) return;
      pressing.current = true;
      hold();
      clearTimeout(closeTimer.current);
    },
    /**
     * If the press became a scroll or ended outside the row, nothing is chosen. The list closes if the field has lost
     * the focus.
     */
    pressOutRow() {
      setTimeout(() => {
        if (!pressing.current) return;
        pressing.current = false;
        release();
        if (!hasFocus()) leave();
      }, CLICK_MS);
    },
  };
}

/** True if no option matches the text and no more options will arrive. */
function isUnknown({ options, filtered = false, takesNamed: isWhole }: TypeaheadProps, value: string): boolean {
  if (!(isWhole ?? (!filtered && options.length > 0))) return false;
  return findOptions({ options, value, limit: 0, showInitialOnFocus: false, filtered }).total === 0;
}

/** By default, false for a filtered list, because more options may arrive. */
function takesNamed({ takesNamed: isTaken, filtered = false }: TypeaheadProps): boolean {
  return isTaken ?? !filtered;
}
