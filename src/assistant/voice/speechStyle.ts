/*
 * Learns how one user speaks and later judges whether a message sounds like that user. A style
 * starts with likely spellings of the name, and each spoken message is then folded into a new copy
 * of it. The number of samples decides what the style is used for: a description needs one, the
 * hint for the server two, and recognition three. Texts are normalised before they are compared,
 * so that stored and new words match.
 */
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createPhraseRegex, createStartPhraseRegex } from '../language/phrases';

/** How a user speaks, learned from earlier spoken messages. */
export interface SpeechStyle {
  /** Spellings of the user's name by speech recognition, oldest first. */
  readonly nameVariants: readonly string[];
  /** Beginnings of the user's requests, newest first. */
  readonly customPhrases: readonly string[];
  /**
   * First words of requests, newest first, limited to those that STARTER knows.
   */
  readonly commandStarters: readonly string[];
  /** Language of the latest message. */
  readonly languageMix: 'sw' | 'en' | 'mixed';
  /**
   * Rounded to a whole number after each message.
   */
  readonly avgWordsPerUtterance: number;
  /**
   * Messages learned so far. It also weighs the old average when a new message arrives.
   */
  readonly sampleCount: number;
  readonly lastSampleAt?: string;
}

/**
 * The part of a voice profile that is needed here. Without a style, learning starts from an empty
 * one.
 */
interface Speaker {
  readonly displayName: string;
  readonly speechStyle?: SpeechStyle;
}

/**
 * The confidence lies between 0 and 1. A reason can be given even if matched is false.
 */
export interface VoiceStyleMatch {
  readonly matched: boolean;
  readonly confidence: number;
  readonly reason?: 'name-style' | 'command-style';
}

/** Other spellings of a name that speech recognition produces. */
const NAME_VARIANTS_BY_WORD: Readonly<Record<string, readonly string[]>> = {
  asha: ['aisha', 'asya'],
  mushi: ['mushy', 'moshi'],
  fatuma: ['fatma', 'fatima'],
  yusufu: ['yusuf', 'yusuph', 'joseph'],
};

/**
 * When a list is full, new name spellings are dropped, whereas new phrases and starters push out
 * the oldest.
 */
const MOST_NAMES = 24;
const MOST_PHRASES = 36;
const MOST_STARTERS = 12;

const SWAHILI = createPhraseRegex(
  'nipe, nitumie, nisaidie, fungua, lipa, hamisha, ripoti, salio, ankara, lori, benk, wasambazaji, ndio, ghairi, leo, ' +
    'milioni, kutoka, kwenda, jibu, sauti, amri, habari, sawa, asante, karibu, angalia, tuma, lipwa, hazijalipwa',
);
const ENGLISH = createPhraseRegex(
  'open, show, send, transfer, invoice, report, balance, supplier, bank, truck, owner, export, help, today, million, from, ' +
    'to, yes, cancel, voice, admin',
);
const STARTER = createStartPhraseRegex(
  'nipe, nitumie, nisaidie, fungua, lipa, hamisha, tuma, angalia, export, show, open, send, help, balance, ripoti, salio, ' +
    'nda, na',
);
const COMMAND = createPhraseRegex('amri');

/** Removes duplicates, ignoring upper and lower case, and keeps the first ones up to the limit. */
export function uniqueLimited(texts: readonly string[], limit: number): readonly string[] {
  const taken = new Map<string, string>();
  for (const text of texts) {
    const key = normalizeAssistantText(text);
    // The first spelling is kept, as in "Neema Joseph" before "neema joseph". Texts that normalise
    // to fewer than two characters are left out.
    if (taken.size < limit && key.length > 1 && !taken.has(key)) taken.set(key, text.trim());
  }
  return [...taken.values()];
}

export function splitNormalizedWords(text: string): readonly string[] {
  // Splitting an empty text gives one empty word, which the filter removes.
  return normalizeAssistantText(text).split(' ').filter(Boolean);
}

/** The words of a name that are long enough to recognise it. */
function nameWords(name: string): readonly string[] {
  return splitNormalizedWords(name).filter((word) => word.length >= 3);
}

export function emptySpeechStyle(displayName: string): SpeechStyle {
  return {
    nameVariants: generateNameVariants(displayName),
    customPhrases: [],
    commandStarters: [],
    languageMix: 'mixed',
    avgWordsPerUtterance: 0,
    sampleCount: 0,
  };
}

/**
 * Stored data can have any shape, so each field is checked by itself and a bad one falls back
 * alone. A record without name variants gets an empty list here, not newly generated ones.
 */
