import { isToday } from '../../../answers/reading/days';
import { PAPER_TYPES } from '../../../answers/records/papers';
import { TRIP_STAGES } from '../../../answers/records/trips';
import type { AssistantAction } from '../../assistantAction';
import { isPlace } from '../../placeRoles';
import {
  type AnswerFrame,
  type AskedFor,
  brief,
  company,
  isOnlyNamed,
  isSent,
  ofList,
  saysAny,
  tell,
  tellOrSend,
  WHOM,
} from '../answerFrame';

const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom returning customers drivers trips report standing contact call';
const STAGES = [...TRIP_STAGES, 'notOffloaded', 'crossed'].join(', ');

const whereIs = ({ plate = '' }: AskedFor): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });
const aboutTruck = ({ plate }: AskedFor) => company('truck', plate);

/** "Gari ya 160 iko Chalinze na nani?" asks for the driver, wherever it is. */
function ofTrips(asked: AskedFor): AssistantAction | null {
  // What nobody has posted is told of the trucks.
  if (saysAny(asked, 'notPosted')) return null;
  // That of an invoice is no trip's.
  if (/^[a-z]/i.test(asked.number ?? '')) return null;
  const isOfPlace = asked.names.some(({ kind }) => isPlace(kind));
  if (asked.plate && isOfPlace && saysAny(asked, 'who')) return tell('trips')({ ...asked, says: ['who'], names: [] });
  const isThere = isOfPlace && asked.says.every((said) => ['count', 'who', 'which'].includes(said));
  // Whoever asks what goes on wants no list of trips.
  if (!asked.plate && asked.names.length === 0 && asked.says.every((said) => said === 'underWay' || said === 'which'))
    return null;
  const isOfRoad = asked.names.some(({ kind }) => kind === 'origin' || kind === 'destination');
  // Where somebody is who is there goes without saying: it asks about one of them.
  const isOfOne = saysAny(asked, 'where') && asked.says.every((said) => said === 'where' || said === 'who');
  if (isOfPlace && !isOfRoad && isOfOne) return null;
  return tellOrSend('trips')(isThere && !isOfRoad ? { ...asked, says: [...asked.says, 'trucks'] } : asked);
}

function ofTrucks(asked: AskedFor): AssistantAction | null {
  // Which ones can be loaded, and where, is told elsewhere.
  if ((saysAny(asked, 'free') && isOfAll(asked) && !isSent(asked)) || isOnlyNamed('trucks', asked)) return null;
  // "Mmiliki wa T 103 DQC ana magari mangapi?" isn't about that truck alone.
  return asked.plate && saysAny(asked, 'trucks') && saysAny(asked, 'count') ? null : tellOrSend('trucks')(asked);
}

