/*
 * Adds a note to an answer of "hakuna" when a plate in the question fits no truck or trailer in
 * the list. Other replies pass through unchanged, and the "hakuna" itself stays above the note.
 * The neighbouring checks share NONE to recognise such an answer.
 */
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { matchTruckByPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

/** "Hakuna", behind what was asked for. */
export const NONE = /^[^\n]*: hakuna\b/;

/** Of a truck that the company doesn't have, "hakuna" is no answer: its plate is misspelt. */
export async function withUnknownTrucks(
  result: AssistantTurnResult,
  { plates }: ReadRequest,
  { options }: Turn,
): Promise<AssistantTurnResult> {
  if (!options.token || plates.length === 0 || !NONE.test(result.message)) return result;
  // A list that can't be read becomes null, so the answer goes out without the note instead of
  // failing.
  const trucks = await readTruckList(options.token).catch(() => null);
  if (!trucks) return result;
  const known = trucks.flatMap((truck) => [truck.registration_number, truck.trailer_registration_number]);
  // The beginning of a plate is enough to count as known, and only the first unknown one is named.
  const unknown = plates.find((plate) => !known.some((each) => normTruckPlate(each).startsWith(normTruckPlate(plate))));
  if (!unknown) return result;
  const near = matchTruckByPlate(trucks, unknown).suggestions.map(({ plate }) => plate);
  const isLike = near.length > 0 ? ` Karibu: ${near.join(', ')}.` : '';
  return { ...result, message: `${result.message}\n\nSikupata lori "${unknown}" kwenye orodha ya magari.${isLike}` };
}
