/*
 * Maps questions about trucks, drivers and their trips to the list that answers them. Most rows
 * come from eachWay, which takes a subject, the phrases that lead to it and the meanings that may
 * stand beside them, so one call covers several wordings. The subject shifts with the question: a
 * truck without a trip leads to trucks, one that is loading or late leads to trips. Rows with
 * their own answer skip the lists or change the meanings first.
 */
import { TRIP_STAGES } from '../../answers/records/trips';
import { eachWay, type Row, tellOrSend } from '../requestRow';
import { company, ON_THE_ROAD, PARTNERS } from './rowAnswers';

/**
 * Used twice below, once behind the word "trucks" and once alone, so a stage added to TRIP_STAGES
 * gains both wordings at once. The two written here are not taken from that list and have to be
 * kept by hand.
 */
const STAGES = [...TRIP_STAGES, 'notOffloaded', 'crossed'];

/** Trucks and drivers, and where they are. */
export const FLEET_ROWS: readonly Row[] = [
  ...['trucks', 'drivers'].map(
    (whose): Row => ({
      needs: `${whose} notPosted`,
      heeds: 'where trucks',
      // The query is made of the meanings found, not the words typed: `says` of drivers and
      // notPosted becomes "drivers notPosted", which keeps whose positions were asked for.
      answer: ({ says }) => ({ kind: 'fleet_ops', operation: 'stale_positions', query: says.join(' ') }),
    }),
  ),
  ...eachWay('trips', ['howLong'], ON_THE_ROAD, { about: 'name' }),
  ...eachWay('trips', ['standing'], ON_THE_ROAD),
  ...eachWay('trucks', ['trucks free'], 'noTrip', { names: ['company', 'owner'], about: 'name' }),
  ...eachWay('trucks', ['trucks where', 'where'], 'where', { names: ['driver'], about: 'name' }),
  ...eachWay('trucks', ['trucks', 'drivers'], 'contact open', { names: ['owner', 'driver', 'company'], about: 'name' }),
  ...eachWay('owners', ['owners count'], 'trucks', { names: [] }),
  ...eachWay('trucks', ['trucks noDriver', 'trucks noTrailer', 'trucks owners'], 'where'),
  { needs: 'trucks noTrip', heeds: 'free', answer: () => company('free_trucks') },
  ...eachWay('trucks', ['trucks noTrip'], 'where', { ofDays: true }),
  ...eachWay('drivers', ['drivers noTrip'], '', { ofDays: true }),
  ...eachWay('staff', ['drivers count'], '', { names: [] }),
  ...eachWay('drivers', ['drivers'], 'contact', { names: [] }),
  ...eachWay('trucks', ['trucks count'], '', { names: [] }),
  // "Nyati ni ngapi?"
  ...eachWay('trucks', ['', 'trucks', 'count', 'which'], 'isOpen', { names: ['make'], about: 'name' }),
  // "Zipi hazina safari?"
  ...eachWay('trucks', ['noTrip'], 'standing where', { names: [] }),
  ...PARTNERS.flatMap((whose) => eachWay(whose, [`${whose} count`], '', { names: ['place'] })),
  ...eachWay('trips', ['trucks', 'drivers'], `${ON_THE_ROAD} contact call`, { about: 'name' }),
  ...eachWay(
    'trips',
    ['underWay', 'late', ...STAGES, 'where'].map((state) => `trucks ${state}`),
    `${ON_THE_ROAD} standing`,
  ),

  // "Zipi zinapakia?" Whoever asks what goes on wants no list of trips.
  ...eachWay('trips', STAGES, `${ON_THE_ROAD} standing`),
  ...eachWay('trips', ['underWay'], ON_THE_ROAD, { tells: ['count', 'who'] }),
  // "Kigali zipo ngapi?", "nani yupo Rusumo?", "nani anaenda Kigali?"
  ...eachWay('trips', ['count', 'who', 'which'], 'goingTo comingFrom', {
    names: ['place'],
    about: 'name',
    // "Kigali zipo ngapi?" never says what is counted, so trucks is added: count becomes count and
    // trucks. The spread makes a new question and leaves the one passed in as it was.
    answer: (asked) => tellOrSend('trips')({ ...asked, says: [...asked.says, 'trucks'] }),
  }),
  ...eachWay('trips', ['who', 'which', 'where'], 'goingTo comingFrom', {
    names: ['origin', 'destination'],
    about: 'name',
  }),
];
