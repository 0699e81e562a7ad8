import type { View } from 'react-native';

/** Properties of a button that takes no press for now. */
export const RESTING: object = { disabled: true };

/** A browser takes the focus from a button that is disabled: there it only says so, and keeps the keyboard's place. */
export function markResting(_button: View | null, _isResting: boolean): void {}
