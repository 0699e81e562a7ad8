import { isToday } from '../../../answers/reading/days';
import { DOCUMENT_TYPE_WORDS } from '../../../answers/records/papers';
import { TRIP_STAGES } from '../../../answers/records/trips';
import type { AssistantAction } from '../../assistantAction';
import { isPlace } from '../../placeRoles';
import {
  type AnswerFrame,
  brief,
  buildListFrame,
  COMMON_ROW_DETAILS,
  company,
  createAnswerOrFileBuilder,
  createRecordsActionBuilder,
  hasAnyMeaning,
  isDeliveryRequest,
  isWholeListExport,
  type RequestedAnswer,
} from '../answerFrame';

const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom returning customers drivers trips report standing contact call';
const STAGES = [...TRIP_STAGES, 'notOffloaded', 'crossed'].join(', ');

const whereIs = ({ plate = '' }: RequestedAnswer): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });
const aboutTruck = ({ plate }: RequestedAnswer) => company('truck', plate);

/** "Who is with truck 160 in Chalinze?" asks for the driver, wherever the truck is. */
function ofTrips(asked: RequestedAnswer): AssistantAction | null {
  // Trucks without a new position have an answer of their own.
  if (hasAnyMeaning(asked, 'notPosted')) return null;
  // Numbers with letters belong to invoices, not to trips.
  if (/^[a-z]/i.test(asked.number ?? '')) return null;
  const isOfPlace = asked.names.some(({ kind }) => isPlace(kind));
  if (asked.plate && isOfPlace && hasAnyMeaning(asked, 'who'))
    return createRecordsActionBuilder('trips')({ ...asked, says: ['who'], names: [] });
  const isThere = isOfPlace && asked.says.every((said) => ['count', 'who', 'which'].includes(said));
  // "What is going on?" doesn't ask for a list of trips.
  if (!asked.plate && asked.names.length === 0 && asked.says.every((said) => said === 'underWay' || said === 'which'))
    return null;
  const isOfRoad = asked.names.some(({ kind }) => kind === 'origin' || kind === 'destination');
  // The question already names the place, so "where" must be about one of the trucks there.
  const isOfOne = hasAnyMeaning(asked, 'where') && asked.says.every((said) => said === 'where' || said === 'who');
  if (isOfPlace && !isOfRoad && isOfOne) return null;
  return createAnswerOrFileBuilder('trips')(
    isThere && !isOfRoad ? { ...asked, says: [...asked.says, 'trucks'] } : asked,
  );
}

function ofTrucks(asked: RequestedAnswer): AssistantAction | null {
  // Another answer says which trucks are free for loads, and where.
  if (
    (hasAnyMeaning(asked, 'free') && isOfAll(asked) && !isDeliveryRequest(asked)) ||
    isWholeListExport('trucks', asked)
  )
    return null;
  // "How many trucks does the owner of T 103 DQC have?" isn't only about that truck.
  return asked.plate && hasAnyMeaning(asked, 'trucks') && hasAnyMeaning(asked, 'count')
    ? null
    : createAnswerOrFileBuilder('trucks')(asked);
}

