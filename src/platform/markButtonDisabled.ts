import type { ViewInstance } from 'react-native';

/** Properties of a button that can't be pressed at the moment. */
export const DISABLED_BUTTON_PROPS: object = { disabled: true };

/**
 * In browsers, marks the button as disabled for screen readers only, because a really disabled button loses the
 * keyboard focus.
 */
export function markButtonDisabled(_button: ViewInstance | null, _isResting: boolean): void {}
