import { fieldText } from '@/core/json/jsonRecord';
import { normTruckPlate } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';
import { mentionsFixedCost } from '../reading/fixedCosts';
import { readChosenOptionIndex } from '../reading/readChosenOptionIndex';

/** Matches a plate without its T ("810 DVD") or without its last letters ("T 810 D"). */
const SHORT = /(?<!\b[a-z][\s-]?)\b(?:\d{3}\s?[a-z]{3}|t\s?\d{3}\s?[a-z]{1,2})\b/gi;

const TURNED = /\b([a-z]{3})\s?(\d{3})\b/gi;

/**
 * Matches three digits that mean a truck: "gari 229" (truck 229), "na 810?" (and 810?). Leaves out amounts and other
 * numbers.
 */
const DIGITS =
  /(?<=^|(?:^|[^\p{L}\d])(?:lori|gari|truck|trucks|(?:gari|lori) (?:yake|yangu|ile|letu|yetu)|[ywzl]a|na|and|of|are|is|vs|sorry|oya|hivi|vipi|eti|kati ya)\s+|(?:(?<!\d),|,\s)\s*)(\d{3})\b(?!\s*(?:[.,/%]\d|(?:k|m|(?:elfu|laki|milioni)(?!\s+\d)|lita|litres?|siku|days?|km|tzs|tsh|usd|shilingi|dola|hundred|thousand)\b|[a-z]{3}\d))/giu;

/**
 * In messages about a truck's costs, three digits mean the truck wherever they are: "service contract 810 oktoba
 * 230,000".
 */
const ANYWHERE =
  /(?<![\p{L}\d.,/+:-]|\b(?:elfu|laki|milioni|mia|kiasi|tsh|tzs|sh|usd|dola|invoice|trip|safari|no)\s+|\d\s+)(?:T\s)?(\d{3})\b(?!\s*(?:[.,/%]\d|(?:k|m|(?:elfu|laki|milioni)(?!\s+\d)|lita|siku|days?|km|tzs|tsh|usd|shilingi|dola|thousand)\b))/giu;

/** For example "lipa weighbridge 952" (pay the weighbridge for truck 952). */
const PAYS_COST = /^\W*\p{L}*(?:lip|pay)\p{L}*\s.*\b(?:weighbridge|mizani|parking|maegesho)\b/iu;

const WITH_LETTERS = /^\s?([a-z]{3})\b/i;

/**
 * Completes plates that users shorten: "na 810 DVD?" (and 810 DVD?) becomes "na T 810 DVD?", if the company has this
 * truck.
 */
export async function completeShortPlates(words: string, token: string | null | undefined): Promise<string> {
  const alone = mentionsFixedCost(words) || PAYS_COST.test(words) ? ANYWHERE : DIGITS;
  if (!token || [SHORT, TURNED, alone].every((form) => words.search(form) < 0)) return words;
  const trucks = await loadTruckList(token).catch(() => []);
  const plates = trucks.map(({ registration_number }) => normTruckPlate(registration_number));
  const withTrailers = [
    ...plates,
    ...trucks.map(({ trailer_registration_number }) => normTruckPlate(trailer_registration_number)),
  ];
  // Some users write the letters first: "DQV 816".
  const turned = words.replace(TURNED, (typed, letters: string, digits: string) =>
    plates.includes(normTruckPlate(`T${digits}${letters}`)) ? `${digits} ${letters}` : typed,
  );
  const withLetters = turned.replace(SHORT, (typed) => {
    const begun = `T${normTruckPlate(typed).replace(/^T/, '')}`;
    const [only, another] = new Set(withTrailers.filter((plate) => plate.startsWith(begun)));
    return only ? `T ${only.slice(1, 4)} ${another ? '' : only.slice(4)}`.trim() : typed;
  });
  // "Matairi ya 315" (315 tyres) means the size of the tyres, not a truck.
  if (/\b(?:ma)?tairi|\btyres?\b/i.test(words)) return withLetters;
  return withLetters.replace(alone, (typed, digits: string, at: number) => {
    const [, letters = ''] = WITH_LETTERS.exec(withLetters.slice(at + typed.length)) ?? [];
    if (letters && (letters === letters.toUpperCase() || plates.includes(normTruckPlate(`T${digits}${letters}`)))) {
      return typed;
    }
    const [only, another] = plates.filter((plate) => plate.startsWith(`T${digits}`));
    return another ? `T ${digits}` : only ? `T ${digits} ${only.slice(-3)}` : typed;
  });
}

/**
 * Replaces a driver's name with the plate of the truck, as in "Esther Shirima yupo Tunduma" (is in Tunduma). If two
 * drivers have this name, it stays.
 */
export async function replaceDriverByPlate(words: string, token: string | null | undefined): Promise<string> {
  const [, name = '', rest = ''] = IS_SOMEWHERE.exec(words) ?? [];
  if (!token || !name) return words;
  const trucks = await loadTruckList(token).catch(() => []);
  const [own, another] = trucks.filter(
    ({ driver_name }) => fieldText(driver_name).toLowerCase() === name.toLowerCase(),
  );
  return own && !another ? `${fieldText(own.registration_number)} ${rest}` : words;
}

const IS_SOMEWHERE =
  /^\s*(?:(?:dereva|driver)\s+)?([a-z]+ [a-z]+)\s+((?:(?:ame|ana)[a-z]{3,}\s(?:[^\s?]+\s+){0,5}?)?(?:yu[kp]o|(?:ame|ka)(?:fika|ingia|wasili)|is (?:at|in)|has (?:reached|arrived))\s+.+)$/i;

const LETTERS = /^\W*(?:ni\s+)?([a-z]{3})\W*$/i;

/**
 * Completes the plate "T 876" when the user answers which truck it is: "DGX", or "ya pili" (the second one on the
 * list).
 */
export async function completePlateFromReply(
  words: string,
  begun: string | undefined,
  token: string | null | undefined,
): Promise<string> {
  const letters = LETTERS.exec(words)?.[1]?.toUpperCase();
  const place = readChosenOptionIndex(words);
  if (!token || !begun || !/^t\s?\d{3}$/i.test(begun) || (!letters && place === null)) return words;
  const trucks = await loadTruckList(token).catch(() => []);
  const offered = trucks
    .map(({ registration_number }) => normTruckPlate(registration_number))
    .filter((plate) => plate.startsWith(normTruckPlate(begun)));
  const chosen = place === null ? offered.find((plate) => plate.endsWith(`${letters}`)) : offered[place];
  return chosen ? `${begun} ${chosen.slice(-3)}` : words;
}
