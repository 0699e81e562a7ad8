import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

const SHORT = /(?<!\b[a-z][\s-]?)\b(\d{3})\s?([a-z]{3})\b/gi;

/** People leave out the T: "na 810 DVD?" names the truck of that plate, if the company has one. */
export async function withWholePlates(words: string, token: string | null | undefined): Promise<string> {
  if (!token || words.search(SHORT) < 0) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const plates = new Set(trucks.map(({ registration_number }) => normTruckPlate(registration_number)));
  return words.replace(SHORT, (typed, digits: string, letters: string) =>
    plates.has(normTruckPlate(`T${digits}${letters}`)) ? `T ${digits} ${letters.toUpperCase()}` : typed,
  );
}
