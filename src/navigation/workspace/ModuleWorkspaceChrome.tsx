import {
  createContext,
  type PropsWithChildren,
  type ReactNode,
  use,
  useId,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';

import { useIsScreenCrowded } from '@/ui/keyboard/useIsScreenCrowded';

interface ChromeSlot {
  readonly chrome: ReactNode;
  /** True while the module's screen draws the toolbar and the tabs itself. */
  readonly consumed: boolean;
  /** A screen calls this to draw the toolbar and tabs itself. Returns the function that gives them back. */
  consume(token: unknown): () => void;
}

const ChromeSlotContext = createContext<ChromeSlot | null>(null);

interface ModuleWorkspaceChromeProviderProps extends PropsWithChildren {
  readonly chrome: ReactNode;
}

/** Offers the workspace's toolbar and tabs to the open module's screen, which can then draw them itself. */
export function ModuleWorkspaceChromeProvider({ chrome, children }: ModuleWorkspaceChromeProviderProps) {
  const [tokens, setTokens] = useState<readonly unknown[]>([]);
  // `consume` must not change, because screens depend on it in an effect.
  const [consume] = useState(() => (token: unknown) => {
    setTokens((known) => (known.includes(token) ? known : [...known, token]));
    return () => setTokens((known) => known.filter((other) => other !== token));
  });
  const consumed = tokens.length > 0;
  const slot = useMemo(() => ({ chrome, consumed, consume }), [chrome, consumed, consume]);
  return <ChromeSlotContext value={slot}>{children}</ChromeSlotContext>;
}

/** Call this in a screen that draws the workspace's toolbar and tabs itself. `token` identifies the screen. */
export function useConsumeModuleWorkspaceChrome(token: unknown, enabled = true): void {
  const consume = use(ChromeSlotContext)?.consume;
  useLayoutEffect(() => (enabled ? consume?.(token) : undefined), [token, enabled, consume]);
}

export function ModuleWorkspaceChrome() {
  const chrome = use(ChromeSlotContext)?.chrome;
  return chrome ? <View collapsable={false}>{chrome}</View> : null;
}

/** The workspace's toolbar and tabs inside a scrolling screen. */
export function ScrollingModuleChrome() {
  useConsumeModuleWorkspaceChrome(useId());
  return <ModuleWorkspaceChrome />;
}

/** Draws the toolbar and tabs unless the module's screen does. Hidden while a text field needs the room. */
export function ModuleWorkspaceChromeFallback() {
  const isCrowded = useIsScreenCrowded();
  if (use(ChromeSlotContext)?.consumed) return null;
  return (
    <View style={isCrowded && styles.away}>
      <ModuleWorkspaceChrome />
    </View>
  );
}

const styles = StyleSheet.create({ away: { display: 'none' } });
