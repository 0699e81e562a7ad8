import { type CSSProperties, type KeyboardEvent, type ReactNode, type SyntheticEvent, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

interface PlainProps<Style> {
  readonly style?: StyleProp<Style>;
  readonly children?: ReactNode;
}

export function PlainView({ style, children }: PlainProps<ViewStyle>) {
  return <div {...looks(BASE.view$raw, style)}>{children}</div>;
}

/** Nothing here: a browser rounds a text by itself, and drawing what is cut takes longer. */
export const ROUNDED_TEXT = {};

interface PlainTextProps extends PlainProps<TextStyle> {
  readonly numberOfLines?: number;
}

export function PlainText({ style, numberOfLines = 0, children }: PlainTextProps) {
  return <div {...looks(BASE.text$raw, cutAfter(numberOfLines), style)}>{children}</div>;
}

/** A part of a text that looks different. */
export function PlainSpan({ style, children }: PlainProps<TextStyle>) {
  return <span {...looks(BASE.span$raw, style)}>{children}</span>;
}

interface PlainPressableProps extends PlainProps<ViewStyle> {
  readonly role?: 'link';
  readonly onPress: () => void;
}

/** Without a role it is a large target for pointers; the keyboard has another one. */
export function PlainPressable({ role, style, children, onPress }: PlainPressableProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: see above.
    <div
      role={role}
      tabIndex={role ? 0 : -1}
      onClick={({ detail }) => {
        // A click after marking a text to copy it isn't a press. Clicks by keyboard have no detail.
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

/** While it takes no press, it keeps the keyboard's place on the page. */
export function PlainButton({ disabled, style, children, onPressIn, onPress, ...spoken }: PlainButtonProps) {
  const [pressed, setPressed] = useState(false);
  const release = () => setPressed(false);
  const press = (event: SyntheticEvent) => {
    // What it stands on has a press of its own.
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

/** Clicks the element, so that `focusReturn.web.ts` hears of it. A key that is held down clicks once. */
function clickByKey(event: KeyboardEvent<HTMLElement>, keys: string): void {
  if (event.target !== event.currentTarget || !keys.includes(event.key)) return;
  event.preventDefault();
  if (!event.repeat) event.currentTarget.click();
}

function cutAfter(lines: number) {
  if (lines === 1) return BASE.oneLine;
  return lines > 1 && [BASE.someLines, { WebkitLineClamp: lines }];
}

/** A browser's style sheet can be called: it gives the classes of an element, and the styles that have none. */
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

/** What React Native's elements look like without a style. `$raw` makes one class of many properties. */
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
  // What is hidden could still be scrolled, and a browser keeps a layer for that; what is clipped can't.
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
