import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { NameKind } from '@/records/matching/mentions';
import { trips } from './trips';
import { isOfPast, OPEN_TRIP_WORDS, ofToday, TRIP_STAGES, tripsMeant } from './tripsMeant';
import { idleTrucks, trucks } from './trucks';

const LAST_TRIPS = 3;
const STATES: readonly string[] = [...TRIP_STAGES, 'notOffloaded', 'crossed'];
const WHEREVER = ['isOpen', 'underWay', 'where', 'howLong'];

const isPerson = (kind: NameKind) => kind === 'driver' || kind === 'owner' || kind === 'customer';

/** What is told where nothing fits: where that one is now, or which trucks are on the road to or from a place. */
function askedElse(asked: AskedRecords): AskedRecords | null {
  const { names, says, plate } = asked;
  const people = names.filter(({ kind }) => isPerson(kind));
  const isOfSomebody = people.length > 0 || plate !== undefined;
  // "Rashid Sabuni amefika Mwanza?"
  const isChosen = says.some((said) => said !== 'trips') || people.length < names.length;
  if (!isChosen || names.length + (plate ? 1 : 0) === 0) return null;
  const places = names.map((name) => (isPlace(name.kind) ? { ...name, kind: 'place' as const } : name));
  return isOfSomebody
    ? { ...asked, period: undefined, says: ['trips', 'underWay'], names: people }
    : { ...asked, period: undefined, says: ['trips'], names: places };
}

const isOwner = ({ kind }: AskedRecords['names'][number]) => kind === 'owner' || kind === 'company';

/** Of whoever has no open trip, the last ones are told. */
export const tellTrips: TellRecords = async (token, asked) => {
  const tell = tellList(trips);
  const { plate, names, period } = asked;
  // "Imepaki tangu hapo?" of a truck that has ended its trip: since when it has had none.
  const idle =
    plate && asked.says.includes('standing') && names.length === 0 && !period
      ? await tellList(idleTrucks)(token, { says: ['noTrip', 'howLong'], names: [], plate })
      : undefined;
  if (idle?.behind) return idle;
  const open = await tell(token, asked);
  // "Gari zake zilizopaki" stand on their road, or have no trip: both are told.
  if (asked.says.includes('standing') && asked.names.length > 0 && asked.names.every(isOwner) && !asked.plate) {
    const home = await tellList(trucks)(token, { says: ['noTrip'], names: asked.names });
    return { ...(open.behind ? open : home), message: `${open.message}\n\n${home.message}` };
  }
  // "Kabanga wametoka leo?": whoever hasn't is told with the day on which he shall.
  const asksCrossed = tripsMeant(asked).says.includes('crossed');
  if (!open.behind && asked.period && asksCrossed) {
    const names = asked.names.map((name) => (isPlace(name.kind) ? { ...name, kind: 'place' as const } : name));
    const there = await tell(token, { ...asked, period: undefined, says: ['trips', 'atBorder'], names });
    if (there.behind) return { ...there, message: `${open.message.split('\n')[0]}\n\n${there.message}` };
  }
  // "Ilitoka lini?" of a truck that is home by now
  const asksWhen = asked.plate !== undefined && asked.period === undefined && asked.says.includes('when');
  // "Mzigo wa Kopa wa Ndola umeshusha?": where that one is, if it hasn't
  const isOfLoad = [isPlace, isPerson].every((isSo) => names.some(({ kind }) => isSo(kind)));
  const asksState = asked.says.some((said) => STATES.includes(said)) && !period && !plate;
  if (!open.behind && isOfLoad && asksState) {
    const those = await tell(token, { ...asked, daysBy: undefined, says: ['trips', 'where'] });
    if (those.behind) return { ...those, message: `${open.message.split('\n', 1)[0]}\n\n${those.message}` };
  }
  // Of those on screen, none is an answer.
  if (open.behind || asked.daysBy || (isOfPast(ofToday(asked)) && !asksWhen && !asksCrossed)) return open;
  const others = asksWhen ? null : askedElse(asked);
  const told = others && (await tell(token, others));
  // Who only asks where they are wants no "none" first.
  const isOfRoad =
    others !== null &&
    others.names.length < asked.names.length &&
    asked.says.every((said) => said === 'trips' || said === 'trucks');
  const isOfState =
    isOfRoad ||
    asked.says.some(
      (said) =>
        ['crossed', 'wentOut', 'returning'].includes(said) ||
        (OPEN_TRIP_WORDS.includes(said) && !WHEREVER.includes(said)),
    );
  // Whose place fits nothing is told so first.
  const isOfOtherPlace = others !== null && others.names.length < asked.names.length;
  // Nor are those of other days the ones that were asked for.
  const isOfDays = ofToday(asked).period !== undefined;
  if (told?.behind)
    return isOfState || isOfOtherPlace || isOfDays ? { ...told, message: `${open.message}\n\n${told.message}` } : told;
  const isNamed = asked.names.length > 0 || asked.plate !== undefined;
  // "T 125 DEF imeshusha?" of one that has no open trip
  const whose = others?.says.includes('underWay') ? others : null;
  if (!isNamed || (!asksWhen && !whose && asked.says.some((said) => said !== 'trips'))) return open;
  const says = ['trips', 'last', ...(asksWhen ? asked.says : [])];
  const last = await tell(token, { ...(whose ?? asked), period: undefined, says, first: asksWhen ? 1 : LAST_TRIPS });
  return { ...last, message: `${open.message}\n\nZa mwisho: ${last.message}` };
};
