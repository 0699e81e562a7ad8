/*
 * Turns the stored preference and the device's scheme into a palette and a matching navigation
 * theme, and hands both to the screens through a context. A new preference goes through the stored
 * choice, which renders the provider again with new colours. Components outside the provider get
 * one shared light theme instead.
 */
import { DarkTheme, DefaultTheme, type Theme } from '@react-navigation/native';
import { createContext, type PropsWithChildren, useContext, useMemo } from 'react';
import { useColorScheme } from 'react-native';

import { getAppBuildVariant } from '@/core/edition/buildVariant';
import { useStoredChoice } from '@/core/preferences/useStoredChoice';

import { type PremiumPalette, premiumPalette, resolvePremiumScheme, type ThemePreference } from './palette';

const PREFERENCE_KEY = 'harbo.premiumScheme';

export interface PremiumThemeValue {
  readonly preference: ThemePreference;
  readonly palette: PremiumPalette;
  readonly navigationTheme: Theme;
  setPreference(preference: ThemePreference): void;
}

export const PremiumThemeContext = createContext<PremiumThemeValue | null>(null);

export function PremiumThemeProvider({ children }: PropsWithChildren) {
  // The device may report no scheme at all, and that counts as light.
  const deviceScheme = useColorScheme() === 'dark' ? 'dark' : 'light';
  const [preference, setPreference] = useStoredChoice(PREFERENCE_KEY, readPreference);

  // Every screen redraws when this object changes, so it may change only with the colours.
  const value = useMemo<PremiumThemeValue>(() => {
    // The palette is cached by scheme and app. Going from "system" to "dark" on a dark device
    // therefore makes a new value with the same palette, and style sheets cached by palette stay
    // valid.
    const palette = premiumPalette(resolvePremiumScheme(preference, deviceScheme), getAppBuildVariant());
    return { preference, palette, navigationTheme: navigationThemeFor(palette), setPreference };
  }, [preference, setPreference, deviceScheme]);

  return <PremiumThemeContext value={value}>{children}</PremiumThemeContext>;
}

export function usePremiumTheme(): PremiumThemeValue {
  return useContext(PremiumThemeContext) ?? themeOutsideProvider();
}

/**
 * A missing or unknown stored value means "system".
 */
function readPreference(stored: string | null): ThemePreference {
  return stored === 'light' || stored === 'dark' ? stored : 'system';
}

function navigationThemeFor(palette: PremiumPalette): Theme {
  const base = palette.scheme === 'dark' ? DarkTheme : DefaultTheme;
  return {
    ...base,
    colors: {
      primary: palette.accent,
      background: palette.canvas,
      card: palette.card,
      text: palette.ink,
      border: palette.line,
      notification: palette.danger,
    },
  };
}

/**
 * Kept after first use, so that repeated calls return the same object.
 */
let fallback: PremiumThemeValue | null = null;

function themeOutsideProvider(): PremiumThemeValue {
  if (!fallback) {
    const palette = premiumPalette('light', getAppBuildVariant());
    // The palette is light even on a dark device, and setting a preference here does nothing.
    fallback = { preference: 'system', palette, navigationTheme: navigationThemeFor(palette), setPreference() {} };
  }
  return fallback;
}
