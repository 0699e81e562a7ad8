import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { businessDay } from '@/core/time/businessTime';
import { isBorderText } from '../../../answers/logistics/places';
import { isToday } from '../../../answers/reading/days';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import {
  type AnswerFrame,
  type AskedFor,
  brief,
  company,
  isOnlyNamed,
  isSent,
  ofList,
  SENT,
  saysAny,
  tell,
  tellOrSend,
  WHOM,
} from '../answerFrame';

const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom returning arrives customers drivers trips report standing contact call';
const STAGES = [...TRIP_STAGES, 'notOffloaded', 'crossed', 'passed'].join(', ');

const whereIs = ({ plate = '' }: AskedFor): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });
const aboutTruck = ({ plate }: AskedFor) => company('truck', plate);

const OF_PLACES: readonly Meaning[] = [
  'trucks',
  'where',
  'drivers',
  'call',
  'contact',
  'each',
  'which',
  'count',
  ...SENT,
];

/** "Gari ya 160 iko Chalinze na nani?" asks for the driver, wherever it is. */
const HOW_LONG: readonly Meaning[] = ['average', 'howLong', 'lasts', 'count', 'which'];

/** They ask for those in a town, and for none on the way there. */
const WHO_IS_THERE: readonly Meaning[] = ['count', 'who', 'which', 'contact', 'call'];

function ofTrips(asked: AskedFor): AssistantAction | null {
  // "Kawaida ni siku ngapi?" says nothing of what: the days of all trips are no answer.
  if (isOfAll(asked) && asked.says.every((said) => HOW_LONG.includes(said))) return null;
  // What nobody has posted is told of the trucks.
  if (saysAny(asked, 'notPosted')) return null;
  // "Mzigo wa Karanga wa Lilongwe utafika lini?": no record tells it, but where it is now.
  if (saysAny(asked, 'arrives') && !saysAny(asked, 'returning', 'notArrived', 'wentOut'))
    return asked.names.length > 0 && asked.names.every(({ kind }) => kind === 'customer' || isPlace(kind))
      ? tell('trips')({ ...asked, says: ['trips', 'where', 'arrives'] })
      : null;
  // "Magari ya Mariam yako wapi?": all of them, also those without a trip.
  const isOfOwner = asked.names.length > 0 && asked.names.every(({ kind }) => kind === 'owner' || kind === 'company');
  const asksWhere = saysAny(asked, 'trucks') && saysAny(asked, 'where', 'each', ...SENT);
  if (isOfOwner && asksWhere && asked.says.every((said) => OF_PLACES.includes(said))) return null;
  // Where trucks without a trailer are, and how far they have come, is asked of their trips; all else of the trucks.
  const isOnRoad = asked.names.some(({ kind }) => isPlace(kind)) || saysAny(asked, ...TRIP_STAGES);
  if (saysAny(asked, 'noTrailer', 'hasTrailer') && !isOnRoad) return null;
  // That of an invoice is no trip's.
  if (/^[a-z0]/i.test(asked.number ?? '')) return null;
  // Which ones will still cross a border, no trip tells.
  if (saysAny(asked, 'notArrived') && asked.names.some(({ name }) => isBorderText(name))) return null;
  // "Gari hukaa Kasumbalesa siku ngapi kwa kawaida?"
  // "Zilizovuka Tunduma wiki hii zilikaa siku ngapi?"
  const haveCrossed = !asked.plate && saysAny(asked, 'crossed') && saysAny(asked, 'howLong');
  if (
    (haveCrossed || saysAny(asked, 'average', 'lasts')) &&
    asked.names.length === 1 &&
    isBorderText(asked.names[0]?.name ?? '')
  )
    return tell('borderStays')({ ...asked, says: ['atBorder', 'average'] });
  // "Nani ana nyingi?" below the trucks with two customers' loads: whose loads they are
  const ranksPeople = saysAny(asked, 'who') && saysAny(asked, 'most', 'least') && !saysAny(asked, ...HAVE_TRUCKS);
  if (ranksPeople && saysAny(asked, 'trucks') && asked.names.length === 0)
    return tell('trips')({ ...asked, says: asked.says.map((said) => (said === 'trucks' ? 'customers' : said)) });
  const isOfPlace = asked.names.some(({ kind }) => isPlace(kind));
  if (asked.plate && isOfPlace && saysAny(asked, 'who')) return tell('trips')({ ...asked, says: ['who'], names: [] });
  const isThere = isOfPlace && asked.says.every((said) => WHO_IS_THERE.includes(said));
  // Whoever asks what goes on wants no list of trips.
  if (!asked.plate && asked.names.length === 0 && asked.says.every((said) => said === 'underWay' || said === 'which'))
    return null;
  const isOfRoad = asked.names.some(({ kind }) => kind === 'origin' || kind === 'destination');
  // Where somebody is who is there goes without saying: it asks about one of them.
  const isOfOne = saysAny(asked, 'where') && asked.says.every((said) => said === 'where' || said === 'who');
  if (isOfPlace && !isOfRoad && isOfOne) return null;
  return tellOrSend('trips')(isThere && !isOfRoad ? { ...asked, says: [...asked.says, 'trucks'] } : asked);
}

