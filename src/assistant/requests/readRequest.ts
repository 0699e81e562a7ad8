import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import type { NamedAmount } from '@/assistant/reading/amounts-days/namedAmounts';
import { inSameMoney } from '@/assistant/requests/reader/askedLimits';
import { joinedNames, recipientIn, withoutStrangers } from '@/assistant/requests/reader/joinedNames';
import { isPlace, withPlaceRoles } from '@/assistant/requests/reader/placeRoles';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import { businessDay } from '@/core/time/businessTime';
import { type CompanyName, type KnownName, type Mention, mentionsIn, textWords } from '@/records/matching/mentions';
import { OURS } from '../lists/companyNames';
import type { AmountLimit, PartOfList, ReportFormat } from './assistantAction';
import type { Meaning } from './meanings';
import { branchIn, placesIn } from './question-frame/namedInTale';
import { settleBesideAccounts, settleBesideNames } from './reader/besideNames';
import { settleComing } from './reader/comingTo';
import { countedDays, isOnTheWayThen } from './reader/countedDays';
import { currencyIn } from './reader/currency';
import { type Figures, figuresIn } from './reader/figures';
import { areTimesHeldAgainst, comparesTimes, isHeldAgainst } from './reader/heldAgainst';
import { asksOfLately, howMany } from './reader/howMany';
import { withWhatItLimits } from './reader/limitedNoun';
import { areAll, areAmongAll, partedNames, partedPlates, withCashMeant, withItemMeant } from './reader/meantNames';
import { isNoName, isOfName, withNearestWords } from './reader/misspelt';
import {
  asksDebtOfThen,
  settleNothingPaid,
  settleNotPaidSince,
  settlePaidMonth,
  settlePayHabit,
  settlePaymentDays,
} from './reader/paidThen';
import { isInside } from './reader/places';
import { settlePriceOfRoad } from './reader/priceOfRoad';
import { settleThroughAccounts } from './reader/throughAccounts';
import { settleTripOfTruck, withBothWays } from './reader/tripOfTruck';
import { pointsToUnnamed } from './reader/unnamedOne';
import { ofNow } from './reader/whereNow';
import { asMention, type Heard, heardIn } from './reader/wordByWord';

/** What a message says, word by word. */
export interface ReadRequest {
  readonly words: string;
  readonly says: ReadonlySet<Meaning>;
  /** "Matumizi bila diesel": what shall be left out. */
  readonly except: readonly Meaning[];
  /** "Isipokuwa Kopa Ridge" */
  readonly leftOut: readonly Mention[];
  readonly rows?: readonly string[];
  readonly takenOut?: readonly PartOfList[];
  readonly broughtIn?: readonly PartOfList[];
  readonly columns?: readonly Meaning[];
  readonly orderedBy?: string;
  readonly names: readonly Mention[];
  readonly plates: readonly string[];
  /** Numbers of invoices, or of a trip. */
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  /** "Mwezi huu na uliopita": the times are held against each other. */
  readonly comparesTimes: boolean;
  readonly currency?: 'TZS' | 'USD';
  /** "Za dola?" below an account in shillings: the one that the same company has for dollars. */
  readonly accountBeside?: CompanyName;
  readonly limit?: AmountLimit;
  readonly first?: number;
  readonly format?: ReportFormat;
  /** Names mail as the way, and not only the sending. */
  readonly isByMail: boolean;
  /** Names somebody else who shall get it. */
  readonly isForOthers: boolean;
  /** Speaks of somebody or something that it doesn't name: "namba yake", "wamelipa lini?", "iko wapi?" */
  readonly pointsBack: boolean;
  /** What nothing explains: it may mean anything. */
  readonly left: readonly string[];
  /** Amounts that stand there by themselves: an order, or one of a record. */
  readonly amounts: readonly NamedAmount[];
  /** Words that nobody knows, but the records hold. */
  readonly search?: readonly string[];
  readonly nth?: number;
  /** The words that told which days count, where others only choose among the rows of those days. */
  readonly daysBy?: readonly string[];
}

