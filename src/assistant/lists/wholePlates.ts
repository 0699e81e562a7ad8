import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { toldTownIn } from '@/assistant/reading/names/toldTown';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { levenshtein } from '@/records/matching/editDistance';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { isTown } from '../answers/logistics/places';

const SHORT = /(?<!\b[a-z][\s-]?)\b(\d{3})\s?([a-z]{3})\b/gi;

const TURNED = /\b([a-z]{3})\s?(\d{3})\b/gi;

/** "Gari 229", "na 810?": no amount, and no number of something else. */
const DIGITS = new RegExp(
  wrapped`
    (?<=
      ^|
      (?:^|[^\p{L}\d])(?:
        lori|gari|truck|trucks|dereva|driver|(?:gari|lori) (?:yake|yangu|ile|letu|yetu)|[ywzl]a|na|and|of|are|is|vs|
        sorry|samahani|(?:nili|nime|na)maanisha|i meant?|oya|hivi|vipi|eti|kati ya|\p{L}*endesha|drives|driving|owns|wapi|where['’]?s|has|did|does|about
      )\s+|(?:(?<!\d),|,\s)\s*
    )(\d{3})\b(?!
      \s*(?:
        [.,/%]\d|
        (?:k|m|(?:elfu|laki|milioni)(?!\s+\d)|lita|litres?|siku|days?|km|tzs|tsh|usd|shilingi|dola|hundred|thousand)\b|
        [a-z]{3}\d
      )
    )
  `,
  'giu',
);

/** In what is said of a truck's cost, such digits are hers wherever they stand: "service contract 810 oktoba 230,000". */
const ANYWHERE = new RegExp(
  wrapped`
    (?<![\p{L}\d.,/+:-]|\b(?:elfu|laki|milioni|mia|kiasi|tsh|tzs|sh|usd|dola|invoice|trip|safari|no)\s+|\d\s+)
    (?:T\s)?(\d{3})\b(?!
      \s*(?:[.,/%]\d|(?:k|m|(?:elfu|laki|milioni)(?!\s+\d)|lita|siku|days?|km|tzs|tsh|usd|shilingi|dola|thousand)\b)
    )
  `,
  'giu',
);

/** "Lipa weighbridge 952" */
const PAYS_COST = /^\W*\p{L}*(?:lip|pay)\p{L}*\s.*\b(?:weighbridge|mizani|parking|maegesho)\b/iu;

/** "Position: 379 Singida, 619 Tunduma" */
const TELLS_POSITIONS = /^\W*(?:\p{L}+\s+)?positions?\b/iu;

/** "Sasa 726 iko wapi": nothing else with such a number goes anywhere. */
const IS_ON_ROAD =
  /(?<!\d[\s.,])\b\d{3}\s+(?:(?:i|li|yu)[kp]o\s+wapi|(?:i|li|a)me(?:sha)?(?:fika|vuka|ondoka|rudi|pakia|shusha)|(?:i|li|a)na(?:enda|elekea|rudi))(?!\p{L})/iu;

/** "Dereva wa DZB", "gari dzb" */
const LETTERS = /(?<![\p{L}\d&/-]|\d\s)(?:[A-Z]{3}|(?<=(?:gari|lori|truck)\s)[a-z]{3})(?![\p{L}\d&/-]|\s\d)/gu;

/** Trucks of which only the letters are said: the one that has them, or `all` that do. */
function withLettersAlone(words: string, plates: readonly string[], all: boolean): string {
  return words.replace(LETTERS, (typed) => {
    const meant = plates.filter((plate) => plate.endsWith(typed.toUpperCase()));
    const isSure = meant.length > 0 && (all || meant.length === 1) && !isTown(typed);
    return isSure ? meant.map((plate) => `T ${plate.slice(1, 4)} ${plate.slice(4)}`).join(' na ') : typed;
  });
}

/** "DWS inaendeshwa na nani?": what is asked of several trucks with these letters is told of each. */
export async function withAllOfLetters(words: string, token: string | null | undefined): Promise<string> {
  if (!token || words.search(LETTERS) < 0) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const plates = trucks.map(({ registration_number }) => normTruckPlate(registration_number));
  return withLettersAlone(words, plates, true);
}

