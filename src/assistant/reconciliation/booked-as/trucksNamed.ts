import { isTown } from '@/assistant/answers/logistics/places';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { BankReconLine, BankReconLineFix } from '@/assistant/reconciliation/reconciliationTypes';
import { fieldText } from '@/core/json/jsonRecord';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

const SHORT = /(?<!\b[a-z]\s?)\b(\d{3})\s?([a-z]{3})\b/gi;

/** "Mzani gari 742", "FUEL T742": as notes name a truck. */
const BY_NUMBER =
  /(?<![\p{L}\d])(?:(?:gari|lori|truck|lorry)\s+(?:(?:no|namba)\.?\s*)?|T[ -]?)(\d{3})(?![\p{L}\d]|[.,/-]\d)/giu;
/** "Parking 619": behind what trucks cost, the last number is a truck's. */
const LAST_NUMBER = /(\p{L}+)\s+(\d{3})(?=\W*$)/u;
/** A plate without its letters, where a bank has cut them off, or several trucks have that number */
export const BEGUN_PLATE =
  /(?<![\p{L}\d])(?:(?:gari|lori|truck|lorry)\s+|T[ -]?)(\d{3})(?![ -]?[a-z]{3}(?!\p{L})|\d)/iu;
const LETTERS = /^[ -]?([a-z]{3})(?![\p{L}\d])/iu;

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}+/gu) ?? [];

/** "Send money to OMARY KESSY - parking": the truck of the only driver of whom a text has the whole name. */
function truckOfDriver(narration: string, trucks: Awaited<ReturnType<typeof readTruckList>>): string {
  // A wallet's state may stand within a name that goes on in the next row.
  const said = ` ${wordsOf(narration.replace(/\bcompleted\b/gi, ' ')).join(' ')} `;
  const driven = trucks.filter(({ driver_name }) => {
    const name = wordsOf(fieldText(driver_name));
    return name.length > 1 && said.includes(` ${name.join(' ')} `);
  });
  const [truck, another] = new Set(driven.map(({ registration_number }) => normTruckPlate(registration_number)));
  return truck && !another ? truck : '';
}

/** "Sent to IBRAHIM URIO T 105 DYL", "I URIO 105DYL": whoever drives the truck that a text names. */
function namesDriver(narration: string, driver: string): boolean {
  const said = wordsOf(narration);
  const name = wordsOf(driver);
  const [whole, short] = [name.filter((word) => said.includes(word)), name.filter((word) => !said.includes(word))];
  return name.length > 1 && whole.length > 0 && short.every(([initial = '']) => said.includes(initial));
}

/** Not "103 DAB", "HL/DNG": part of a plate or a name. */
const LETTERS_ALONE = /(?<![\p{L}\d&/-]|\d{3}\s)[a-z]{3}(?![\p{L}\d&/-]|\s\d{3})/giu;

/**
 * "Parking siku 2 DNG", "kuchomelea bampa DNG": trucks of which a till's book has only the letters. A bank writes all in
 * capitals, so that there only what trucks cost tells them from a code.
 */
function trucksOfLetters(narration: string, plates: ReadonlySet<string>): readonly string[] {
  const isOfCost = costKindIn(narration) !== null;
  if (!isOfCost && narration === narration.toUpperCase()) return [];
  const said = narration.match(LETTERS_ALONE) ?? [];
  return said
    .filter((letters) => (isOfCost || letters === letters.toUpperCase()) && !isTown(letters))
    .flatMap((letters) => [...plates].filter((plate) => plate.endsWith(letters.toUpperCase())));
}

