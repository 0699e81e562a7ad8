import { DarkTheme, DefaultTheme, type Theme } from '@react-navigation/native';
import { createContext, type PropsWithChildren, useContext, useEffect, useMemo, useState } from 'react';
import { useColorScheme } from 'react-native';

import { getAppBuildVariant } from '@/core/edition/buildVariant';
import { keyValueStore } from '@/platform/keyValueStore';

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
  const deviceScheme = useColorScheme() === 'dark' ? 'dark' : 'light';
  const [stored, setStored] = useState<ThemePreference>('system');
  const [chosen, setChosen] = useState<ThemePreference | null>(null);
  // A choice made before the stored one has been read is the newer one.
  const preference = chosen ?? stored;

  useEffect(() => {
    let mounted = true;
    keyValueStore.get(PREFERENCE_KEY).then(
      (value) => mounted && isPreference(value) && setStored(value),
      () => {},
    );
    return () => {
      mounted = false;
    };
  }, []);

  // Every screen redraws when this object changes, so it may change only with the colours.
  const value = useMemo<PremiumThemeValue>(() => {
    const palette = premiumPalette(resolvePremiumScheme(preference, deviceScheme), getAppBuildVariant());
    return {
      preference,
      palette,
      navigationTheme: navigationThemeFor(palette),
      setPreference(next) {
        setChosen(next);
        keyValueStore.set(PREFERENCE_KEY, next).catch(() => {});
      },
    };
  }, [preference, deviceScheme]);

  return <PremiumThemeContext value={value}>{children}</PremiumThemeContext>;
}

export function usePremiumTheme(): PremiumThemeValue {
  return useContext(PremiumThemeContext) ?? themeOutsideProvider();
}

function isPreference(value: string | null): value is ThemePreference {
  return value === 'light' || value === 'dark' || value === 'system';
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

let fallback: PremiumThemeValue | null = null;

function themeOutsideProvider(): PremiumThemeValue {
  if (!fallback) {
    const palette = premiumPalette('light', getAppBuildVariant());
    fallback = { preference: 'system', palette, navigationTheme: navigationThemeFor(palette), setPreference() {} };
  }
  return fallback;
}
