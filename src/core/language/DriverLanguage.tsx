import { createContext, type PropsWithChildren, useContext, useMemo } from 'react';

import { useStoredChoice } from '@/core/preferences/useStoredChoice';

import { type DriverLang, driverText, parseDriverLang } from './driverTexts';

export const DRIVER_LANG_STORAGE_KEY = 'harbo.driver.lang';

interface DriverLanguageValue {
  readonly lang: DriverLang;
  setLang(lang: DriverLang): void;
  /** Returns the text in the driver's language. The Swahili text always comes first. */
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

/** Keeps the office's pages in English, even on a phone where a driver has chosen Swahili. */
export function OfficeLanguage({ children }: PropsWithChildren) {
  return <DriverLanguageContext value={ENGLISH}>{children}</DriverLanguageContext>;
}

export function useDriverLanguage(): DriverLanguageValue {
  return useContext(DriverLanguageContext);
}

/** Tells a browser's screen reader the language of a part of the page. */
export function languageProps(lang: DriverLang): object {
  return { lang };
}
