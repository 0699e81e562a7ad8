import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { textToSpeech } from '@/platform/textToSpeech';

import { collapseWhitespace, createPhraseRegex } from '../language/phrases';
import { splitForSpeech } from './speechChunks';

const LONGEST_SUMMARY = 700;
const MOST_BULLETS = 4;
const PAUSE_MS = 180;

const NOT_READ = /^(?:open menu|full detail:|accounts on file:|your modules include:|→\s)/i;
const BULLET = /^[-•]\s*/;
const SWAHILI = createPhraseRegex(
  'nitumie, nisaidie, malipo, lipa, ghairi, ndio, benk, akaunti, ripoti, watumiaji, karibu, leo, jina, habari, sawa, ' +
    'asante, nisomee, sauti, salio, wasambazaji, lori, ankara, milioni, jibu, gari, magari, safari, hati, ushauri, mteja, ' +
    'wateja, mizigo, wamechelewa, amechelewa, gharama, mpakani, mpaka, siku, zimebaki, nimekagua, kuna, hakuna, yuko, ' +
    'amefika, amekaa, hii, ni, si, ya, za, wa, na, kwa, kama, piga, dereva, lakini, bado, zote, sasa, mambo, jumla, iko, ' +
    'ziko, liko, tunadaiwa, anatudai, tumetumia, mwezi, huu, safi',
  'gi',
);
const ENGLISH = createPhraseRegex(
  'the, and, is, are, you, your, we, our, to, of, for, with, this, that, have, has, trip, trips, truck, trucks, customer, ' +
    'invoice, invoices, paid, unpaid, balance, today, near, delay, border, expense, expenses, total, owe, owes, available, ' +
    'document, documents, payment, payments',
  'gi',
);

/**
 * Number of the current reading. It changes when a new one starts or the user stops it, which ends the earlier reading.
 */
let reading = 0;

/** Shortens a reply to its beginning and removes lists and hints that nobody would read aloud. */
export function summarizeForSpeech(text: string, max = 480): string {
  const taken: string[] = [];
  let bullets = 0;
  for (const line of text.split('\n').map((each) => each.trim())) {
    if (!line || NOT_READ.test(line)) continue;
    if (BULLET.test(line)) {
      if (bullets === MOST_BULLETS) break;
      bullets += 1;
    }
    taken.push(line.replace(BULLET, ''));
    if (taken.join(' ').length >= max) break;
  }
  const summary = collapseWhitespace(taken.join('. ').replace(/([.:!?])\. /g, '$1 ')) || text.trim().slice(0, max);
  return summary.length > max ? `${summary.slice(0, max - 1).trim()}…` : summary;
}

export function speechVoiceFor(chunk: string): { readonly language: string; readonly rate: number } {
  const count = (words: RegExp) => chunk.match(words)?.length ?? 0;
  return count(SWAHILI) > count(ENGLISH) ? { language: 'sw-TZ', rate: 0.78 } : { language: 'en-GB', rate: 0.9 };
}

/** Reads a reply aloud. Resolves when it's complete or stopped, and also if the device can't continue. */
export async function speakAssistantText(text: string): Promise<void> {
  const chunks = splitForSpeech(summarizeForSpeech(text, LONGEST_SUMMARY));
  const stopped = stopSpeakingAsync();
  const mine = reading;
  await stopped;
  try {
    for (const chunk of chunks) {
      if (reading !== mine) return;
      await waitWithBudget(textToSpeech.speak(chunk, speechVoiceFor(chunk)), 20_000 + 110 * chunk.length);
      await pause(PAUSE_MS);
    }
  } catch {
    // Show no error, because the user can read the reply on the screen.
  }
}

export async function stopSpeakingAsync(): Promise<void> {
  reading += 1;
  await textToSpeech.stop().catch(() => {});
}

function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
