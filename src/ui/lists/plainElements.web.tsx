import { type CSSProperties, type KeyboardEvent, type ReactNode, type SyntheticEvent, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

interface PlainProps<Style> {
  readonly style?: StyleProp<Style>;
  readonly children?: ReactNode;
}

export function PlainView({ style, children }: PlainProps<ViewStyle>) {
  return <div {...looks(BASE.view$raw, style)}>{children}</div>;
}

/** Browsers draw round corners without clipping, which is slower. */
export const ROUNDED_TEXT_STYLE = {};

interface PlainTextProps extends PlainProps<TextStyle> {
  readonly numberOfLines?: number;
}

export function PlainText({ style, numberOfLines = 0, children }: PlainTextProps) {
  return <div {...looks(BASE.text$raw, cutAfter(numberOfLines), style)}>{children}</div>;
}

/** A part of a text that has its own style. */
export function PlainSpan({ style, children }: PlainProps<TextStyle>) {
  return <span {...looks(BASE.span$raw, style)}>{children}</span>;
}

interface PlainPressableProps extends PlainProps<ViewStyle> {
  readonly role?: 'link';
  readonly onPress: () => void;
}

/** Without a role, it is only for mouse and touch. The keyboard needs another way to do the same. */
export function PlainPressable({ role, style, children, onPress }: PlainPressableProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: without a role, it is only for mouse and touch.
    <div
      role={role}
      tabIndex={role ? 0 : -1}
      onClick={({ detail }) => {
        // Selecting text in order to copy it ends with a click, too. Clicks by keyboard have a `detail` of 0.
        if (detail === 0 || getSelection()?.isCollapsed !== false) onPress();
      }}
      onKeyDown={(event) => clickByKey(event, 'Enter')}
      {...looks(BASE.view$raw, BASE.press, style)}
    >
      {children}
    </div>
  );
}

interface PlainButtonProps {
  readonly 'aria-label'?: string;
  readonly 'aria-expanded'?: boolean;
  readonly disabled?: boolean | null;
  readonly style?: StyleProp<ViewStyle>;
  readonly children: (state: { readonly pressed: boolean }) => ReactNode;
  readonly onPressIn?: () => void;
  readonly onPress?: () => void;
}

/** A disabled button keeps the keyboard focus. */
export function PlainButton({ disabled, style, children, onPressIn, onPress, ...spoken }: PlainButtonProps) {
  const [pressed, setPressed] = useState(false);
  const release = () => setPressed(false);
  const press = (event: SyntheticEvent) => {
    // The click must not press the card around the button.
    event.stopPropagation();
    if (!disabled) onPress?.();
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: some browsers give a real button no focus when it is clicked.
    <div
      {...spoken}
      role="button"
      tabIndex={disabled ? -1 : 0}
      aria-disabled={disabled || undefined}
      onPointerDown={() => {
        if (disabled) return;
        setPressed(true);
        onPressIn?.();
      }}
      onPointerUp={release}
      onPointerLeave={release}
      onPointerCancel={release}
      onClick={press}
      onKeyDown={(event) => clickByKey(event, 'Enter ')}
      {...looks(BASE.view$raw, !disabled && BASE.press, style)}
    >
      {children({ pressed })}
    </div>
  );
}

/** Makes a real click, because `useRestoreFocus.web.ts` listens for clicks. Holding the key down clicks only once. */
function clickByKey(event: KeyboardEvent<HTMLElement>, keys: string): void {
  if (event.target !== event.currentTarget || !keys.includes(event.key)) return;
  event.preventDefault();
  if (!event.repeat) event.currentTarget.click();
}

function cutAfter(lines: number) {
  if (lines === 1) return BASE.oneLine;
  return lines > 1 && [BASE.someLines, { WebkitLineClamp: lines }];
}

/**
 * In browsers, `StyleSheet` is also a function. It returns the class names for some styles, and the remaining styles.
 */
const compile = StyleSheet as unknown as (
  styles: readonly unknown[],
  options: object,
) => readonly [className: string, style?: CSSProperties];
const LATIN = { writingDirection: 'ltr' };

function looks(...styles: readonly unknown[]) {
  const [className, style] = compile(styles, LATIN);
  return { className, style };
}

const TEXT = {
  border: '0 solid black',
  boxSizing: 'border-box',
  display: 'inline',
  margin: 0,
  padding: 0,
  wordWrap: 'break-word',
};

/** React Native's default styles. `$raw` puts many properties into a single class. */
const BASE = StyleSheet.create<Readonly<Record<string, object>>>({
  view$raw: {
    alignContent: 'flex-start',
    alignItems: 'stretch',
    border: '0 solid black',
    boxSizing: 'border-box',
    display: 'flex',
    flexBasis: 'auto',
    flexDirection: 'column',
    flexShrink: 0,
    margin: 0,
    minHeight: 0,
    minWidth: 0,
    padding: 0,
  } as object,
  text$raw: { ...TEXT, color: 'black', font: '14px System', textAlign: 'start', whiteSpace: 'pre-wrap' } as object,
  span$raw: { ...TEXT, color: 'inherit', font: 'inherit', textAlign: 'inherit', whiteSpace: 'inherit' } as object,
  press: { cursor: 'pointer', touchAction: 'manipulation' } as object,
  // `clip` instead of `hidden`, because hidden text can still be scrolled, and browsers need an extra layer for that.
  oneLine: {
    minWidth: 0,
    maxWidth: '100%',
    overflow: 'clip',
    textOverflow: 'ellipsis',
    whiteSpace: 'nowrap',
    wordWrap: 'normal',
  } as object,
  someLines: {
    display: '-webkit-box',
    maxWidth: '100%',
    overflow: 'clip',
    textOverflow: 'ellipsis',
    WebkitBoxOrient: 'vertical',
  } as object,
});
