import { createContext, type PropsWithChildren, useContext, useEffect, useMemo, useState } from 'react';

import { keyValueStore } from '@/platform/keyValueStore';

import { type DriverLang, driverText, parseDriverLang } from './driverTexts';

/** One choice for each device, whoever signs in. */
export const DRIVER_LANG_STORAGE_KEY = 'harbo.driver.lang';

interface DriverLanguageValue {
  readonly lang: DriverLang;
  setLang(lang: DriverLang): void;
  /** Picks the text for the driver; the Swahili one always comes first. */
  t(sw: string, en: string): string;
}

const DriverLanguageContext = createContext<DriverLanguageValue>({
  lang: 'en',
  setLang() {},
  t: (_sw, en) => en,
});

export function DriverLanguageProvider({ children }: PropsWithChildren) {
  const [stored, setStored] = useState<DriverLang>('en');
  const [chosen, setChosen] = useState<DriverLang | null>(null);
  const lang = chosen ?? stored;

  useEffect(() => {
    keyValueStore.get(DRIVER_LANG_STORAGE_KEY).then(
      (value) => setStored(parseDriverLang(value)),
      () => {},
    );
  }, []);

  // Every driver screen redraws when this object changes, so it may change only with the language.
  const value = useMemo<DriverLanguageValue>(
    () => ({
      lang,
      setLang(next) {
        setChosen(next);
        keyValueStore.set(DRIVER_LANG_STORAGE_KEY, next).catch(() => {});
      },
      t: (sw, en) => driverText(lang, sw, en),
    }),
    [lang],
  );
  return <DriverLanguageContext value={value}>{children}</DriverLanguageContext>;
}

export function useDriverLanguage(): DriverLanguageValue {
  return useContext(DriverLanguageContext);
}
