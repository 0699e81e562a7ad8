import { ANY_BORDER, isBorderText } from '@/assistant/answers/logistics/places';
import { isToday } from '@/assistant/answers/reading/days';
import { isAge } from '@/assistant/language/periods/calendarPeriods';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { businessDay } from '@/core/time/businessTime';

/** How far a trip that is open has come. */
export const TRIP_STAGES = [
  'loading',
  'offloading',
  'loaded',
  'offloaded',
  'atBorder',
  'arrived',
  'notArrived',
] as const;

/** They are asked of trips that are open. */
export const OPEN_TRIP_WORDS: readonly string[] = [
  ...['isOpen', 'underWay', 'where', 'late', 'howLong', 'standing', 'notPosted', 'passed'],
  ...TRIP_STAGES,
];

/** "Zilizofika Chalinze": where a town is named, whoever has come so far has arrived there, too. */
export const ON_ITS_ROAD = 'onItsRoad';

const AT_PLACE = ['loading', 'offloading', 'atBorder', 'arrived'];
export const TRIP_WORDS = [
  ...OPEN_TRIP_WORDS,
  'tripBefore',
  'cargo',
  'crossed',
  'cameToBorder',
  'customers',
  'who',
  'took',
];

/** No open trip tells of these. */
export const isOfPast = ({ says, period, number, plate }: AskedRecords) =>
  // "Trips za T 810 DVD" are all that it made.
  (plate !== undefined && says.every((said) => !TRIP_WORDS.includes(said))) ||
  number !== undefined ||
  (period !== undefined &&
    // "Zaidi ya siku 3" are those that have been there since.
    !isAge(period) &&
    !says.some((word) => ['isOpen', 'underWay', 'notPosted'].includes(word))) ||
  // "Which driver has the most trips?" counts all of them.
  (['most', 'least'].some((word) => says.includes(word)) && says.every((said) => !OPEN_TRIP_WORDS.includes(said))) ||
  ['closed', 'expired', 'last', 'average', 'lasts', 'tripBefore'].some((word) => says.includes(word));

/** "Safari za leo" are those on the road, and not only those that began today. */
export function ofToday(asked: AskedRecords): AskedRecords {
  const { says, period } = asked;
  const isDated = ['began', 'wentOut', 'arrived', 'closed', 'crossed', 'cameToBorder', 'loaded', 'offloaded'].some(
    (word) => says.includes(word),
  );
  return isToday(period) && !isDated ? { ...asked, period: undefined } : asked;
}

/** "Foleni ya Tunduma wiki hii": whoever stands there does so now, whenever the trip began. */
function whoIsAtBorder(asked: AskedRecords): AskedRecords {
  const { says, period } = asked;
  const today = businessDay();
  const isNow = period !== undefined && period.from <= today && today <= period.to;
  const hasDay = ['arrived', 'crossed', 'when'].some((word) => says.includes(word));
  return says.includes('atBorder') && isNow && !isAge(period) && !hasDay ? { ...asked, period: undefined } : asked;
}

/** "Gari za Lubumbashi ziko wapi?": where they are is what is asked, so the place is one on their road. */
function ofRoad(asked: AskedRecords): AskedRecords {
  const { names, says } = asked;
  const isOfRoad = ['goingTo', 'comingFrom'].some((word) => says.includes(word));
  if (!says.includes('where') || isOfRoad || !names.some(({ kind }) => kind === 'place')) return asked;
  return {
    ...asked,
    says: ['trips', ...says.filter((said) => !['trips', 'where', 'trucks', 'arrived'].includes(said))],
  };
}

const HAS_LEFT: readonly string[] = ['wentOut', 'comingFrom', 'passed', 'crossed'];