export function readSpeechStyle(stored: unknown, displayName: string): SpeechStyle {
  const empty = emptySpeechStyle(displayName);
  if (!isJsonRecord(stored)) return empty;
  const texts = (list: unknown) => (Array.isArray(list) ? list.map(fieldText).filter(Boolean) : []);
  const { languageMix: mix } = stored;
  return {
    nameVariants: texts(stored.nameVariants),
    customPhrases: texts(stored.customPhrases),
    commandStarters: texts(stored.commandStarters),
    languageMix: mix === 'sw' || mix === 'en' ? mix : 'mixed',
    avgWordsPerUtterance: Number(stored.avgWordsPerUtterance) || 0,
    sampleCount: Number(stored.sampleCount) || 0,
    lastSampleAt: fieldText(stored.lastSampleAt) || undefined,
  };
}

/**
 * "Asha Mushi" gives 14 texts: the name, four single spellings, "asha mushi amri", and four pairs
 * such as "aisha mushy", each with and without "amri". A name of one word gets no pairs. The most
 * likely forms stand first, because the limit cuts off the end.
 */
export function generateNameVariants(displayName: string): readonly string[] {
  const words = splitNormalizedWords(displayName);
  const [first = ''] = words;
  const last = words.at(-1) ?? '';
  // Known spellings replace the word itself, so the normal pair of first and last name has to be
  // added separately below.
  const formsOf = (word: string) => NAME_VARIANTS_BY_WORD[word] ?? [word];
  const called = (name: string) => [name, `${name} amri`];
  const pairs = formsOf(first).flatMap((one) => formsOf(last).flatMap((other) => called(`${one} ${other}`)));
  const forms = [displayName, words.join(' '), ...words.flatMap((word) => NAME_VARIANTS_BY_WORD[word] ?? [])];
  return uniqueLimited(words.length > 1 ? [...forms, ...called(`${first} ${last}`), ...pairs] : forms, MOST_NAMES);
}

function languageOf(utterance: string): SpeechStyle['languageMix'] {
  const [isSwahili, isEnglish] = [SWAHILI.test(utterance), ENGLISH.test(utterance)];
  // Words of both languages, as in "lipa invoice", count as mixed, and so does a message with none
  // of the listed words.
  if (isSwahili === isEnglish) return 'mixed';
  return isSwahili ? 'sw' : 'en';
}

function starterOf(text: string): string | undefined {
  return STARTER.exec(normalizeAssistantText(text))?.[0];
}

/** The first words of a message, and the words up to "amri" (command). */
function openingPhrases(words: readonly string[]): readonly string[] {
  // The last phrase also includes the one word after "amri": "neema joseph amri toa ripoti" gives
  // "neema joseph amri toa". If "amri" ends the message, this phrase is left out. Repetitions
  // among the three are removed by the caller.
  const command = words.indexOf('amri');
  return [
    ...(words.length >= 2 ? [words.slice(0, 4)] : []),
    ...(words.length >= 4 ? [words.slice(0, 6)] : []),
    ...(command >= 0 && command < words.length - 1 ? [words.slice(0, command + 2)] : []),
  ].map((phrase) => phrase.join(' '));
}

/**
 * Equal words, or the same first three letters: "jose" fits "joseph", but "aisha" doesn't fit
 * "asha". Two empty words don't count as equal.
 */
function soundsLike(word: string, other: string): boolean {
  if (word === other) return word !== '';
  return word.length >= 3 && other.length >= 3 && word.slice(0, 3) === other.slice(0, 3);
}

/** Spellings of the user's name in a message: two words in a row that sound like parts of it. */
function namesHeard(words: readonly string[], displayName: string): readonly string[] {
  const names = nameWords(displayName);
  // A pair is needed, because a single word that resembles a name says too little.
  if (names.length < 2) return [];
  // The default covers the last word of a message, which has no next one.
  const isName = (word = '') => names.some((name) => soundsLike(word, name));
  return words.flatMap((word, at) => {
    const next = words[at + 1];
    if (!isName(word) || !isName(next)) return [];
    return words[at + 2] === 'amri' ? [`${word} ${next}`, `${word} ${next} amri`] : `${word} ${next}`;
  });
}

/** Adds what a spoken message shows to the user's speech style. Returns the same object if the message is too short. */
export function learnSpeechStyleFromUtterance<Profile extends Speaker>(
  profile: Profile,
  utterance: string,
  displayName: string,
): Profile {
  if (utterance.trim().length < 3) return profile;
  const style = profile.speechStyle ?? emptySpeechStyle(displayName);
  const words = splitNormalizedWords(utterance);
  const sampleCount = style.sampleCount + 1;
  const starter = starterOf(utterance);
  // The average weighs earlier messages by their number: 6 words over two messages and then 3
  // words give (12 + 3) / 3 = 5. Starters and phrases go to the front, so a repeated one moves up
  // again. Name spellings go to the end, which keeps the generated ones.
  const speechStyle: SpeechStyle = {
    sampleCount,
    avgWordsPerUtterance: Math.round((style.avgWordsPerUtterance * style.sampleCount + words.length) / sampleCount),
    commandStarters: starter
      ? uniqueLimited([starter, ...style.commandStarters], MOST_STARTERS)
      : style.commandStarters,
    customPhrases: uniqueLimited([...openingPhrases(words), ...style.customPhrases], MOST_PHRASES),
    nameVariants: uniqueLimited([...style.nameVariants, ...namesHeard(words, displayName)], MOST_NAMES),
    languageMix: languageOf(utterance),
    lastSampleAt: new Date().toISOString(),
  };
  // A copy, so the profile that was passed in stays as it was and its other fields carry over.
  return { ...profile, speechStyle };
}

