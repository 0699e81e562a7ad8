import { createContext, type PropsWithChildren, useContext, useMemo } from 'react';

import { useStoredChoice } from '@/core/preferences/useStoredChoice';

import { type DriverLang, driverText, parseDriverLang } from './driverTexts';

export const DRIVER_LANG_STORAGE_KEY = 'harbo.driver.lang';

interface DriverLanguageValue {
  readonly lang: DriverLang;
  setLang(lang: DriverLang): void;
  /** Picks the text for the driver; the Swahili one always comes first. */
  t(sw: string, en: string): string;
}

const ENGLISH: DriverLanguageValue = { lang: 'en', setLang() {}, t: (_sw, en) => en };

const DriverLanguageContext = createContext(ENGLISH);

export function DriverLanguageProvider({ children }: PropsWithChildren) {
  const [lang, setLang] = useStoredChoice(DRIVER_LANG_STORAGE_KEY, parseDriverLang);
  // Every driver screen redraws when this object changes, so it may change only with the language.
  const value = useMemo<DriverLanguageValue>(
    () => ({ lang, setLang, t: (sw, en) => driverText(lang, sw, en) }),
    [lang, setLang],
  );
  return <DriverLanguageContext value={value}>{children}</DriverLanguageContext>;
}

/** The office's pages stay in English on a phone on which a driver has chosen his language. */
export function OfficeLanguage({ children }: PropsWithChildren) {
  return <DriverLanguageContext value={ENGLISH}>{children}</DriverLanguageContext>;
}

export function useDriverLanguage(): DriverLanguageValue {
  return useContext(DriverLanguageContext);
}

/** For a part of an English page: a browser's screen reader speaks it in its own language. */
export function spokenIn(lang: DriverLang): object {
  return { lang };
}