/** With the whole plate, where the company has a single truck with a number. */
function withNumbersWhole(narration: string, plates: ReadonlySet<string>): string {
  const wholeOf = (digits: string) => {
    const [only, another] = [...plates].filter((plate) => plate.startsWith(`T${digits}`));
    return only && !another ? formatSystemTruckPlate(only) : '';
  };
  const named = narration.replace(BY_NUMBER, (typed: string, digits: string, at: number) => {
    const [, letters = ''] = LETTERS.exec(narration.slice(at + typed.length)) ?? [];
    // "GARI 742 DAR" was in Dar; no plate has an I or an O.
    const isOther = letters !== '' && letters === letters.toUpperCase() && !isTown(letters) && !/[IO]/.test(letters);
    return isOther || plates.has(normTruckPlate(`T${digits}${letters}`)) ? typed : wholeOf(digits) || typed;
  });
  if (platesIn(named).length > 0) return named;
  return named.replace(LAST_NUMBER, (typed: string, before: string, digits: string) =>
    costKindIn(before) === null ? typed : `${before} ${wholeOf(digits) || digits}`,
  );
}

/** "Parking 879 DTL" and "PARKING T-879-DTL" are costs of T 879 DTL, if the company has that truck. */
export async function withTrucksNamed(
  lines: readonly BankReconLine[],
  token: string,
): Promise<readonly BankReconLine[]> {
  const trucks = await readTruckList(token).catch(() => []);
  const plates = new Set(trucks.map(({ registration_number }) => normTruckPlate(registration_number)));
  const inFull = (typed: string, digits: string, letters: string) =>
    plates.has(normTruckPlate(`T${digits}${letters}`)) ? `T ${digits} ${letters.toUpperCase()}` : typed;
  const withoutHyphens = (narration: string, plate: string) =>
    plate.includes('-') && plates.has(normTruckPlate(plate))
      ? narration.replace(plate, formatSystemTruckPlate(normTruckPlate(plate)))
      : narration;
  return lines.map((line) => {
    const lettered = platesIn(line.narration).reduce(withoutHyphens, line.narration.replace(SHORT, inFull));
    const numbered = withNumbersWhole(lettered, plates);
    const ofLetters = line.debit > 0 && platesIn(numbered).length === 0 ? trucksOfLetters(numbered, plates) : [];
    const [lettersOf, other] = ofLetters;
    const narration =
      lettersOf && !other
        ? numbered.replace(LETTERS_ALONE, (typed) =>
            lettersOf.endsWith(typed.toUpperCase()) ? formatSystemTruckPlate(lettersOf) : typed,
          )
        : numbered;
    const named = new Set(platesIn(narration).map(normTruckPlate));
    const [truck = '', another] = [...named].filter((plate) => plates.has(plate));
    const driven = named.size === 0 ? truckOfDriver(narration, trucks) : '';
    const isToDriver = trucks.some(
      ({ registration_number, driver_name }) =>
        truck !== '' &&
        !another &&
        normTruckPlate(registration_number) === truck &&
        namesDriver(withoutPlate(narration), fieldText(driver_name)),
    );
    return {
      ...{ ...line, narration },
      ...(line.words && { words: line.words.replace(SHORT, inFull) }),
      ...(truck && !another && { truck }),
      ...(driven && { driven }),
      ...(other && !driven && { isOfSomeTruck: true as const }),
      ...(isToDriver && { isToDriver }),
    };
  });
}

/** "Ya gari 810", "posho ya Frank Makame": the truck of which something is said, with its whole plate. */
export async function withTruckSaid(
  fix: BankReconLineFix,
  { narration, debit }: BankReconLine,
  token: string,
): Promise<BankReconLineFix> {
  const { kind, ref = '' } = fix;
  if (kind !== 'about' || !ref || debit === 0) return fix;
  const whole = await withWholePlates(ref, token);
  const isCost = costKindIn(ref) !== null || costKindIn(narration) !== null;
  const driven =
    isCost && platesIn(whole).length === 0 ? truckOfDriver(ref, await readTruckList(token).catch(() => [])) : '';
  return { ...fix, ref: driven ? `${whole} ya ${formatSystemTruckPlate(driven)}` : whole };
}