/** Trucks and drivers, with their trips and papers. */
export const FLEET_FRAMES: readonly AnswerFrame[] = [
  // A truck and nothing more, such as "T 103 DQC".
  {
    nouns: 'report, drivers where',
    verbs: 'open',
    calledBy: ['plate'],
    heeds: 'trucks underWay arrived',
    asks: [],
    about: 'plate',
    answer: aboutTruck,
  },
  // "Is T 103 DQC still in Kasumulu?" is answered with the truck's position.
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
    answer: (asked) => createRecordsActionBuilder('trips')({ ...asked, says: ['trips', 'where'] }),
  },
  buildListFrame('trips', {
    nouns: 'trips, trucks where',
    verbs: `${STAGES}, underWay, late, standing, returning, trucks wentOut, trucks began, drivers where, howLong, comingFrom, goingTo`,
    calledBy: ['place', 'origin', 'destination', 'plate'],
    heeds: ON_THE_ROAD,
    tells: `wentOut began when call ${COMMON_ROW_DETAILS}`,
    answer: ofTrips,
  }),
  // "Nyota's trucks" are those that carry this customer's loads.
  buildListFrame('trips', {
    nouns: 'trucks',
    heeds: 'where',
    names: ['customer'],
    about: 'name',
    answer: (asked) =>
      createAnswerOrFileBuilder('trips')({
        ...asked,
        says: asked.says.map((said) => (said === 'trucks' ? 'trips' : said)),
      }),
  }),
  buildListFrame('trucks', {
    verbs: 'who, drivers, owners, companies, kinds, trailers, contact, call',
    calledBy: ['plate'],
    heeds: 'contact call when howLong standing noPhone trucks closed',
    about: 'plate',
    answer: ofTrucks,
  }),
  buildListFrame('trucks', {
    nouns: 'where, trucks where, drivers where',
    heeds: 'contact trucks',
    names: ['driver'],
    about: 'name',
    answer: ofTrucks,
  }),
  buildListFrame('trucks', {
    verbs: 'drivers',
    heeds: 'contact trucks',
    names: ['driver', 'owner', 'company'],
    about: 'name',
    answer: ofTrucks,
  }),
  buildListFrame('trucks', {
    nouns: 'trucks, trucks owners where, noDriver, noTrailer, noTrip',
    calledBy: ['make'],
    heeds: 'where contact amount trailers',
    tells: 'trips began open staff details standing',
    answer: ofTrucks,
  }),
  { nouns: 'trucks noTrip, trucks free count', heeds: 'free', answer: () => company('free_trucks') },
  buildListFrame('trucks', { nouns: 'trucks noTrip', heeds: 'where', ofDays: true }),
  buildListFrame('drivers', {
    nouns: 'drivers noTrip, drivers contact, drivers noPhone',
    heeds: 'contact',
    names: [],
    ofDays: true,
    ofTruck: false,
  }),
  buildListFrame('trips', {
    nouns: 'trucks notPosted, drivers notPosted',
    heeds: 'where trucks',
    // Trucks without a position today have an answer of their own.
    answer: (asked) =>
      isOfAll({ ...asked, period: isToday(asked.period) ? undefined : asked.period }) && !isDeliveryRequest(asked)
        ? { kind: 'fleet_ops', operation: 'stale_positions', query: asked.says.join(' ') }
        : createAnswerOrFileBuilder('trips')(asked),
  }),
  buildListFrame('trailers', { nouns: 'trailers', heeds: 'free' }),
  buildListFrame('vehicleValues', {
    nouns: 'trucks amount, trailers amount',
    heeds: 'amount',
    // "How many trucks does Mariam have in total?" doesn't ask for their value.
    answer: (asked) => (hasAnyMeaning(asked, 'count') ? null : createAnswerOrFileBuilder('vehicleValues')(asked)),
  }),
  buildListFrame('breakdowns', {
    nouns: 'broken',
    heeds: 'trucks',
    tells: `began when repair underWay isOpen where trailers contact call ${COMMON_ROW_DETAILS}`,
    // Another answer has the truck's present position.
    answer: (asked) =>
      asked.plate && hasAnyMeaning(asked, 'where') ? null : createAnswerOrFileBuilder('breakdowns')(asked),
  }),
  buildListFrame('papers', {
    nouns: ['papers', ...DOCUMENT_TYPE_WORDS].join(', '),
    heeds: 'papers licences expiring trucks balance owed howLong',
    tells: `broken last when ${COMMON_ROW_DETAILS}`,
    // "QIM's papers" are those of the company's trucks, although a supplier has the same name.
    names: ['company', 'owner', 'driver'],
  }),
  buildListFrame('papers', {
    nouns: ['papers', ...DOCUMENT_TYPE_WORDS].join(', '),
    heeds: 'papers expiring trucks',
    names: ['supplier'],
    about: 'name',
  }),
  { nouns: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { nouns: 'watch', answer: () => brief('trip_watch') },
  { nouns: 'trips noInvoice', answer: () => ({ kind: 'list_routes_without_invoice' }) },
  buildListFrame('unbilled', { nouns: 'trips noInvoice' }),
];

const isOfAll = ({ names, plate, period }: RequestedAnswer) => names.length === 0 && !plate && !period;
