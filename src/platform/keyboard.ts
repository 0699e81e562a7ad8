import { Dimensions, Keyboard, Platform, TextInput, type ViewInstance } from 'react-native';

/** Reports how much of the screen the on-screen keyboard covers, in points, or 0 when it closes. */
export function watchKeyboardHeight(listener: (height: number) => void): () => void {
  const isIos = Platform.OS === 'ios';
  const shown = Keyboard.addListener(isIos ? 'keyboardWillShow' : 'keyboardDidShow', ({ endCoordinates }) => {
    const { height, screenY } = endCoordinates;
    // On Android, `height` leaves out the navigation bar, which the keyboard covers, too.
    listener(isIos ? height : Dimensions.get('screen').height - screenY);
  });
  const hidden = Keyboard.addListener(isIos ? 'keyboardWillHide' : 'keyboardDidHide', () => listener(0));
  return () => {
    shown.remove();
    hidden.remove();
  };
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}

/** Whether the device has a physical keyboard, like a computer. */
export function hasPhysicalKeyboard(): boolean {
  return false;
}

export function isFieldFocused(): boolean {
  return TextInput.State.currentlyFocusedInput() !== null;
}

/** How far a phone's browser has moved its page up to show the focused field above the keyboard. */
export function getKeyboardPageShift(): number {
  return 0;
}

/** Makes the Tab key continue inside this view, wherever the last press was. */
export function startTabOrderAt(_view: ViewInstance | null): void {}
