import { type Ref, use, useId, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { type GestureResponderEvent, Pressable, type PressableProps, type View } from 'react-native';

import { markResting, RESTING } from '@/platform/restingButton';
import { FirstMomentsContext } from '@/ui/dialogs/firstMoments';
import { buttonGone, buttonPressed } from '@/ui/dialogs/secondTaps';

interface ButtonPressableProps extends PressableProps {
  /** It works on the last press. */
  readonly busy?: boolean;
  readonly ref?: Ref<View>;
}

/** What every button is made of. While it takes no press, it keeps the keyboard's place on the page. */
export function ButtonPressable({ busy = false, disabled, onPress, onPressIn, ref, ...button }: ButtonPressableProps) {
  const own = useRef<View>(null);
  useImperativeHandle<View | null, View | null>(ref, () => own.current);
  const isResting = use(FirstMomentsContext) || busy || disabled === true;
  useLayoutEffect(() => markResting(own.current, isResting), [isResting]);
  const id = useId();
  const meaning = `${button['aria-label']} ${isResting}`;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what it says is what it does.
  useLayoutEffect(() => () => buttonGone(id), [id, meaning]);
  const press = (event: GestureResponderEvent) => {
    buttonPressed(id);
    onPress?.(event);
  };
  return (
    <Pressable
      {...button}
      {...(disabled && !busy && RESTING)}
      ref={own}
      role="button"
      aria-busy={busy}
      accessibilityState={{ busy, disabled: isResting }}
      onPressIn={isResting ? undefined : onPressIn}
      onPress={isResting ? undefined : press}
    />
  );
}