/** But "wasio na email" and "customers without an email address" lack one. */
const BY_MAIL =
  /(?<!\b(?:(?:ha|wa|a|hawa|wasio |asiye )na|bila|without|no|not|(?:have|has|having|got|with))\s+(?:(?:an?|any|no|ya)\s+)?)\b(?:(?:e-?)?mail|barua pepe)\b/i;

function isPartOfItem(word: string, mentions: readonly Mention[]): boolean {
  const isOf = ({ kind, name }: CompanyName) => kind === 'item' && name.toLowerCase().replace(/\s/g, '').includes(word);
  return /^\d/.test(word) && mentions.some(({ meant }) => meant.some(isOf));
}

/** Trips begin with no zero, as phone numbers do. */
const LONE_NUMBER = /^[1-9]\d{3}(?:-[12])?$/;

const OF_ROAD: readonly Meaning[] = ['where', 'arrived', 'drivers', 'goingTo', 'offloading', 'loading', 'customers'];

/** What the days and numbers of a message make of what its words say. */
function settleByFigures(words: string, heard: Heard, figures: Figures, mentions: readonly Mention[]): void {
  const { says } = heard;
  const { plates, numbers, periods, known, limit } = figures;
  // "Wamiliki wenye gari zaidi ya mbili": of an owner, trucks are counted.
  const isOfOwners = says.has('owners') && [...says].every((said) => ['owners', 'who', 'which', 'that'].includes(said));
  if (limit?.limit.isCount && isOfOwners) says.add('trucks');
  if (namesFileFormat(words)) says.add('file');
  settleNothingPaid(words, heard, numbers);
  settlePaidMonth(words, says);
  settlePayHabit(words, heard);
  if (plates.length === 1 && numbers.length + periods.length === 0) settleTripOfTruck(words, says);
  if (areTimesHeldAgainst(words, periods)) says.add('compare');
  else if (mentions.length + plates.length < 2 && isHeldAgainst(words, (each) => isInside(known, each)))
    says.add('other');
  settlePaymentDays(words, says, periods);
  settleNotPaidSince(words, says, figures, mentions.length > 0);
  if (asksDebtOfThen(words, says, periods)) says.add('other');
}

/** "Kutoka Dar hadi Mwanza" */
const leadsToTown = (word: string, names: readonly Mention[], words: string) =>
  word === 'hadi' &&
  names.some(({ from, meant }) => /\bhadi\s+$/i.test(words.slice(0, from)) && meant.some(({ kind }) => isPlace(kind)));

const isAsOfNow = (says: ReadonlySet<Meaning>) => says.has('free') || (says.has('income') && says.has('average'));

