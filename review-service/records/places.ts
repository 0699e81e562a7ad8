/** Latitude and longitude of places along the roads. */
export const PLACES: Readonly<Record<string, readonly [number, number]>> = {
  'Dar es Salaam': [-6.816, 39.28],
  Chalinze: [-6.638, 38.354],
  Morogoro: [-6.822, 37.661],
  Dodoma: [-6.173, 35.742],
  Iringa: [-7.77, 35.691],
  Makambako: [-8.85, 34.832],
  Mbeya: [-8.909, 33.461],
  Tunduma: [-9.3, 32.767],
  Nakonde: [-9.34, 32.75],
  Kasumbalesa: [-12.261, 27.797],
  Kasumulu: [-9.583, 33.833],
  Rusumo: [-2.379, 30.784],
  Kabanga: [-2.639, 30.456],
  Lubumbashi: [-11.66, 27.479],
  Ndola: [-12.969, 28.637],
  Lusaka: [-15.387, 28.323],
  Lilongwe: [-13.963, 33.774],
  Kigali: [-1.944, 30.062],
  Bujumbura: [-3.383, 29.362],
  Mwanza: [-2.517, 32.9],
  Arusha: [-3.387, 36.683],
};

/** The place at the start of a text. Staff write positions such as "TUNDUMA(moving)". */
export function placeIn(text: string | null): string | undefined {
  const said = text?.toLowerCase() ?? '';
  return Object.keys(PLACES).find((name) => said.startsWith(name.toLowerCase()));
}