const HAVE_TRUCKS: readonly Meaning[] = ['owners', 'companies', 'kinds', 'drivers', 'customers'];

function ofTrucks(asked: AskedFor): AssistantAction | null {
  // Which ones can be loaded, and where, is told elsewhere.
  const isChosen = saysAny(asked, 'hasDriver', 'noDriver', 'hasTrailer', 'noTrailer', 'inUse');
  if (saysAny(asked, 'free') && isOfAll(asked) && !isSent(asked) && !isChosen) return null;
  if (isOnlyNamed('trucks', asked) && !asked.leftOut?.length) return null;
  if (isIdleSince(asked)) return null;
  // "Gari ipi kubwa zaidi?": only whoever has many of them can be ranked.
  if (saysAny(asked, 'most', 'least') && !saysAny(asked, ...HAVE_TRUCKS) && asked.names.length < 2) return null;
  // Which ones are somewhere on a trip, the trips tell.
  if (asked.names.some(({ kind }) => isPlace(kind)) && !saysAny(asked, 'free', 'noTrip')) return null;
  // "Mmiliki wa T 103 DQC ana magari mangapi?" isn't about that truck alone.
  return asked.plate && saysAny(asked, 'trucks') && saysAny(asked, 'count') ? null : tellOrSend('trucks')(asked);
}

/** Without a trip, and for how long */
const IDLE: readonly Meaning[] = ['noTrip', 'free'];
const SINCE: readonly Meaning[] = ['longest', 'howLong', 'when', 'last', 'standing'];
/** "Zaidi ya wiki moja" goes back to the beginning. */
const isAgeOf = ({ period }: AskedFor) => period !== undefined && period.from < '2001';
/** "Without a trip for more than 5 days": since its last one ended, and not only those that never had any. */
const isIdleSince = (asked: AskedFor) => isAgeOf(asked) && saysAny(asked, ...IDLE);

const EXPIRES: readonly Meaning[] = ['papers', 'expiring', 'expired', 'when'];

