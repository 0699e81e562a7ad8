import type { Page } from 'playwright-core';

/** What a browser with a microphone and a voice has, played by the test. */
interface ScriptedSpeech {
  /** The recogniser that listens; null while the microphone is closed. */
  ear: ScriptedRecogniser | null;
  /** In which the microphone was opened. */
  readonly languages: string[];
  /** "sw-KE: Habari." */
  readonly spoken: string[];
  /** The next time the microphone is opened, this error comes. */
  nextError: string;
  /** Texts are read until they are stopped. */
  readsOn: boolean;
}

interface ScriptedRecogniser {
  onresult: ((event: object) => void) | null;
  onerror: ((event: object) => void) | null;
  onend: (() => void) | null;
}

declare global {
  interface Window {
    scriptedSpeech: ScriptedSpeech;
  }
}

interface Engines {
  /** Languages that the recogniser knows; without any there is none. */
  readonly hears: readonly string[];
  /** Languages of the voices. */
  readonly speaks: readonly string[];
}

/** Opens the page again with these engines in place of the browser's own. */
export async function giveSpeech(
  page: Page,
  engines: Engines = { hears: ['sw-TZ', 'en-GB'], speaks: ['en-GB', 'sw-KE'] },
): Promise<void> {
  // The program that runs the tests writes it into every class.
  await page.context().addInitScript('globalThis.__name = (named) => named');
  await page.context().addInitScript(playSpeech, engines);
  await page.reload();
}

/** Runs in the page. */
function playSpeech({ hears, speaks }: Engines): void {
  const speech: ScriptedSpeech = { ear: null, languages: [], spoken: [], nextError: '', readsOn: false };
  class Recogniser implements ScriptedRecogniser {
    lang = '';
    onresult: ScriptedRecogniser['onresult'] = null;
    onerror: ScriptedRecogniser['onerror'] = null;
    onend: ScriptedRecogniser['onend'] = null;
    start() {
      speech.languages.push(this.lang);
      speech.ear = this;
      const error = speech.nextError || (hears.includes(this.lang) ? '' : 'language-not-supported');
      speech.nextError = '';
      if (error) {
        setTimeout(() => {
          this.onerror?.({ error, message: '' });
          this.end();
        });
      }
    }
    stop() {
      setTimeout(() => this.end());
    }
    abort() {
      this.onerror?.({ error: 'aborted', message: '' });
      this.stop();
    }
    end() {
      if (speech.ear === this) speech.ear = null;
      this.onend?.();
    }
  }

  let ends: (() => void) | undefined;
  const synthesis = {
    speaking: false,
    getVoices: () => speaks.map((lang) => ({ lang, default: false, name: lang })),
    addEventListener: () => {},
    removeEventListener: () => {},
    speak(text: SpeechSynthesisUtterance) {
      if (!text.text) return;
      speech.spoken.push(`${text.lang}: ${text.text}`);
      text.onstart?.(new Event('start') as SpeechSynthesisEvent);
      ends = () => text.onend?.(new Event('end') as SpeechSynthesisEvent);
      if (!speech.readsOn) setTimeout(ends, 50);
    },
    cancel: () => ends?.(),
  };
  // A real utterance takes only real voices.
  class Utterance {
    constructor(readonly text: string) {}
  }
  const replace = (name: string, value: unknown) => Object.defineProperty(window, name, { value, configurable: true });
  replace('SpeechRecognition', undefined);
  replace('webkitSpeechRecognition', hears.length > 0 ? Recogniser : undefined);
  replace('speechSynthesis', speaks.length > 0 ? synthesis : undefined);
  replace('SpeechSynthesisUtterance', Utterance);
  window.scriptedSpeech = speech;
}

/** Waits until the microphone is open, says this, and is silent until it is closed. */
export async function speak(page: Page, words: string): Promise<void> {
  await beginToSpeak(page, words);
  await microphoneCloses(page);
}

export async function beginToSpeak(page: Page, words: string): Promise<void> {
  await microphoneOpens(page);
  await page.evaluate((heard) => {
    const { ear } = window.scriptedSpeech;
    const tell = (transcript: string) =>
      ear?.onresult?.({ results: [Object.assign([{ transcript }], { isFinal: false })] });
    tell(heard.split(' ').slice(0, 2).join(' '));
    tell(heard);
  }, words);
}

export async function microphoneOpens(page: Page): Promise<void> {
  await page.waitForFunction(() => window.scriptedSpeech.ear !== null);
}

export async function microphoneCloses(page: Page): Promise<void> {
  await page.waitForFunction(() => window.scriptedSpeech.ear === null);
}

/** What was read aloud since the last call. */
export function takeSpoken(page: Page): Promise<string[]> {
  return page.evaluate(() => window.scriptedSpeech.spoken.splice(0));
}