/** Trucks and drivers, their trips and their papers. */
export const FLEET_FRAMES: readonly AnswerFrame[] = [
  // One truck, and nothing else of it.
  {
    nouns: 'report, drivers where',
    verbs: 'open',
    calledBy: ['plate'],
    heeds: 'trucks underWay arrived',
    asks: [],
    about: 'plate',
    answer: aboutTruck,
  },
  // "Bado iko Kasumulu?" is answered with where it is.
  {
    nouns: 'where, trucks where',
    verbs: 'underWay',
    calledBy: ['plate'],
    heeds: 'trucks underWay atBorder arrived',
    asks: ['which', 'who'],
    about: 'plate',
    answer: whereIs,
  },
  {
    calledBy: ['plate', 'place', 'origin', 'destination'],
    heeds: 'trucks underWay atBorder arrived',
    asks: ['which', 'who'],
    names: ['place', 'origin', 'destination'],
    about: 'plate',
    answer: (asked) => (asked.names.length > 0 ? whereIs(asked) : null),
  },
  {
    nouns: 'loading, offloading, loaded, offloaded, atBorder',
    heeds: 'trucks where',
    about: 'plate',
    answer: (asked) => tell('trips')({ ...asked, says: ['trips', 'where'] }),
  },
  ofList('trips', {
    nouns: 'trips, trucks where',
    verbs: `${STAGES}, underWay, late, standing, returning, trucks wentOut, trucks began, drivers where, howLong, comingFrom, goingTo`,
    calledBy: ['place', 'origin', 'destination', 'plate'],
    heeds: ON_THE_ROAD,
    tells: `wentOut began when call ${WHOM}`,
    answer: ofTrips,
  }),
  // "Magari ya Nyota Fertilisers" carry their loads.
  ofList('trips', {
    nouns: 'trucks',
    heeds: 'where',
    names: ['customer'],
    about: 'name',
    answer: (asked) =>
      tellOrSend('trips')({ ...asked, says: asked.says.map((said) => (said === 'trucks' ? 'trips' : said)) }),
  }),
  ofList('trucks', {
    verbs: 'who, drivers, owners, companies, kinds, trailers, contact, call',
    calledBy: ['plate'],
    heeds: 'contact call when howLong standing noPhone trucks closed',
    about: 'plate',
    answer: ofTrucks,
  }),
  ofList('trucks', {
    nouns: 'where, trucks where, drivers where',
    heeds: 'contact trucks',
    names: ['driver'],
    about: 'name',
    answer: ofTrucks,
  }),
  ofList('trucks', {
    verbs: 'drivers',
    heeds: 'contact trucks',
    names: ['driver', 'owner', 'company'],
    about: 'name',
    answer: ofTrucks,
  }),
  ofList('trucks', {
    nouns: 'trucks, trucks owners where, noDriver, noTrailer, noTrip',
    calledBy: ['make'],
    heeds: 'where contact amount trailers',
    tells: 'trips began open staff details standing',
    answer: ofTrucks,
  }),
  { nouns: 'trucks noTrip, trucks free count', heeds: 'free', answer: () => company('free_trucks') },
  ofList('trucks', { nouns: 'trucks noTrip', heeds: 'where', ofDays: true }),
  ofList('drivers', {
    nouns: 'drivers noTrip, drivers contact, drivers noPhone',
    heeds: 'contact',
    names: [],
    ofDays: true,
    ofTruck: false,
  }),
  ofList('trips', {
    nouns: 'trucks notPosted, drivers notPosted',
    heeds: 'where trucks',
    // Those without one of today are told elsewhere.
    answer: (asked) =>
      isOfAll({ ...asked, period: isToday(asked.period) ? undefined : asked.period }) && !isSent(asked)
        ? { kind: 'fleet_ops', operation: 'stale_positions', query: asked.says.join(' ') }
        : tellOrSend('trips')(asked),
  }),
  ofList('trailers', { nouns: 'trailers', heeds: 'free' }),
  ofList('vehicleValues', {
    nouns: 'trucks amount, trailers amount',
    heeds: 'amount',
    // "Gari ya Mariam ni ngapi jumla?"
    answer: (asked) => (saysAny(asked, 'count') ? null : tellOrSend('vehicleValues')(asked)),
  }),
  ofList('breakdowns', {
    nouns: 'broken',
    heeds: 'trucks',
    tells: `began when repair underWay isOpen where trailers contact call ${WHOM}`,
    // Where one truck is now, its position tells.
    answer: (asked) => (asked.plate && saysAny(asked, 'where') ? null : tellOrSend('breakdowns')(asked)),
  }),
  ofList('papers', {
    nouns: ['papers', ...PAPER_TYPES].join(', '),
    heeds: 'papers licences expiring trucks balance owed howLong',
    tells: `broken last when ${WHOM}`,
    // "Hati za QIM" are those of its trucks, whoever else is called so.
    names: ['company', 'owner', 'driver'],
  }),
  ofList('papers', {
    nouns: ['papers', ...PAPER_TYPES].join(', '),
    heeds: 'papers expiring trucks',
    names: ['supplier'],
    about: 'name',
  }),
  { nouns: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { nouns: 'watch', answer: () => brief('trip_watch') },
  { nouns: 'trips noInvoice', answer: () => ({ kind: 'list_routes_without_invoice' }) },
  ofList('unbilled', { nouns: 'trips noInvoice' }),
];

const isOfAll = ({ names, plate, period }: AskedFor) => names.length === 0 && !plate && !period;