/** "Bima ya T 810 DVD ya Desemba" asks what it costs in that month, unless it runs out then. */
export const isInsuranceOfMonth = (asked: AskedFor): boolean =>
  saysAny(asked, 'insurance') &&
  !saysAny(asked, ...EXPIRES) &&
  asked.plate !== undefined &&
  asked.period !== undefined &&
  asked.period.from <= businessDay();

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
  // "T 160 DXJ atafika Lusaka lini?": no record tells it, but where it is now.
  ...(['plate', 'number'] as const).map(
    (about): AnswerFrame => ({
      nouns: 'arrives',
      heeds: 'when where trucks trips drivers underWay howLong goingTo',
      names: ['place', 'origin', 'destination'],
      about,
      answer: (asked) =>
        /^[a-z]/i.test(asked.number ?? '')
          ? null
          : tell('trips')({ ...asked, names: [], says: ['trips', 'where', 'arrives'] }),
    }),
  ),
  ofList('trips', {
    nouns: 'trips, trucks where',
    verbs: `${STAGES}, underWay, late, standing, returning, trucks wentOut, trucks began, seen, drivers where, howLong, comingFrom, goingTo`,
    calledBy: ['place', 'origin', 'destination', 'plate', 'number'],
    heeds: ON_THE_ROAD,
    tells: `wentOut began when seen call ${WHOM}`,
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
    verbs: 'who, drivers, owners, companies, kinds, trailers, contact, call, yard',
    calledBy: ['plate'],
    heeds: 'contact call standing noPhone trucks closed',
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
    nouns: 'trucks, free which, trucks owners where, noDriver, noTrailer, hasDriver, hasTrailer, noTrip',
    calledBy: ['make'],
    heeds: 'where contact amount trailers',
    tells: 'trips began open staff details standing',
    answer: ofTrucks,
  }),
  { nouns: 'trucks noTrip, trucks free count', heeds: 'free', answer: () => company('free_trucks') },
  ofList('trucks', {
    nouns: 'trucks noTrip',
    heeds: 'where',
    ofDays: true,
    answer: (asked) => (isIdleSince(asked) ? null : tellOrSend('trucks')(asked)),
  }),
  // "Gari gani zimelala bila kazi zaidi ya wiki?", "T 783 DXA haina safari tangu lini?": since its last trip
  ofList('idleTrucks', {
    nouns: IDLE.flatMap((state) => ['trucks', ...SINCE].map((said) => `${state} ${said}`)).join(', '),
    heeds: 'trucks standing free noTrip',
    answer: (asked) => (saysAny(asked, ...SINCE) || isAgeOf(asked) ? tellOrSend('idleTrucks')(asked) : null),
  }),
  ofList('drivers', {
    nouns: 'drivers noTrip, drivers noTruck, drivers contact, drivers noPhone',
    heeds: 'contact',
    names: ['company'],
    ofDays: true,
    ofTruck: false,
  }),
  ofList('trips', {
    nouns: 'trucks notPosted, drivers notPosted, trips notPosted',
    verbs: 'notPosted',
    // Only those on a trip have a place to post.
    heeds: 'where trucks underWay',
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
    nouns: 'broken, assigned',
    heeds: 'trucks',
    tells: `began when repair underWay isOpen where trailers contact call ${WHOM}`,
    // Where one truck is now, its position tells.
    answer: (asked) => (asked.plate && saysAny(asked, 'where') ? null : tellOrSend('breakdowns')(asked)),
  }),
  ofList('papers', {
    nouns: ['papers', 'licences trucks', ...PAPER_TYPES].join(', '),
    // "Bima za January zitatugharimu ngapi?"
    heeds: 'papers expiring trucks balance owed howLong willCost amount money',
    tells: `broken last when ${WHOM}`,
    // "Hati za QIM" are those of its trucks, whoever else is called so.
    names: ['company', 'owner', 'driver'],
    // A driver's licence is no paper of the truck.
    answer: (asked) =>
      (saysAny(asked, 'licences') && saysAny(asked, 'drivers')) || isInsuranceOfMonth(asked)
        ? null
        : tellOrSend('papers')(asked),
  }),
  ofList('papers', {
    nouns: ['papers', ...PAPER_TYPES].join(', '),
    heeds: 'papers expiring trucks',
    names: ['supplier'],
    about: 'name',
  }),
  { nouns: 'watch', answer: () => brief('trip_watch') },
  { nouns: 'trips noInvoice', answer: () => ({ kind: 'list_routes_without_invoice' }) },
  ofList('unbilled', {
    nouns: 'trips noInvoice, trucks noInvoice',
    tells: 'trips',
    // "Magari yasiyo na invoice mwezi huu" are trucks, and no trips.
    answer: (asked) =>
      asked.period && !asked.plate && !saysAny(asked, 'trips')
        ? tellOrSend('invoices')({ ...asked, says: ['trucks', 'nothing'] })
        : tellOrSend('unbilled')(asked),
  }),
];

const isOfAll = ({ names, plate, period }: AskedFor) => names.length === 0 && !plate && !period;
