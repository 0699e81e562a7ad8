import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { CompanyName, Mention } from '@/records/matching/mentions';
import { isBorderText } from '../../answers/logistics/places';
import type { Meaning } from '../meanings';
import { FROM_THERE } from '../reader/besideNames';
import { HOME } from '../reader/placeRoles';
import { askedAgain, STATES, type Step, topicOf } from '../talkBefore';
import { asksSeveralOfTheirs } from './beyondThose';

/** "Lini liliondoka Dar?" */
const ITS_OWN_DEED =
  /(?:^\W*(?:(?:na|je|ni|kwani|lini|wapi|(?:siku|tarehe|saa)\s+(?:gani|ngapi))\s+)*|\sna\s+)(?:i|li|a|yu|u)(?:li|me|mesha|na|ko|po|ta)(?!ni\b)|(?:^\W*(?:and\s+)?|\sand\s+)(?:when|where|which day|what (?:day|date|time))\s+did\s+(?:it|he|she|that)\b/i;

const WENT =
  /^\W*(?:na\s+)?(?:i|li|a)(?:li|me|mesha|na)(?:end|safir|elek|pit|fik|tok|rud|kuwa)\p{L}*|\bdid (?:it|he|she) (?:go|travel|drive|leave|load)\b/iu;

/** "Ilienda wapi?" speaks of the days before it, "imefika wapi?" of now. */
const WAS_THEN = /^\W*(?:na\s+)?(?:i|li|a)li|\bdid\b/i;

const WAYS: readonly Meaning[] = ['where', 'trips', 'goingTo'];

/** "Ilitoka Lubumbashi lini?", "ilisafiri wapi?" below one truck is about that truck, and not about the town, or its costs. */
export const onItsRoad: Step = ({ read, before, asked, subject, saidBefore }) => {
  // "Ilitoka lini Dar?" speaks of no till in Dar.
  const isToPlace =
    read.names.length > 0 &&
    read.names.every(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  const isOfWay = read.names.length === 0 && WENT.test(read.words) && subject.every((said) => WAYS.includes(said));
  // Of money, a truck is only told along.
  const told = isToPlace || saidBefore.includes('trucks') ? before.told?.plates : undefined;
  const plates = before.plates.length > 0 ? before.plates : (told ?? []);
  const [trip, another] = before.numbers.filter((number) => /^\d/.test(number));
  const isOfTrip = isToPlace && ITS_OWN_DEED.test(read.words) && trip !== undefined && !another;
  if (isOfTrip && subject.length > 0 && read.plates.length + read.numbers.length === 0)
    return { ...read, says: new Set([...asked, 'trips']), names: [], numbers: [trip], periods: [] };
  const isOfOne = plates.length === 1 && read.plates.length + read.numbers.length === 0;
  // So are trips that are counted: "imeenda safari ngapi?"
  const isThen = isOfWay && read.periods.length === 0 && (WAS_THEN.test(read.words) || read.says.has('count'));
  return (isOfWay || (isToPlace && ITS_OWN_DEED.test(read.words))) && isOfOne && subject.length > 0
    ? { ...read, says: new Set(asked), names: [], plates, periods: isThen ? before.periods : read.periods }
    : undefined;
};

/** "Invoice yake ishatoka?" below what the present trip has cost is about that trip. */
export const invoiceOfThatTrip: Step = ({ read, was, subject, saidBefore, isNamed, pointsBack }) => {
  const isOfTrip = saidBefore.includes('thisTrip') && was.plates.length === 1 && pointsBack;
  const asksInvoice =
    subject.includes('invoices') && !asksSeveralOfTheirs(read) && !isNamed && read.periods.length === 0;
  return isOfTrip && asksInvoice ? { ...read, ...was, says: new Set([...subject, 'thisTrip']) } : undefined;
};

/** "Linganisha na T 504 DWS" holds it against the one before. */
export const besideThatTruck: Step = ({ read, before, saidBefore }) => {
  const [first, another] = before.plates;
  const isOfTwo = first !== undefined && !another && read.plates.length === 1 && read.plates[0] !== first;
  if (!isOfTwo || !read.says.has('compare') || read.says.size > 1 || saidBefore.length === 0) return undefined;
  const whole = { ...read, plates: [first, ...read.plates], periods: before.periods };
  return { ...whole, says: new Set([...saidBefore, 'compare']) };
};

/** "Zinazoenda tu" below "gari za Lubumbashi" are on their way there. At a border, they only pass. */
export const onTheWayThere: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const isOfRoad = saidBefore.some((said) => said === 'trucks' || said === 'trips');
  const asksRoad = subject.length === 1 && subject[0] === 'goingTo' && /\b(?:tu|pekee|only)\W*$/i.test(read.words);
  const isThere = before.names.every(({ kind, name }) => isPlace(kind) && kind !== 'origin' && !isBorderText(name));
  if (!isOfRoad || !asksRoad || isNamed || before.names.length === 0 || !isThere) return undefined;
  const names = before.names.map((name) => ({ from: 0, to: 0, meant: [{ ...name, kind: 'destination' as const }] }));
  return { ...read, names, periods: before.periods, says: new Set(['trips']) };
};

