import { Keyboard, Platform, TextInput, type View } from 'react-native';

/** Reports the height of the on-screen keyboard in points, or 0 when it closes. */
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

/** Whether the device has a physical keyboard, like a computer. */
export function hasOwnKeyboard(): boolean {
  return false;
}

export function isFieldFocused(): boolean {
  return TextInput.State.currentlyFocusedInput() !== null;
}

/** How far a phone's browser has moved its page up to show the focused field above the keyboard. */
export function pageShift(): number {
  return 0;
}

/** Makes the Tab key continue inside this view, wherever the last press was. */
export function startTabOrderAt(_view: View | null): void {}
