import { ANY_BORDER, townsPassed, withCountries } from '@/assistant/answers/logistics/places';
import { isCompletedRoute } from '@/assistant/answers/reading/routeFacts';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import type { Trip } from './tripFacts';

/** Whoever is still shown at the border has left it, too, once the day for which that was written down is over. */
export const crossedOn = ({ leftBorder, leavesBorder }: Trip): string =>
  leftBorder || (leavesBorder < businessDay() ? leavesBorder : '');

/** Which day is meant with each of these. */
const DAYS: readonly (readonly [word: string, dayOf: (trip: Trip) => string])[] = [
  ['seen', ({ posted }) => posted],
  ['notPosted', ({ posted }) => posted],
  ['howLong', ({ since }) => since],
  ['standing', ({ since }) => since],
  ['cameToBorder', ({ reachedBorder }) => reachedBorder],
  ['crossed', crossedOn],
  ['atBorder', ({ isOfPast: isPast, since, began }) => (isPast ? began : since || began)],
  // "Za mwezi huu zimeisha ngapi?" below those that began last month
  ['began', ({ began }) => began],
  // "Zilizorudi jana" have come home by then.
  ['returning', (trip) => (!trip.isOfPast ? trip.began : isCompletedRoute(trip) ? trip.ended : '')],
  ['arrived', ({ arrived }) => arrived],
  ['closed', ({ ended }) => ended],
  ['expired', ({ ended }) => ended],
  ['loaded', ({ loaded }) => loaded],
  ['offloaded', ({ offloaded }) => offloaded],
  ['loading', ({ isOfPast: isPast, loaded, began }) => (isPast ? loaded : began)],
  ['offloading', ({ isOfPast: isPast, offloaded, began }) => (isPast ? offloaded : began)],
  ['wentOut', ({ departed, began }) => departed || began],
];

export const dayOfTrip = (trip: Trip, says: AskedRecords['says']): string =>
  says.includes('howLong') && says.includes('underWay')
    ? trip.began
    : (DAYS.find(([word]) => says.includes(word))?.[1](trip) ?? trip.began);

/** What it does on its road, in this order. */
const EVENTS: readonly (readonly [words: readonly string[], told: (trip: Trip) => string])[] = [
  [['loaded', 'loading'], ({ loaded }) => (loaded ? `ilipakia ${loaded}` : 'haijapakia')],
  [['wentOut'], ({ departed, began }) => `iliondoka ${departed || began}`],
  [['crossed'], ({ border, leftBorder }) => (leftBorder ? `ilivuka ${border} ${leftBorder}` : 'haijavuka mpaka')],
  [['arrived'], ({ to, arrived }) => (arrived ? `ilifika ${to} ${arrived}` : `bado haijafika ${to}`)],
  [['offloaded', 'offloading'], ({ offloaded }) => (offloaded ? `ilishusha ${offloaded}` : 'bado haijashusha')],
];

const LEFT: readonly string[] = ['wentOut', 'crossed', 'comingFrom', 'passed'];

/** When it came to the border that is meant, and left it. */
function daysAtBorder({ reachedBorder, leftBorder, leavesBorder }: Trip, hasCome: boolean, hasLeft: boolean): string {
  const came = reachedBorder ? `ilifika ${reachedBorder}` : 'bado haijafika huko';
  if (!hasLeft) return reachedBorder || came;
  const planned = !leftBorder && leavesBorder && `kuondoka ${leavesBorder}`;
  const left = leftBorder ? `iliondoka ${leftBorder}` : reachedBorder && 'bado inaonyeshwa hapo';
  return joinFilled([(hasCome || !reachedBorder) && came, planned, left], ', ');
}

/** The day that is asked for: that of what it did, and of the place where it did so. */
export function whenAsked(trip: Trip, says: AskedRecords['says'], question: AskedRecords): string {
  const isAsked = (...words: readonly string[]) => words.some((word) => question.says.includes(word));
  const events = EVENTS.filter(([words]) => isAsked(...words));
  // "Hiyo taarifa ni ya lini?" asks when it was seen there.
  const { from, to, position, since, border, arrived, posted } = trip;
  if (isAsked('seen') || (isAsked('report') && events.length === 0)) return posted && `${position} ${posted}`;
  const named = question.names.find(({ kind }) => isPlace(kind) && kind !== 'destination')?.name.toLowerCase();
  // "Ile ya Lubumbashi iliondoka lini?", "… imefika border lini?": the town only says which trip is meant.
  const isOnlyOfRoad =
    withCountries([to]).some((own) => own.toLowerCase() === named) && (isAsked('atBorder') || !isAsked('arrived'));
  const place = isOnlyOfRoad ? undefined : named;
  const isAt = (...towns: readonly string[]) => withCountries(towns).some((own) => own.toLowerCase() === place);
  const hasCome = isAsked('arrived') || says.includes('where');
  const hasLeft = isAsked(...LEFT);
  if (border && (place ? isAt(border, ANY_BORDER) : isAsked('atBorder')) && (hasCome || hasLeft))
    return daysAtBorder(trip, hasCome, hasLeft);
  // "Iliondoka lini Dar na imefika?": both ends of its road. "Ilianza kushusha lini?" asks for no other beginning.
  if ((events.length > 1 || isAsked('loading', 'offloading')) && (!place || isAt(from, to)))
    return joinFilled(
      events.map(([, told]) => told(trip)),
      ', ',
    );
  if (isAsked('wentOut') && /^loading/i.test(trip.stage)) return 'bado haijaondoka';
  // "Imefika lini?" of one that is still on its way: when it came to where it is.
  if (!place && isAsked('arrived') && !arrived && since) return `${position} ${since}`;
  if (!place || isAt(from) || !(hasCome || hasLeft)) return dayOfTrip(trip, question.says) || 'bado';
  if (hasCome && isAt(to) && arrived) return arrived;
  if (hasCome && isAt(position) && since) return since;
  return townsPassed(trip).includes(place) ? 'ilishapita, siku haikuandikwa' : 'bado haijafika huko';
}