/** "Zilizotoka Kasumbalesa", "wamepita Tunduma", "zilizofika boda jana": what a trip did at the border, and when. */
function whatItDidAtBorder(asked: AskedRecords): AskedRecords {
  const { says, names, period } = asked;
  const border = names.find(({ kind, name }) => isPlace(kind) && kind !== 'destination' && isBorderText(name));
  if (!border && !says.includes('atBorder')) return asked;
  const hasLeft = says.some((said) => HAS_LEFT.includes(said));
  const hasCome = says.includes('arrived') && period !== undefined && !isAge(period);
  if (!hasLeft && !hasCome) return asked;
  return {
    ...asked,
    says: [
      ...says.filter((said) => ![...HAS_LEFT, 'arrived', 'atBorder', 'where'].includes(said)),
      hasLeft ? 'crossed' : 'cameToBorder',
    ],
    names: names.map((name) => (name === border ? { ...name, kind: 'place' } : name)),
  };
}

/** Of two words that say how far it is, the one that is meant. */
function howFar(asked: AskedRecords): AskedRecords {
  const { says, names } = asked;
  // "Kafika wapi?" asks where somebody is.
  if (['arrived', 'where'].every((word) => says.some((said) => said === word)) && !asked.period)
    return { ...asked, says: says.filter((said) => said !== 'arrived') };
  // "Zinashusha zaidi ya siku 1", "ziko Ndola": since when they do so, and not since the trip began.
  if (
    asked.period &&
    isAge(asked.period) &&
    (AT_PLACE.some((said) => says.includes(said)) || names.some(({ kind }) => kind === 'place')) &&
    !says.includes('howLong')
  )
    return howFar({ ...asked, says: [...says, 'howLong'] });
  // "Ilichukua siku ngapi?" asks of one that is over.
  if (says.includes('took') && says.includes('howLong'))
    return howFar({ ...asked, says: [...says.filter((said) => said !== 'took'), 'closed'] });
  // "T 103 DQC imefika Tunduma?", "mizigo imefika mpaka wa Tunduma?": who is there has come there, wherever he goes.
  const there = names.find(({ kind }) => kind === 'place');
  if (says.includes('arrived') && there && !asked.period && (isOfOne(asked) || isBorderText(there.name)))
    return howFar({ ...asked, says: says.map((said) => (said === 'arrived' ? 'where' : said)) });
  if (says.includes('arrived') && there && !asked.period && !says.includes(ON_ITS_ROAD))
    return howFar({ ...asked, says: [...says, ON_ITS_ROAD] });
  // "Zimefika mpakani", "zimefika ila hazijashusha": the other word says where, or how far, they are.
  if (says.includes('arrived') && ['atBorder', 'notOffloaded'].some((said) => says.includes(said)))
    return howFar({ ...asked, says: says.filter((said) => said !== 'arrived') });
  // "Imeshusha?", and then "bado, siyo?"
  if (says.includes('offloaded') && says.includes('notOffloaded'))
    return howFar({ ...asked, says: says.filter((said) => said !== 'offloaded') });
  // "Zimelala mpakani": they are there, since whenever.
  if (says.includes('standing') && says.some((said) => AT_PLACE.includes(said)))
    return { ...asked, says: says.filter((said) => said !== 'standing') };
  // "Tano zimekwama Kasumbalesa": all that are there, each with its days.
  if (says.includes('standing') && names.some(({ kind }) => kind === 'place'))
    return { ...asked, says: [...says.filter((said) => said !== 'standing'), 'where', 'howLong'] };
  return asked;
}

/** "Hazijasasishwa tangu tarehe 18": that day, or one before it, was the last. */
function untilWhenPosted(asked: AskedRecords): AskedRecords {
  const { says, period } = asked;
  if (!says.includes('notPosted')) return asked;
  return {
    ...asked,
    says: says.filter((said) => said !== 'where' && said !== 'trucks'),
    period: period && !isToday(period) ? { ...period, from: '', to: period.from } : undefined,
  };
}

