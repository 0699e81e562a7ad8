import { Keyboard, Platform, TextInput, type View } from 'react-native';

/** Follows the height of the on-screen keyboard in points, 0 while it is hidden. */
export function onKeyboardHeight(listener: (height: number) => void): () => void {
  const [showEvent, hideEvent] =
    Platform.OS === 'ios'
      ? (['keyboardWillShow', 'keyboardWillHide'] as const)
      : (['keyboardDidShow', 'keyboardDidHide'] as const);
  const shown = Keyboard.addListener(showEvent, (event) => listener(event.endCoordinates?.height ?? 0));
  const hidden = Keyboard.addListener(hideEvent, () => listener(0));
  return () => {
    shown.remove();
    hidden.remove();
  };
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}

/** There are keys beside the screen, as on a desk. */
export function hasOwnKeyboard(): boolean {
  return false;
}

/** Somebody is typing, or about to. */
export function isFieldFocused(): boolean {
  return TextInput.State.currentlyFocusedInput() !== null;
}

/** How far a phone's browser has pushed its page up to show the focused field above the keyboard. */
export function pageShift(): number {
  return 0;
}

/** Who works with the Tab key goes on inside this view, wherever the last press was. */
export function leadTabInto(_view: View | null): void {}
