interface Spot {
  readonly latitude: number;
  readonly longitude: number;
}

const PLACES: Readonly<Record<string, Spot>> = {
  'dar es salaam': { latitude: -6.7924, longitude: 39.2083 },
  dar: { latitude: -6.7924, longitude: 39.2083 },
  morogoro: { latitude: -6.8278, longitude: 37.6591 },
  dodoma: { latitude: -6.163, longitude: 35.7516 },
  iringa: { latitude: -7.77, longitude: 35.69 },
  mbeya: { latitude: -8.909, longitude: 33.46 },
  tunduma: { latitude: -9.3, longitude: 32.77 },
  nakonde: { latitude: -9.34, longitude: 32.75 },
  lusaka: { latitude: -15.3875, longitude: 28.3228 },
  ndola: { latitude: -12.9587, longitude: 28.6366 },
  kitwe: { latitude: -12.8024, longitude: 28.2132 },
  chipata: { latitude: -13.6333, longitude: 32.65 },
  kasumbalesa: { latitude: -12.258, longitude: 27.78 },
  lubumbashi: { latitude: -11.6876, longitude: 27.5026 },
  nairobi: { latitude: -1.2921, longitude: 36.8219 },
  mombasa: { latitude: -4.0435, longitude: 39.6682 },
};
const LONGEST_FIRST = Object.keys(PLACES).sort((a, b) => b.length - a.length);

const BORDERS =
  'tunduma nakonde kasumbalesa sakania namanga holili mutukula rusumo kabanga songwe kasumulu mandimba mpaka border';
const ZAMBIA = 'zambia lusaka ndola kitwe chipata livingstone kabwe solwezi';

/**
 * Words of a destination that don't name a town. A truck that is somewhere in Zambia hasn't reached "Lusaka, Zambia"
 * yet.
 */
const NO_TOWN = new Set(
  (
    'zambia tanzania congo kongo malawi kenya uganda rwanda burundi mozambique msumbiji zimbabwe botswana namibia ' +
    'angola africa afrika democratic republic south north east west border mpaka mpakani town city'
  ).split(' '),
);

/** More towns along the company's roads. They have no coordinates here, so we can't measure how close a truck is. */
const TOWNS = new Set(
  (
    'arusha bukoba chalinze isaka kabanga kahama kasumulu kibaha kigali kigoma lilongwe lindi makambako mikumi mlandizi moshi ' +
    'mpanda mtwara musoma mwanza njombe rusumo shinyanga singida songea sumbawanga tabora tanga bujumbura ' +
    'chingola kabwe solwezi livingstone kasama mpika serenje mkushi kolwezi likasi kipushi sakania fungurume blantyre mzuzu karonga ' +
    'harare beira kampala goma bukavu gitega mafinga makuyuni uyole tukuyu kyela nzega manyoni geita ngara babati korogwe segera ' +
    'bagamoyo namanga holili mutukula sirari tarime'
  ).split(' '),
);

export function isTown(word: string): boolean {
  const said = word.trim().toLowerCase();
  return Object.hasOwn(PLACES, said) || TOWNS.has(said);
}

/** Foreign countries that the company's trucks drive to, with their towns. */
const ABROAD: Readonly<Record<string, string>> = {
  Zambia: 'zambia lusaka ndola kitwe chipata livingstone kabwe solwezi chingola kasama mpika serenje mkushi nakonde',
  Congo: 'congo lubumbashi kolwezi likasi kipushi sakania fungurume kasumbalesa goma bukavu',
  Malawi: 'malawi lilongwe blantyre mzuzu karonga',
  Rwanda: 'rwanda kigali',
  Burundi: 'burundi bujumbura gitega',
  Uganda: 'uganda kampala',
  Kenya: 'kenya nairobi mombasa',
};
/** Users ask for it as if it were a place: "magari yaliyo nje ya nchi" (trucks that are abroad). */
const ANYWHERE_ABROAD = 'Nje ya nchi';

/** Place names that users may mention when they ask about trucks. */
export const PLACE_NAMES: readonly string[] = [
  ...Object.keys(PLACES),
  ...TOWNS,
  ...Object.keys(ABROAD),
  ANYWHERE_ABROAD,
].filter((name) => name !== 'dar');

/** Foreign country that a town is in; empty for towns in Tanzania. */
function countryOf(town: string): string {
  const said = town.toLowerCase();
  return Object.keys(ABROAD).find((country) => ABROAD[country]?.split(' ').some((own) => said.includes(own))) ?? '';
}

/**
 * Adds the countries of foreign towns, and "Nje ya nchi" (abroad), so that questions about these also find the towns.
 */
export function withCountries(towns: readonly string[]): readonly string[] {
  const countries = towns.map(countryOf).filter(Boolean);
  return [...towns, ...countries, ...(countries.length > 0 ? [ANYWHERE_ABROAD] : [])];
}

function firstIn(text: string, words: string): string | undefined {
  const said = text.toLowerCase();
  return words.split(' ').find((word) => said.includes(word));
}

/** Returns the border post that a text mentions. */
export function isBorderText(text: string): string | undefined {
  return firstIn(text, BORDERS);
}

export function isZambiaText(text: string): boolean {
  return firstIn(text, ZAMBIA) !== undefined;
}

/** Words that name the destination's town. A truck whose position contains one of them has arrived. */
export function readTownWords(destination: string): readonly string[] {
  const words = destination.toLowerCase().split(/[^\p{L}\p{N}]+/u);
  return words.filter((word) => word.length >= 4 && !NO_TOWN.has(word));
}

const NEAR_KM = 45;
const EARTH_DIAMETER_KM = 12_742;

/** Returns the destination's town if the truck is within `NEAR_KM` of it. */
export function findNearbyDestinationTown(destination: string, latitude?: number, longitude?: number): string | null {
  const said = destination.toLowerCase();
  const town = LONGEST_FIRST.find((name) => said.includes(name));
  const spot = town && PLACES[town];
  if (!spot || latitude === undefined || longitude === undefined) return null;
  return kilometres(spot, { latitude, longitude }) <= NEAR_KM ? town : null;
}

function kilometres(a: Spot, b: Spot): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const halfSine = (from: number, to: number) => Math.sin(radians(to - from) / 2) ** 2;
  const across = Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude));
  const share = halfSine(a.latitude, b.latitude) + across * halfSine(a.longitude, b.longitude);
  return EARTH_DIAMETER_KM * Math.asin(Math.sqrt(share));
}