/** Whether a message sounds like this user. False until the assistant has heard a few. */
export function inferVoiceStyleMatch(text: string, { displayName, speechStyle }: Speaker): VoiceStyleMatch {
  const said = normalizeAssistantText(text);
  if (!speechStyle || speechStyle.sampleCount < 3 || !said) return { matched: false, confidence: 0 };
  const words = said.split(' ');
  const names = nameWords(displayName);
  const starter = starterOf(said);
  const difference = Math.abs(words.length - speechStyle.avgWordsPerUtterance);
  const hasName = speechStyle.nameVariants
    .map(normalizeAssistantText)
    .some((name) => said.startsWith(name) || said.includes(` ${name} `));
  // Compares the first two words with the first and last name, so "neema joseph" also fits a user
  // with a middle name.
  const beginsLikeName =
    names.length >= 2 && soundsLike(words[0] ?? '', names[0] ?? '') && soundsLike(words[1] ?? '', names.at(-1) ?? '');
  const lengthScore = difference <= 3 ? 15 : difference <= 6 ? 8 : 0;
  // Points for each clue, up to 125, are capped at 100 below. A known name in mid-sentence with
  // "amri" makes 70, just short of 72. With a length within six words of the average it reaches 78
  // and matches.
  const score =
    (hasName ? 45 : 0) +
    (starter && speechStyle.commandStarters.includes(starter) ? 20 : 0) +
    (speechStyle.avgWordsPerUtterance > 0 ? lengthScore : 0) +
    (COMMAND.test(said) ? 25 : 0) +
    (beginsLikeName ? 20 : 0);
  const confidence = Math.min(score, 100) / 100;
  // The name counts as the reason before the starter, and a starter counts here even if this user
  // hasn't used it before.
  const reason = hasName ? 'name-style' : starter ? 'command-style' : undefined;
  return { matched: confidence >= 0.72, confidence, reason };
}

const LANGUAGES = { sw: 'Kiswahili', en: 'English', mixed: 'Kiswahili + English' } as const;

/**
 * Without a profile or samples, the user is asked to speak a few more times.
 */
export function describeSpeechStyle(profile: Speaker | null): string {
  const style = profile?.speechStyle;
  if (!style || style.sampleCount === 0) {
    return 'Bado najifunza jinsi unavyoongea — ongea na mic mara chache zaidi.';
  }
  const starters = style.commandStarters.slice(0, 3).map((starter) => `"${starter}"`);
  // The line about names appears from three spellings on and shows up to four. Otherwise its entry
  // is false and the filter removes it.
  return [
    `Nimejifunza namna yako ya kuongea (${style.sampleCount} sampuli za sauti).`,
    `Lugha: ${LANGUAGES[style.languageMix]} · wastani maneno ${style.avgWordsPerUtterance} kwa sentensi.`,
    starters.length > 0 ? `Unaanza amri kwa ${starters.join(', ')}.` : 'Najifunza namna unavyoanza amri zako.',
    style.nameVariants.length > 2 && `Najua jina lako linaposomwa kama: ${style.nameVariants.slice(0, 4).join(', ')}.`,
  ]
    .filter(Boolean)
    .join('\n');
}

/** Describes for the company's server how the user speaks. Undefined before the second spoken message. */
export function speechStyleHintForBackend(profile: Speaker | null): string | undefined {
  const style = profile?.speechStyle;
  if (!style || style.sampleCount < 2) return undefined;
  // The server gets its own wording for mixed speech, while the other languages share the names
  // shown to the user.
  const language = style.languageMix === 'mixed' ? 'Kiswahili-English mix' : LANGUAGES[style.languageMix];
  const starters = style.commandStarters.slice(0, 4).join(', ');
  // Without starters this stays empty, and the sentence ends after the word count. With "nipe" and
  // six words it reads "~6 words per command, often starts with: nipe."
  const habit = starters && `, often starts with: ${starters}`;
  return `User speaks in ${language}, ~${style.avgWordsPerUtterance} words per command${habit}.`;
}
