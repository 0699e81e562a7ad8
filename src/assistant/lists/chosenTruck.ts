import { chosenPlace } from '@/assistant/reading/yes-no/chosenPlace';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { loadOpenRoutes } from '../answers/reading/companyLists';

const BEGUN = /^t\s?\d{3}$/i;
const BOTH = /^\W*(?:zote|yote|both|all)(?:\s+(?:mbili|tatu|mawili|matatu|of them))?\W*$/i;
/** They only point at one of those that were offered: "ni ile inayoenda Ndola", "the one for Karanga". */
const POINTS = new RegExp(
  wrapped`
    ^(?:
      ni|ile|lile|hiyo|hilo|the|one|that|it|is|[ywl]a|kwa|of|for|to|with|going|carrying|
      (?:ina|lina|ili|lili)(?:yo|lo)?\p{L}*|kwenda|yenye|lenye|mzigo|mteja|customer|dereva|driver|nayo\p{L}*|tu
    )$
  `,
  'iu',
);

/** "T 103" as all the plates that begin so; any other plate as it stands. */
export async function platesMeant(typed: string, token: string): Promise<readonly string[]> {
  if (!BEGUN.test(typed)) return [typed];
  const plates = (await readTruckList(token)).map(({ registration_number }) => fieldText(registration_number));
  const begun = plates.filter((plate) => normTruckPlate(plate).startsWith(normTruckPlate(typed)));
  return begun.length > 0 ? begun : [typed];
}

const MOST_SAID = 3;
const SHORTEST = 3;

/** By what people know each truck: the end of its plate, who drives it, and for whom and between which towns it is under way. */
async function trucksOffered(begun: string, token: string) {
  const trucks = await readTruckList(token).catch(() => []);
  const routes = await loadOpenRoutes(token).catch(() => []);
  return trucks.flatMap(({ registration_number, driver_name }) => {
    const plate = normTruckPlate(registration_number);
    if (!plate.startsWith(normTruckPlate(begun))) return [];
    const trips = routes.filter((route) => normTruckPlate(route.plate) === plate);
    const known = [
      plate.slice(-3),
      fieldText(driver_name),
      ...trips.flatMap(({ customer, from, to }) => [customer, from, to]),
    ];
    return { letters: plate.slice(-3), known: textWords(known.join(' ')).map(({ word }) => word) };
  });
}

/** "Hapana, nilimaanisha DNG", below T 103 DQC */
const OTHER_LETTERS = /^(\W*(?:(?:hapana|no|samahani|sorry)\W+)*(?:(?:nili|na)maanisha|i meant?)\s+)([a-z]{3})\W*$/i;

async function withOtherLetters(words: string, plate: string, token: string): Promise<string> {
  const [, meant = '', letters = ''] = OTHER_LETTERS.exec(words) ?? [];
  const digits = plate.replace(/\D/g, '');
  if (!letters || !digits) return words;
  const offered = await trucksOffered(`T ${digits}`, token);
  const isTruck = offered.some((truck) => truck.letters === letters.toUpperCase());
  return isTruck ? `${meant}T ${digits} ${letters.toUpperCase()}` : words;
}

/**
 * "DGX", "ya pili", "ya Rashid", "ile ya Karanga" and "inayoenda Ndola" answer which truck "T 876" is: those that begin
 * so were offered in the order of the list.
 */
export async function withChosenPlate(
  words: string,
  begun: string | undefined,
  token: string | null | undefined,
): Promise<string> {
  if (!token || !begun) return words;
  if (!BEGUN.test(begun)) return withOtherLetters(words, begun, token);
  const place = chosenPlace(words);
  const said = textWords(words).flatMap(({ word }) => (POINTS.test(word) ? [] : word));
  const isName = said.length > 0 && said.length <= MOST_SAID && said.every((word) => word.length >= SHORTEST);
  const areAll = BOTH.test(words);
  if (place === null && !isName && !areAll) return words;
  const offered = await trucksOffered(begun, token);
  if (areAll) return offered.map(({ letters }) => `${begun} ${letters}`).join(' na ');
  const [chosen, another] =
    place === null ? offered.filter(({ known }) => said.every((word) => known.includes(word))) : [offered[place]];
  return chosen && !another ? `${begun} ${chosen.letters}` : words;
}