/** "Mzigo wake ulitoka wapi?", "yupo Rusumo, anaenda wapi?": it is asked for, where no such place is named. */
function askedForRoad(asked: AskedRecords): AskedRecords {
  const { says, names } = asked;
  const isAsked = (said: string, kind: string) => says.includes(said) && !names.some((name) => name.kind === kind);
  const isOfRoad = isAsked('goingTo', 'destination') || isAsked('comingFrom', 'origin');
  return isOfRoad && !says.includes('where') ? { ...asked, says: [...says, 'where'] } : asked;
}

const isOfOne = ({ plate, number, names }: AskedRecords) =>
  plate !== undefined || number !== undefined || names.some(({ kind }) => kind === 'driver');

/** "Mzigo wa T 160 DXJ ni wa nani?" may ask for the customer, as for the driver: both are told. */
function whoseTrip(asked: AskedRecords): AskedRecords {
  const { says } = asked;
  const isOpen = says.includes('trips') && says.includes('who') && isOfOne(asked);
  if (!isOpen || ['customers', 'drivers', 'owners', 'call'].some((whom) => says.includes(whom))) return asked;
  return { ...asked, says: says.flatMap((said) => (said === 'who' ? ['customers', 'drivers'] : said)) };
}

const HAS_SET_OUT: readonly string[] = ['began', 'wentOut'];
const OF_SETTING_OUT: readonly string[] = [...HAS_SET_OUT, 'trips', 'trucks', 'returning', 'isOpen'];

/** "T 221 DVF ishaanza safari ya kurudi?" asks how far it is now, and not for the trips that it once began. */
function hasItSetOut(asked: AskedRecords): AskedRecords {
  const { says, period, first } = asked;
  const isAsked =
    HAS_SET_OUT.some((said) => says.includes(said)) && says.every((said) => OF_SETTING_OUT.includes(said));
  // "Lilitoka Tunduma au bado?" asks whether it has crossed.
  const isOfBorder = asked.names.some(({ kind, name }) => isPlace(kind) && isBorderText(name));
  if (!isAsked || isOfBorder || !isOfOne(asked) || period || first) return asked;
  return { ...asked, says: ['trips', 'where'] };
}

/** "Yupi kati yao anaenda Mwanza?" asks who goes there now, and not for whoever once did. */
function whoGoes(asked: AskedRecords): AskedRecords {
  const { says, plates = [], period } = asked;
  const isAsked = plates.length > 1 && says.includes('goingTo') && ['who', 'which'].some((said) => says.includes(said));
  return isAsked && !period ? { ...asked, says: [...says, 'isOpen'] } : asked;
}

/** "Imepakia lini?", "ilifika Tunduma lini?" asks for the day, whatever the truck does now, and wherever it is. */
function askedForDay(asked: AskedRecords): AskedRecords {
  if (!isOfOne(asked) || !asked.says.includes('when')) return asked;
  const says = asked.says.filter(
    (said) => !OPEN_TRIP_WORDS.includes(said) && !['crossed', 'cameToBorder'].includes(said),
  );
  return { ...asked, says: [...says, 'underWay'], names: asked.names.filter(({ kind }) => !isPlace(kind)) };
}

/** "Magari yaliyopo nje ya nchi au mpakani": either will do, as of any two places. */
function orAtBorder(asked: AskedRecords): AskedRecords {
  const { says, names } = asked;
  const isEither = says.includes('or') && says.includes('atBorder') && names.some(({ kind }) => kind === 'place');
  if (!isEither) return asked;
  return {
    ...asked,
    says: says.filter((said) => said !== 'or' && said !== 'atBorder'),
    names: [...names, { kind: 'place', name: ANY_BORDER, id: '' }],
  };
}

/** A question about trips, as people mean it. */
export const tripsMeant = (asked: AskedRecords): AskedRecords =>
  whoseTrip(
    askedForDay(
      ofToday(
        howFar(
          whatItDidAtBorder(
            ofRoad(askedForRoad(untilWhenPosted(whoIsAtBorder(orAtBorder(hasItSetOut(whoGoes(asked))))))),
          ),
        ),
      ),
    ),
  );
