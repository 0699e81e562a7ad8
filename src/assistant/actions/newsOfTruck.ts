import { withoutGreeting } from '@/assistant/language/beside-requests/greetings';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { fieldText } from '@/core/json/jsonRecord';
import { readPostedPositionFromRoute, readTruckPlateFromRouteRow } from '@/records/gps/truckLocation';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { isTown } from '../answers/logistics/places';
import { readPostedRoutes } from '../answers/reading/companyLists';
import { hasQuestionWord } from '../language/questionTests';
import { readRequest } from '../requests/readRequest';
import { truckSpokenOf } from '../turn/conversationMemory';
import { createTurn, type Turn } from '../turn/turn';
import { worksWhereItStands } from './roadDeeds';

const ON_ITS_WAY = /(?<=\b(?:yu|i|li)[kp]o\s+)(?:njiani|safarini|barabarani)\s+(?=(\p{L}+))/iu;

/** "Yuko njiani Likasi" has got that far; "njiani kwenda Likasi" names no place where it is. */
const atTownOnItsWay = (words: string) => words.replace(ON_ITS_WAY, (said, next: string) => (isTown(next) ? '' : said));

const HAS_PLATE = /(?<!\d)\d{3}\s?[a-z]{3}(?![a-z])/i;

/** "Jackson ameanza kushusha" below his truck: no other driver is meant. */
async function isOfItsDriver(words: string, plate: string, token: string): Promise<boolean> {
  const { left } = readRequest(words);
  if (left.length === 0) return true;
  const trucks = await readTruckList(token).catch(() => []);
  const its = trucks.find(({ registration_number: own }) => normTruckPlate(fieldText(own)) === normTruckPlate(plate));
  const names = fieldText(its?.driver_name).toLowerCase().split(' ');
  return left.every((word) => names.includes(word.toLowerCase()));
}

/** Where staff have last seen it, without what it did there. */
async function townOf(plate: string, token: string): Promise<string> {
  const routes = await readPostedRoutes(token).catch(() => []);
  const route = routes.find((row) => normTruckPlate(readTruckPlateFromRouteRow(row)) === normTruckPlate(plate));
  return route ? readPostedPositionFromRoute(route).replace(/\s*\([^()]*\)\s*$/, '') : '';
}

/** What is told of a truck, as a whole report: without a greeting, and with the truck and the town that go without saying. */
export async function withNewsWhole(turn: Turn): Promise<Turn> {
  const { session, options } = turn;
  const rest = withoutGreeting(turn.words);
  const isQuestion = hasQuestionWord(rest);
  const heard = HAS_PLATE.test(rest) ? rest : turn.words;
  const words = isQuestion ? heard : atTownOnItsWay(heard);
  const told = words === turn.words ? turn : createTurn(words, session, options);
  const { token } = options;
  if (!token || isQuestion || !worksWhereItStands(words)) return told;
  const [named, another] = platesIn(words);
  const plate = named ?? truckSpokenOf(session.conversationMemory);
  if (!plate || another || !(named || (await isOfItsDriver(words, plate, token)))) return told;
  const town = await townOf(plate, token);
  const report = `${named ? '' : `${plate} `}${words.replace(/[\s.!]+$/, '')} ${town}`;
  return town ? createTurn(report, session, options) : told;
}