const WITH_LETTERS = /^\s?([a-z]{3})\b/i;

const IN_ROW = String.raw`(?:[Tt] ?)?\d{3}(?: [A-Z]{3})?(?![\p{L}\d])`;
/** "403, 671 na 742", "403/671/742", "T403 & T671" */
const ROW = new RegExp(
  String.raw`(?<![\p{L}\d]|\d[.,:]|[-+/])${IN_ROW}(?:(?:\s*[,;/&+]\s*|\s+)(?:(?:na|and)\s+)?${IN_ROW})+`,
  'gu',
);
const COUNTS_OTHERS =
  /(?<![\d.,])\d{3,4}\s+$|(?<!\p{L})(?:elfu|laki|milioni|mia|kiasi|tsh|tzs|sh|usd|dola|invoices?|ankara|trip|safari|no|namba|number)[\s.:]*$/iu;
const IS_COUNTED =
  /^\s*(?:[.,/%-]\d|(?:k|m|mil|elfu|laki|milioni|lita|litres?|siku|days?|km|tzs|tsh|usd|shilingi|dola|thousand|hundred)(?!\p{L}))/iu;
/** "403 671" and "403,671" may as well be a sum. */
const MAY_BE_SUM = /\d[ ,]\d/;

/**
 * Trucks in a row, each by its digits. Beside one that the company has, the others are trucks, too: whoever looks for
 * them says which one it hasn't.
 */
function withTrucksInRow(words: string, plates: readonly string[]): string {
  const begunBy = (digits: string) => plates.filter((plate) => plate.startsWith(`T${digits}`));
  return words.replace(ROW, (said, at: number) => {
    const [before, behind] = [words.slice(0, at), words.slice(at + said.length)];
    const row = [...said.matchAll(/(\d{3})(?: ([A-Z]{3}))?/g)];
    const known = row.filter(([, digits = '']) => begunBy(digits).length > 0);
    const isPriced = [before, behind].some((text) => readNamedAmounts(text).some(({ isDoubtful }) => !isDoubtful));
    const isSure =
      known.length === row.length ? isPriced || !MAY_BE_SUM.test(said) : isPriced && !MAY_BE_SUM.test(said);
    if (known.length === 0 || !isSure || COUNTS_OTHERS.test(before) || IS_COUNTED.test(behind)) return said;
    return row
      .map(([, digits = '', letters]) => {
        const [only, another] = begunBy(digits);
        return `T ${digits} ${letters ?? (another ? '' : (only?.slice(-3) ?? ''))}`.trim();
      })
      .join(' na ');
  });
}

const DRIVEN_BY =
  /(?<!\p{L})(?:gari|lori|truck)\s+(?:la|ya|of|anayoendesha|analoendesha|driven by)\s+(?:(?:dereva|driver)\s+)?(\p{L}+)(\s\p{L}+)?/giu;

/** "Bima ya gari la Juma Mwinyi", or only "la Magreth": nobody else called so drives one, or owns one. */
async function withDrivenTruck(words: string, token: string): Promise<string> {
  if (words.search(DRIVEN_BY) < 0) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const people = trucks.flatMap((truck) => [truck.driver_name, readTruckOwnerDisplay(truck)].map(fieldText));
  const plateOf = (name: string) => {
    const isHe = (called: unknown) => `${fieldText(called).toLowerCase()} `.startsWith(`${name.toLowerCase()} `);
    const [truck, another] = trucks.filter(({ driver_name }) => isHe(driver_name));
    const isOwner = trucks.some((each) => isHe(readTruckOwnerDisplay(each)));
    return truck && !another && !isOwner ? fieldText(truck.registration_number) : '';
  };
  // "Magreth na gari …", but no other Magreth.
  const isSurname = (word: string) =>
    /^\s\p{Lu}/u.test(word) || people.some((name) => name.toLowerCase().endsWith(word.toLowerCase()));
  let isEachKnown = true;
  const named = words.replace(DRIVEN_BY, (said, first: string, behind = '') => {
    const plate = plateOf(first + behind);
    const byFirst = plate || (behind && isSurname(behind)) ? '' : plateOf(first);
    isEachKnown &&= Boolean(plate || byFirst);
    return plate || (byFirst && byFirst + behind) || said;
  });
  // Without one of several, what is said of them would be that of the others.
  return isEachKnown ? named : words;
}

