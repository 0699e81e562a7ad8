import type { Page } from 'playwright-core';

/** Replaces the browser's speech recognition and voices in tests. */
interface ScriptedSpeech {
  /** The recogniser that is listening. Null while the microphone is closed. */
  ear: ScriptedRecogniser | null;
  /** The language of each recording so far. */
  readonly languages: string[];
  /** The texts read aloud, such as "sw-KE: Habari." */
  readonly spoken: string[];
  /** If set, the next recording fails with this error. */
  nextError: string;
  /** If true, reading aloud goes on until the app stops it. */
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
  /** Languages that the browser recognises. If empty, it has no speech recognition. */
  readonly hears: readonly string[];
  /** Languages of the voices. If empty, the browser can't read aloud. */
  readonly speaks: readonly string[];
}

/** Reloads the page with these engines instead of the browser's own. */
export async function installScriptedSpeech(
  page: Page,
  engines: Engines = { hears: ['sw-TZ', 'en-GB'], speaks: ['en-GB', 'sw-KE'] },
): Promise<void> {
  // The compiler adds calls of `__name`, but the page doesn't have this function.
  await page.context().addInitScript('globalThis.__name = (named) => named');
  await page.context().addInitScript(playSpeech, engines);
  await page.reload();
}

/** Runs in the page, so that it can't use anything from outside. */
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
  // The browser's own utterances don't accept our scripted voices.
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

/** Waits for the microphone to open, says `words`, and waits until it is closed. */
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

/** Returns what was read aloud since the last call. */
export function takeSpoken(page: Page): Promise<string[]> {
  return page.evaluate(() => window.scriptedSpeech.spoken.splice(0));
}
