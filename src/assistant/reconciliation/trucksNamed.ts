/*
 * Writes truck plates in bank narrations the way the system does, and notes the truck on a line
 * that names exactly one of the company's. A plate missing from the truck list stays as typed.
 * That list is read once for all lines, or not at all when no narration could name a truck.
 */
import { formatSystemTruckPlate, normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

import { platesIn } from '../reading/readReplyPlate';
import type { BankReconLine } from './reconciliationTypes';

const SHORT = /(?<!\b[a-z]\s?)\b(\d{3})\s?([a-z]{3})\b/gi;

const mayNameTruck = ({ narration }: BankReconLine) => narration.search(SHORT) >= 0 || platesIn(narration).length > 0;

/** "Parking 879 DTL" and "PARKING T-879-DTL" are costs of T 879 DTL, if the company has that truck. */
export async function withTrucksNamed(
  lines: readonly BankReconLine[],
  token: string,
): Promise<readonly BankReconLine[]> {
  if (!lines.some(mayNameTruck)) return lines;
  // A failed read counts as having no trucks: narrations then stay as they are and no line gets
  // one.
  const trucks = await readTruckList(token).catch(() => []);
  const plates = new Set(trucks.map(({ registration_number }) => normTruckPlate(registration_number)));
  const inFull = (typed: string, digits: string, letters: string) =>
    plates.has(normTruckPlate(`T${digits}${letters}`)) ? `T ${digits} ${letters.toUpperCase()}` : typed;
  const withoutHyphens = (narration: string, plate: string) =>
    plate.includes('-') && plates.has(normTruckPlate(plate))
      ? narration.replace(plate, formatSystemTruckPlate(normTruckPlate(plate)))
      : narration;
  return lines.map((line) => {
    const narration = platesIn(line.narration).reduce(withoutHyphens, line.narration.replace(SHORT, inFull));
    // Read again from the rewritten narration, so that "879 DTL", by now "T 879 DTL", counts too.
    const named = new Set(platesIn(narration).map(normTruckPlate));
    const [truck = '', another] = [...named].filter((plate) => plates.has(plate));
    return { ...line, narration, ...(truck && !another && { truck }) };
  });
}
