import { ORDERED_BY } from '../language/commandWords';
import { companyNames, placeNames } from '../lists/companyNames';
import { withWholePlates } from '../lists/wholePlates';
import { oncePerMessage } from '../turn/oncePerMessage';
import type { Turn } from '../turn/turn';
import type { Meaning } from './askedWords';
import { type ReadRequest, readRequest } from './readRequest';

const ON_THE_ROAD: readonly Meaning[] = ['trips', 'trucks', 'where', 'underWay'];

/** The message, read with the names of the company's own records. */
const readOnce = oncePerMessage(async (turn, asked): Promise<ReadRequest> => {
  // "Asha amri — toa …" only says who orders it.
  const words = await withWholePlates(asked.replace(ORDERED_BY, ''), turn.options.token);
  const alone = readRequest(words);
  const names = await companyNames(turn);
  const isOnTheRoad = alone.plates.length > 0 || ON_THE_ROAD.some((meaning) => alone.says.has(meaning));
  return readRequest(words, isOnTheRoad ? [...names, ...(await placeNames(turn))] : names);
});

export const readMessage = (turn: Turn): Promise<ReadRequest> => readOnce(turn, turn.words);

/** The one customer of whom a message speaks. */
export function customerIn({ names }: ReadRequest): string | undefined {
  const customers = names.flatMap(({ meant }) => (meant.every(({ kind }) => kind === 'customer') ? meant : []));
  return customers.length === 1 ? customers[0]?.name : undefined;
}