/** Takes a message apart. Without names, only what needs no list is known. */
export function readRequest(words: string, names: readonly KnownName[] = []): ReadRequest {
  const figures = figuresIn(words, names);
  const { plates, numbers, periods, amounts } = figures;
  const free = textWords(words).filter((word) => !isInside(figures.known, word));
  // "Salio letu" of a supplier names him.
  const namesNobody = (word: string) => isCommonWord(word) && !OURS.includes(word);
  const known = mentionsIn(free, names, namesNobody).map((mention) =>
    withItemMeant(withCashMeant(mention, words), words),
  );
  const mentions = [...known, ...figures.sizes];
  const others = free.filter((word) => !isInside(mentions, word));
  const heard = heardIn(others, { words, mentions, plates });
  const { says } = heard;
  settleByFigures(words, heard, figures, mentions);

  const misspelt = mentionsIn(heard.unknown, names, isNoName, true);
  const isParty = ({ meant }: Mention) => !meant.some(({ kind }) => kind === 'place');
  const recipient = recipientIn([...[...mentions, ...misspelt].filter(isParty), ...plates, ...numbers], words, says);
  const strange = heard.unknown.filter(
    (each) => !isInside([...misspelt, ...recipient], each) && !isOfName(each, [...mentions, ...misspelt], words),
  );
  const respelled = withNearestWords(words, strange);
  if (respelled !== words) return readRequest(respelled, names);
  const left = [
    ...amounts.map(({ from, to }) => words.slice(from, to)),
    ...heard.left,
    ...strange.map(({ word }) => word),
  ];
  const hasNumber = plates.length + numbers.length > 0;
  const trip = left.find((word) => LONE_NUMBER.test(word));
  // "1134 imefika wapi?"
  if (trip && !hasNumber && OF_ROAD.some((said) => says.has(said)))
    return readRequest(words.replace(new RegExp(`\\b${trip}\\b`), `safari ${trip}`), names);

  const named = [...mentions.filter((mention) => !heard.leftOut.includes(mention)), ...misspelt].filter(
    (mention) => !isInside(recipient, mention),
  );
  const choosesOthers = says.size > 0 && !hasNumber && !words.trimEnd().endsWith('?');
  const { meant, leftOut } = partedNames(named, words, choosesOthers);
  const trucks = partedPlates(plates, words);
  const called = withoutStrangers(joinedNames(meant, words), words);
  const placed = areAmongAll(called.names, words, says) ? [] : withPlaceRoles(called.names, words);
  // "The cash balance at Tunduma, our cash box there"
  const inPlace = placed.map((name) => (areAll([name], 'bank') ? branchIn(placesIn({ names: placed }), name) : name));
  const isAlone = !hasNumber && mentions.length + misspelt.length === 0;
  const pointsBack = pointsToUnnamed({ words, free, says, figures, isAlone });
  settleBesideAccounts(words, says, called.names);
  settleThroughAccounts(words, says, called.names);
  settleBesideNames({ words, says, names: inPlace, plates }, periods.length > 0);
  const onRoad = withBothWays(words, says, settleComing(words, says, settlePriceOfRoad(words, says, inPlace)), numbers);

  const { from = 0, to = 0 } = figures.limit ?? {};
  const currency = currencyIn(words.slice(0, from) + words.slice(to), says);
  const limit = inSameMoney(figures.limit ? withWhatItLimits(figures.limit, words) : undefined, currency);
  if (periods.some(isOnTheWayThen(words, says))) says.add('arrives');
  if (asksOfLately(words, says)) says.add('last');
  // "Wateja wengine wote, bila Kopa": who is left out tells who the others are.
  if (heard.leftOut.length + leftOut.length > 0) says.delete('others');
  const settledSays = settled(words, says);
  // "Suppliers wawili wenye salio kubwa": that they are ranked, only the whole message tells.
  const { first, nth } = howMany(words, settledSays, figures, left);
  return ofNow({
    words,
    pointsBack,
    says: settledSays,
    except: heard.except,
    names: onRoad,
    leftOut: [...heard.leftOut, ...leftOut, ...trucks.leftOut.map(asMention)],
    plates: trucks.meant.flatMap((plate) => (isInside(heard.leftOut, plate) ? [] : plate.text)),
    // "Hl-347" is HL-0347.
    numbers: numbers.map(({ number }) => number.toUpperCase()),
    // "Gari zipi ziko huru kesho?", "… wiki ijayo, bei ni ipi?": only how it is now is known.
    periods: countedDays(words, says, figures).filter(
      ({ from, to }) =>
        (!isAsOfNow(settledSays) || from <= businessDay()) && (!settledSays.has('arrives') || to < businessDay()),
    ),
    comparesTimes: comparesTimes(words, says, periods),
    // "PR-0008 ni dola ngapi?" asks for its amount, and chooses nothing.
    currency: limit?.currency ?? (numbers.length > 0 ? undefined : currency),
    limit,
    first,
    format: namesFileFormat(words) ? reportFormatFromText(words) : undefined,
    // "Email ya Grace" is asked for.
    isByMail: BY_MAIL.test(words) && (!says.has('contact') || says.has('mail') || says.has('file')),
    isForOthers: recipient.length > 0,
    // "Turubai la 12m" is the "Tarpaulin 12 m".
    left: [
      ...left.filter((word) => !isPartOfItem(word, inPlace) && !leadsToTown(word, inPlace, words)),
      ...called.strangers,
    ],
    amounts,
    nth,
  });
}
