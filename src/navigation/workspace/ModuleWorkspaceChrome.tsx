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

import { useIsCrowded } from '@/ui/keyboard/useIsCrowded';

interface ChromeSlot {
  readonly chrome: ReactNode;
  /** True while a screen inside the tab draws the chrome at a place of its own. */
  readonly consumed: boolean;
  /** Returns the function that gives the chrome back. */
  consume(token: unknown): () => void;
}

const ChromeSlotContext = createContext<ChromeSlot | null>(null);

interface ModuleWorkspaceChromeProviderProps extends PropsWithChildren {
  readonly chrome: ReactNode;
}

/** Offers the toolbar and the tab strip of the workspace to the screen inside the open tab. */
export function ModuleWorkspaceChromeProvider({ chrome, children }: ModuleWorkspaceChromeProviderProps) {
  const [tokens, setTokens] = useState<readonly unknown[]>([]);
  // Consumers register in an effect that follows this function.
  const [consume] = useState(() => (token: unknown) => {
    setTokens((known) => (known.includes(token) ? known : [...known, token]));
    return () => setTokens((known) => known.filter((other) => other !== token));
  });
  const consumed = tokens.length > 0;
  const slot = useMemo(() => ({ chrome, consumed, consume }), [chrome, consumed, consume]);
  return <ChromeSlotContext value={slot}>{children}</ChromeSlotContext>;
}

/** For a screen that draws the chrome itself; the token is any value that stands for the screen. */
export function useConsumeModuleWorkspaceChrome(token: unknown, enabled = true): void {
  const consume = use(ChromeSlotContext)?.consume;
  useLayoutEffect(() => (enabled ? consume?.(token) : undefined), [token, enabled, consume]);
}

export function ModuleWorkspaceChrome() {
  const chrome = use(ChromeSlotContext)?.chrome;
  return chrome ? <View collapsable={false}>{chrome}</View> : null;
}

/** The chrome as a part of what a screen scrolls. */
export function ScrollingModuleChrome() {
  useConsumeModuleWorkspaceChrome(useId());
  return <ModuleWorkspaceChrome />;
}

/** Draws the chrome as long as no screen does; it gives way to a field that needs the room. */
export function ModuleWorkspaceChromeFallback() {
  const isCrowded = useIsCrowded();
  if (use(ChromeSlotContext)?.consumed) return null;
  return (
    <View style={isCrowded && styles.away}>
      <ModuleWorkspaceChrome />
    </View>
  );
}

const styles = StyleSheet.create({ away: { display: 'none' } });
