/*
 * Answers questions about a single truck, known by its plate, and about the papers of trucks. A
 * plate leads to an overview of the truck, its place, its trip or one of its records, depending on
 * the meanings beside it. Where a place is named too, the plate is kept as the key and the place
 * is set aside. Papers can also be asked for by the name of a company, owner, driver or supplier.
 */
import { PAPER_TYPES } from '../../answers/records/papers';
import type { AssistantAction } from '../assistantAction';
import { type AskedFor, eachWay, type Row, tell } from '../requestRow';
import { brief, company, ON_THE_ROAD } from './rowAnswers';

/**
 * Without a plate, `company` falls back to its empty query.
 */
const aboutTruck = ({ plate }: AskedFor) => company('truck', plate);
const whereIs = ({ plate = '' }: AskedFor): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });

/** One truck. */
export const TRUCK_ROWS: readonly Row[] = [
  { needs: 'open', heeds: 'trucks', about: 'plate', answer: aboutTruck },
  { needs: 'drivers where', heeds: 'trucks underWay arrived', about: 'plate', answer: aboutTruck },
  // "Gari ya 160 iko Chalinze na nani?"
  ...eachWay('trips', ['who'], 'trucks where', {
    names: ['place', 'origin', 'destination'],
    about: 'plate',
    // The place is needed to take this row but is emptied before the trips are asked, so Chalinze
    // in "Gari ya 160 iko Chalinze na nani?" does not narrow the search; the plate stays and who
    // is the only meaning left.
    answer: (asked) => (asked.names.length > 0 ? tell('trips')({ ...asked, says: ['who'], names: [] }) : null),
  }),
  ...eachWay(
    'trucks',
    ['who', 'owners', 'companies', 'kinds', 'drivers', 'contact', 'call', 'trailers', 'noDriver', 'noTrailer'],
    'contact call when howLong standing noPhone',
    { about: 'plate' },
  ),
  ...eachWay('trips', ['trips', 'customers', 'comingFrom', 'goingTo', 'howLong'], ON_THE_ROAD, { about: 'plate' }),
  ...['where', ''].map(
    (needs): Row => ({
      needs,
      heeds: 'trucks underWay atBorder arrived',
      // "Bado iko Kasumulu?" is answered with where it is.
      names: needs ? [] : ['place', 'origin', 'destination'],
      about: needs ? 'plate' : 'name',
      ofTruck: true,
      // The second of these rows is matched by a place's name, so the plate has to be checked
      // here; without one there is no truck to find and the answer is null.
      answer: (asked) => (asked.plate ? whereIs(asked) : null),
    }),
  ),
  ...['loading', 'offloading', 'loaded', 'offloaded', 'atBorder'].map(
    (needs): Row => ({
      needs,
      heeds: 'trucks where',
      about: 'plate',
      // All five states get the same answer: atBorder is replaced by trips and where, so the reply
      // tells where the trip is and does not depend on the state that was guessed.
      answer: (asked) => tell('trips')({ ...asked, says: ['trips', 'where'] }),
    }),
  ),
  { needs: 'report', heeds: 'trucks', about: 'plate', answer: aboutTruck },
  // "726 DLK" and nothing else
  { needs: '', about: 'plate', tells: [], answer: aboutTruck },
  // "T 219 EBL imefungwa kwenye gari gani?"
  ...eachWay('trucks', ['trucks which'], 'closed', { about: 'plate' }),

  { needs: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { needs: 'watch', answer: () => brief('trip_watch') },
  // "Bima ya T 221 DVF imebakiza siku ngapi?"
  ...eachWay('papers', [...PAPER_TYPES], 'papers expiring trucks balance owed howLong', { about: 'plate' }),
  // "Hati za QIM" are those of its trucks, whoever else is called so.
  ...[['company', 'owner', 'driver'] as const, ['supplier'] as const].flatMap((names) =>
    eachWay('papers', [...PAPER_TYPES, 'papers'], 'papers expiring trucks', { names }),
  ),
];
