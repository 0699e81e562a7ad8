import { type Ref, use, useId, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import {
  type GestureResponderEvent,
  Pressable,
  type PressableProps,
  StyleSheet,
  type ViewInstance,
} from 'react-native';

import { DISABLED_BUTTON_PROPS, markButtonDisabled } from '@/platform/markButtonDisabled';
import { rememberPressedButton, shieldRemovedButton } from '@/ui/dialogs/ignoreSecondTap';
import { JustAppearedContext } from '@/ui/dialogs/useHasJustAppeared';

interface ButtonPressableProps extends PressableProps {
  /** The last press is still being worked on. */
  readonly busy?: boolean;
  readonly ref?: Ref<ViewInstance>;
}

/** The base of all buttons. While it ignores presses, it keeps the keyboard focus. */
export function ButtonPressable({
  busy = false,
  disabled,
  style,
  onPress,
  onPressIn,
  ref,
  ...button
}: ButtonPressableProps) {
  const own = useRef<ViewInstance>(null);
  useImperativeHandle<ViewInstance | null, ViewInstance | null>(ref, () => own.current);
  const isNew = use(JustAppearedContext);
  const isResting = isNew || busy || disabled === true;
  useLayoutEffect(() => markButtonDisabled(own.current, isResting), [isResting]);
  const id = useId();
  const meaning = `${button['aria-label']} ${isResting}`;
  // biome-ignore lint/correctness/useExhaustiveDependencies: with another label or state, the button counts as a new one
  useLayoutEffect(() => () => shieldRemovedButton(id), [id, meaning]);
  const press = (event: GestureResponderEvent) => {
    rememberPressedButton(id);
    onPress?.(event);
  };
  return (
    <Pressable
      {...button}
      {...(disabled && !busy && DISABLED_BUTTON_PROPS)}
      ref={own}
      role="button"
      style={(state) => [typeof style === 'function' ? style(state) : style, isNew && styles.pale]}
      aria-busy={busy}
      accessibilityState={{ busy, disabled: isResting }}
      onPressIn={isResting ? undefined : onPressIn}
      onPress={isResting ? undefined : press}
    />
  );
}

/** Shows that the button ignores presses at first. */
const styles = StyleSheet.create({ pale: { opacity: 0.5 } });