/** "HC-0375 ni ya 103 ipi, DNG au DQC?" */
const WHICH_TRUCK =
  /(?<=(?<!\p{L})ni\s+ya\s+)(?:T\s?)?\d{3}\s+(?:ipi|gani)(?!\p{L})(?:[\s,]+[A-Z]{3}(?:\s+(?:au|or)\s+[A-Z]{3})+)?/gu;

type Trucks = Awaited<ReturnType<typeof readTruckList>>;

function withLettered(words: string, trucks: Trucks): string {
  const plates = trucks.map(({ registration_number }) => normTruckPlate(registration_number));
  const withTrailers = [
    ...plates,
    ...trucks.map(({ trailer_registration_number }) => normTruckPlate(trailer_registration_number)),
  ];
  // "DQV 816"
  const turned = words.replace(TURNED, (typed, letters: string, digits: string) =>
    plates.includes(normTruckPlate(`T${digits}${letters}`)) ? `${digits} ${letters}` : typed,
  );
  // "175 DWE" is none of theirs, and so like T 176 DWE that it can only be a plate: whoever looks for it asks which.
  const isPlate = (plate: string) => withTrailers.some((known) => levenshtein(known, plate, 1) <= 1);
  return turned.replace(SHORT, (typed, digits: string, letters: string) =>
    isPlate(normTruckPlate(`T${digits}${letters}`)) ? `T ${digits} ${letters.toUpperCase()}` : typed,
  );
}

/** "748 DUG", and no mere digits: beside a list, these may be amounts and lines. */
export async function withLetteredPlates(words: string, token: string | null | undefined): Promise<string> {
  const isSaid = [SHORT, TURNED].some((form) => words.search(form) >= 0);
  return token && isSaid ? withLettered(words, await readTruckList(token).catch(() => [])) : words;
}

const WIDTH_OF_TYRE = /(?<!\d)(?:[23]\d|4[0-4])5(?!\d)/;

/**
 * People leave out the T, and the letters: "na 810 DVD?" names the truck of that plate, if the company has one. Others
 * say who drives it.
 */
export async function withWholePlates(
  typed: string,
  token: string | null | undefined,
  isOfTrucks = false,
): Promise<string> {
  const words = token ? await withDrivenTruck(typed.replace(WHICH_TRUCK, 'lori gani'), token) : typed;
  const areOfTrucks =
    isOfTrucks || namesStandingCost(words) || [PAYS_COST, TELLS_POSITIONS, IS_ON_ROAD].some((form) => form.test(words));
  const alone = areOfTrucks ? ANYWHERE : DIGITS;
  if (!token || [SHORT, TURNED, ROW, LETTERS, alone].every((form) => words.search(form) < 0)) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const plates = trucks.map(({ registration_number }) => normTruckPlate(registration_number));
  const lettered = withLettersAlone(withLettered(words, trucks), plates, false);
  // "Matairi ya 315" is their size, and "matairi ya 810" a truck.
  if (/\b(?:ma)?tairi|\btyres?\b/i.test(words) && WIDTH_OF_TYRE.test(words)) return lettered;
  const withLetters = withTrucksInRow(lettered, plates);
  return withLetters.replace(alone, (typed, digits: string, at: number) => {
    const [, letters = ''] = WITH_LETTERS.exec(withLetters.slice(at + typed.length)) ?? [];
    if (letters && (letters === letters.toUpperCase() || plates.includes(normTruckPlate(`T${digits}${letters}`)))) {
      return typed;
    }
    const [only, another] = plates.filter((plate) => plate.startsWith(`T${digits}`));
    return another ? `T ${digits}` : only ? `T ${digits} ${only.slice(-3)}` : typed;
  });
}

const LEAST_MONEY = 1000;