const WAY_OUT =
  /^\W*(?:za\s+)?(?:kwenda|going) (?:tu|pekee|only)\b|\b(?:[yzl]a kwenda|going ones|outbound|on (?:the|their) way (?:out|there))(?=\W*$|\s+(?:ni\s+)?(?:tu|pekee|only|\w*ngapi)\b)/i;

/** "Kwenda tu bila kurudi" */
const OUT_NOT_BACK: readonly Meaning[] = ['goingTo', 'without', 'returning'];

/** "Ngapi kati ya hizo ni za kwenda?" below trips: all but those that come back. */
export const onTheWayOut: Step = ({ read, before, asked, subject, saidBefore, isNamed }) => {
  const isOfTrips = saidBefore.some((said) => said === 'trucks' || said === 'trips');
  if (!WAY_OUT.test(read.words) || isNamed || !isOfTrips || !subject.every((said) => OUT_NOT_BACK.includes(said)))
    return undefined;
  const again = askedAgain(read, before);
  const says = [...again.says, ...asked].filter((said) => !OUT_NOT_BACK.includes(said));
  return { ...again, says: new Set(says), except: [...again.except, 'returning'], pointsBack: false };
};

const BOTH_WAYS = /\b(?:kwenda na kurudi|(?:there|going) and (?:back|returning))\b/i;

/** "Kwenda na kurudi", below the trips to a town: those that go there, and those that come from there. */
export const bothWays: Step = ({ read, before, subject, isNamed }) => {
  const ways: readonly Meaning[] = ['goingTo', 'returning'];
  const areBoth = BOTH_WAYS.test(read.words)
    ? subject.every((said) => ways.includes(said))
    : ways.every((way) => subject.includes(way)) && subject.length === ways.length;
  if (!areBoth || isNamed || !before.names.some(({ kind }) => isPlace(kind))) return undefined;
  const again = askedAgain(read, before);
  const names = before.names.map((name): Mention => {
    const meant = [isPlace(name.kind) ? { ...name, kind: 'place' as const } : name];
    return { from: 0, to: 0, meant };
  });
  return { ...again, names, pointsBack: false, says: new Set([...again.says].filter((said) => !ways.includes(said))) };
};

/** "Na kurudi na mzigo toka huko?" below the loads that went to a town, in the same days */
export const fromThere: Step = ({ read, before, isNamed }) => {
  const [town, another] = before.names;
  if (!town || another || !isPlace(town.kind) || isNamed || !FROM_THERE.test(read.words)) return undefined;
  const names = [{ from: 0, to: 0, meant: [{ ...town, kind: 'origin' as const }] }];
  const says = new Set([...read.says].filter((said) => said !== 'returning' && said !== 'that'));
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, names, periods, pointsBack: false, says: new Set<Meaning>([...says, 'trips']) };
};

