import { costKindIn } from '@/records/expenses/costKind';

const LEAST_SOUNDS = 3;

/** People say it in one language, and lists have it in the other. */
const SAME_THING: readonly RegExp[] = [
  /^(?:faini|fines?|penalt(?:y|ies)|amendes?)$/i,
  /^(?:breki|brakes?|freins?)$/i,
  /^(?:vocha|airtime|maongezi)$/i,
  /^(?:injini|engines?|moteurs?)$/i,
  /^(?:pancha|punctures?|crevaisons?)$/i,
  /^(?:\p{L}*idhinish\p{L}*|approved|authori[sz]ed)$/iu,
];

const isSameThing = (word: string) => SAME_THING.some((names) => names.test(word));

/** "Biskut" is "BISKUTI" and "BISCUITS"; of short words, neither "moja" and "maji" nor "cash" and "kuosha" are the same. */
function soundOf(word: string): string {
  const thing = SAME_THING.findIndex((names) => names.test(word));
  if (thing >= 0) return `${thing}`;
  const spelt = word.toLowerCase().replace(/c(?![eih])/g, 'k');
  const sound = spelt.replace(/(?!^)[aeiou]|(.)(?=\1)/g, '').replace(/(?<=.{3})s$/, '');
  if (sound.length < LEAST_SOUNDS) return word.toLowerCase();
  return sound.length === LEAST_SOUNDS ? spelt.slice(0, 2) + sound : sound;
}
const soundsIn = (text: string) =>
  (text.match(/\p{L}{4,}/gu) ?? []).filter((word) => isSameThing(word) || !costKindIn(word)).map(soundOf);

/** Do two texts have a word in common, however it is spelt? Words for kinds of cost don't count. */
export function sharesWord(one: string, other: string): boolean {
  const said = soundsIn(one);
  return soundsIn(other).some((word) => said.includes(word));
}

const SHORTEST_WORD = 4;
const wordsOf = (text: string) => text.toLowerCase().match(/\p{L}+/gu) ?? [];

/** The same, also by the beginning of a word: "boda", of "bodaboda kupeleka docs". */
export const isCalled = (name: string, description: string) =>
  sharesWord(name, description) ||
  wordsOf(name).some(
    (word) =>
      word.length >= SHORTEST_WORD &&
      costKindIn(word) === null &&
      wordsOf(description).some((own) => own.startsWith(word)),
  );