/** "Esther Shirima yupo Tunduma" tells where her truck is; of two who are called alike, nobody knows which. */
export async function withTruckOfDriver(
  words: string,
  token: string | null | undefined,
  spokenOf?: string,
): Promise<string> {
  const [, name = '', rest = ''] = IS_SOMEWHERE.exec(words) ?? [];
  const [, whereAll = ''] = ARE_SOMEWHERE.exec(words) ?? [];
  // "Lipa posho 150,000 ya Omary Kessy, yupo Singida" orders money.
  const isOfMoney = readNamedAmounts(words).some(({ value }) => value !== null && value >= LEAST_MONEY);
  // "Omary Kessy amefika Singida na T 125 DEF"
  const isNamed = platesIn(words).length > 0;
  const told = isOfMoney ? null : toldTownIn(words);
  if (!token || isNamed || !(name || whereAll || told)) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const together = whereAll ? trucksOfDrivers(words, trucks) : [];
  if (together.length > 1) return `${together.join(' na ')} ${whereAll}`;
  // "Nimeongea na Omary Kessy, amefika Singida": without a driver, it is the truck that was spoken of.
  const [his = spokenOf, others] = told ? trucksOfDrivers(words.slice(0, told.from), trucks) : [];
  if (told && his && !others) return `${his} ${words.slice(told.from)}`;
  const [own, another] = trucks.filter(
    ({ driver_name }) => fieldText(driver_name).toLowerCase() === name.toLowerCase(),
  );
  return own && !another ? `${fieldText(own.registration_number)} ${rest}` : words;
}

/** Of all drivers whom a text names; none where one of them has several. */
function trucksOfDrivers(words: string, trucks: Trucks): readonly string[] {
  const said = words.toLowerCase();
  const named = trucks.flatMap(({ driver_name, registration_number }) => {
    const driver = fieldText(driver_name).toLowerCase();
    return driver.includes(' ') && said.includes(driver) ? { driver, plate: fieldText(registration_number) } : [];
  });
  const isSure = new Set(named.map(({ driver }) => driver)).size === named.length;
  return isSure
    ? named.toSorted((a, b) => said.indexOf(a.driver) - said.indexOf(b.driver)).map(({ plate }) => plate)
    : [];
}

/** "Charles Tarimo na mwenzake Agnes Ndunguru wameshavuka, sasa wapo Karonga" */
const ARE_SOMEWHERE = /^.*\s(wa[kp]o\s+(?!na\b|wapi\b)\p{L}.*)$/isu;

const IS_SOMEWHERE = new RegExp(
  wrapped`
    ^\s*(?:(?:dereva|driver)\s+)?([a-z]+ [a-z]+)\s+(
      (?:(?:ame|ana)[a-z]{3,}\s(?:[^\s?]+\s+){0,5}?)?
      (?:yu[kp]o|(?:ame|ka)(?:fika|ingia|wasili)|is (?:at|in)|has (?:reached|arrived))\s+.+
    )$
  `,
  'i',
);

const BEGUN = /(?<![\p{L}\d])T\s?(\d{3})(?![\p{L}\d])/giu;

/** "T105 imefika Dodoma": the text for each truck whose plate begins so. */
export async function withBegunPlates(words: string, token: string | null | undefined): Promise<readonly string[]> {
  const begun = [...words.matchAll(BEGUN)];
  if (!token || begun.length === 0) return [words];
  const trucks = await readTruckList(token).catch(() => []);
  const plates = trucks.map(({ registration_number }) => fieldText(registration_number));
  return begun.toReversed().reduce<readonly string[]>(
    (texts, { 0: typed, 1: digits = '', index }) => {
      const to = index + typed.length;
      const [, letters = ''] = WITH_LETTERS.exec(words.slice(to)) ?? [];
      const isWhole = letters !== '' && letters === letters.toUpperCase();
      const meant = plates.filter((plate) => normTruckPlate(plate).startsWith(`T${digits}`));
      const isNamed = meant.some((plate) => normTruckPlate(plate).endsWith(letters.toUpperCase()) && letters !== '');
      if (isWhole || isNamed || meant.length === 0) return texts;
      return texts.flatMap((text) => meant.map((plate) => text.slice(0, index) + plate + text.slice(to)));
    },
    [words],
  );
}