const HAS_COME_BACK =
  /(?<!\p{L})(?:a|i|li)(?:me(?:sha)?|sha)rudi\W*$|\b(?:is|has) (?:it|he|she) (?:come |got )?(?:back|home|returned)\b/iu;

/** "Is it home yet?" below what one truck has cost: where it is tells that. */
export const isItBack: Step = ({ read, was, isNamed, subject }) => {
  const asksOnlyThat = subject.every((said) => ['returning', 'closed', 'last'].includes(said));
  if (was.plates.length !== 1 || isNamed || !asksOnlyThat || !HAS_COME_BACK.test(read.words)) return undefined;
  return { ...read, plates: was.plates, pointsBack: false, says: new Set(['where']) };
};

const ON_WAY_THERE: readonly Meaning[] = ['goingTo', 'wentOut', 'returning'];
const BACK: readonly Meaning[] = ['returning', 'closed'];

/** "Zinazorudi?" below those that go to a town come from there. */
export const onTheWayBack: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  // "Yaliyorudi?", but "yamerudi?" asks about these themselves.
  const isChosen = subject.length === 1 || !read.pointsBack;
  // "Yanayorudi Dar je?" names only where they all come back to.
  const isOfOthers =
    isNamed && !(read.names.length > 0 && read.names.every(({ meant }) => meant.some(({ name }) => name === HOME)));
  const asksBack =
    subject.includes('returning') && subject.every((said) => BACK.includes(said)) && isChosen && !isOfOthers;
  const [town, another] = before.names.filter(({ kind }) => kind === 'destination');
  // Those on their way home are the ones that come back.
  if (!asksBack || !town || another || town.name === HOME) return undefined;
  // "From Dar to Lubumbashi", and then "same coming back?"
  const turnedEnd = (name: CompanyName): CompanyName =>
    name === town ? { ...name, kind: 'origin' } : isPlace(name.kind) ? { ...name, kind: 'destination' } : name;
  const turned = ({ meant }: Mention): Mention => ({ from: 0, to: 0, meant: meant.map(turnedEnd) });
  const others = subject.filter((said) => said !== 'returning');
  const says = new Set([...saidBefore.filter((said) => !ON_WAY_THERE.includes(said)), ...others]);
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, ...was, names: was.names.map(turned), periods, says, pointsBack: false };
};

/** "Ziko wapi?" asks for trucks and trips, "wako wapi?" for people. */
const THINGS_ARE = /\b(?:i|zi|li|ya)(?:po|ko)\b|\bwhere(?:['’]s| is| are) (?:it|they)\b/i;

const OF_THINGS: readonly Meaning[] = [...STATES, 'trips'];

export const whereTheyAre: Step = ({ read, before, was, subject, saidBefore, pointsBack, isNamed }) => {
  // "Zipo ngapi?" counts them.
  const asksPlace = THINGS_ARE.test(read.words) && !read.says.has('count') && subject.every((said) => said === 'where');
  // "Iko wapi?" below what one truck has cost is about the truck.
  const isOfTruck = before.plates.length === 1 && before.numbers.length === 0 && subject.length > 0;
  if (asksPlace && isOfTruck && !isNamed) return { ...read, ...was, says: new Set(['where']) };
  const things = saidBefore.filter((said) => OF_THINGS.includes(said));
  if (!pointsBack || isNamed || !asksPlace || things.length === 0) return undefined;
  return { ...read, ...was, says: new Set([...things, 'where']) };
};

const HAVE_COME = /^\W*(?:na\s+)?(?:zi|ya)mefika ngapi\W*$/i;

/** "Zimefika ngapi?" below trips counts those that have arrived; below costs, it asks for their sum. */
export const howManyArrived: Step = ({ read, before, saidBefore }) => {
  const list = HAVE_COME.test(read.words) ? topicOf(askedAgain(read, before)) : undefined;
  if (list !== 'trips' && list !== 'trucks') return undefined;
  return { ...askedAgain(read, before), says: new Set([...saidBefore, 'arrived', 'count']) };
};
