import { isTown } from '@/assistant/answers/logistics/places';
import { findGuideForText } from '@/assistant/help/guides';
import { asksToWrite, hasQuestionWord } from '@/assistant/language/questionTests';
import { OURS } from '@/assistant/lists/companyNames';
import { asksIfHeld } from '@/assistant/requests/answer-checks/holdsThatToo';
import {
  addsToQuestion,
  goodsIn,
  isHalf,
  NO_SUBJECT as SENDS_OR_ASKS,
  spokenOf,
  toRemember,
  townsSpokenOf,
} from '@/assistant/requests/followUp';
import { isClear } from '@/assistant/requests/question-frame/findAnswer';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { FOLLOWS, isMeasure, isOfAll, NO_SUBJECT, ONLY, PLACES_AND_JOBS } from '@/assistant/requests/talkBefore';
import { understand } from '@/assistant/requests/understand';
import type { AskedBefore, ConversationMemory } from '@/assistant/turn/conversationMemory';
import { textWords } from '@/records/matching/mentions';

const ASKING: readonly string[] = [...SENDS_OR_ASKS, ...NO_SUBJECT];

/** "Kiasi gani na ni invoice zipi", "za december tu", "since when": a question that says only half of what it asks. */
function isPartOfQuestion(read: ReadRequest): boolean {
  const { words, says, names, plates, numbers, periods, currency, limit } = read;
  const isNamed =
    plates.length + numbers.length > 0 ||
    names.some(({ meant }) => !meant.every(({ kind }) => PLACES_AND_JOBS.includes(kind)));
  const subject = [...says].filter((said) => !ASKING.includes(said));
  const chooses = names.length + periods.length > 0 || currency !== undefined || limit !== undefined;
  const goesOn = FOLLOWS.test(words.trim()) || ONLY.test(words) || says.has('without') || says.has('howLong');
  // Who asks nothing of the records is greeted, helped or thanked.
  if (isNamed || subject.length + Number(chooses) === 0 || !(goesOn || hasQuestionWord(words))) return false;
  if (says.has('without') || ONLY.test(words) || read.pointsBack || isOfUnnamedThing(read)) return true;
  // "Which of our trucks are around Morogoro?" is about all that are ours.
  const areOurs = textWords(words).some(({ word }) => OURS.includes(word));
  return subject.length + Number(periods.length > 0) < 2 && !isOfAll(read) && !areOurs;
}

/** What names nobody says only half of what it asks: whoever the question before it named is meant, or only the server knows. */
function isOfUnanswered(read: ReadRequest, before: AskedBefore | undefined): boolean {
  if (!isPartOfQuestion(read)) return false;
  const named = before?.names.filter(({ kind }) => !PLACES_AND_JOBS.includes(kind)) ?? [];
  const wasOfOne = before !== undefined && named.length + before.plates.length + before.numbers.length === 1;
  return !(wasOfOne && understand(read, before, 'loosely')?.isCompleted);
}

const BY_SERVER = ['ask_question', 'smart_query', 'research_query'];

/** "Ipi nzuri kwa mnunuzi mdogo?", "which one is cheaper?", "ile ya Bima Salama ilikuwa ngapi?", "only the QIM ones" */
const CHOOSES =
  /^\W*(?:(?:na|ni|and|so|ok|okay|sawa|basi)\W+)?(?:[iuy]pi|yupi|zipi|yapi|lipi|(?:ile|lile|zile|yale|wale) [ywzl]a|which (?:one|of (?:them|these|those))|(?:[\w'’-]+\s+){1,4}ones)\b/i;

const MANY_WORDS = 5;

/** "Carriers?", "kwa T 355 DNJ", "leo", "za Gurudumu": it only says of whom, of which truck or when. */
function isOnlyNamed({ words, says, names, plates, periods, left }: ReadRequest): boolean {
  const named = names.length + plates.length + periods.length;
  const isShort = words.trim().split(/\s+/).length <= MANY_WORDS;
  return isShort && named === 1 && left.length === 0 && [...says].every((said) => ASKING.includes(said));
}

const MEANS = /(?<!\p{L})(?:ni(?:li|na)?maanisha|namaanisha|nimesema|i (?:mean(?:t)?|said))(?!\p{L})/iu;
/** "Hapana, namaanisha ya Twiga", "per trip I mean": the same question, of another one or in another way. */
const corrects = ({ words, says, names, plates }: ReadRequest) =>
  MEANS.test(words) && ([...says].every((said) => ASKING.includes(said)) || names.length + plates.length === 0);

/** "Lita ngapi kila mmoja?": whom the question before it named. */
const EACH_OF_THEM =
  /(?<!\p{L})(?:kila m(?:moja|tu)|kila (?:moja|kimoja)|wote wawili|zote mbili|vyote viwili|each(?: of them| one)?|both)\W*$/iu;

/** "Jinsi ya balance transfer?", "how do I create an invoice?": a guide of the app has it, whatever was asked before. */
const HOW = /^\W*(?:jinsi|namna|how (?:do|can|to|should))(?!\p{L})/iu;
const hasGuide = (words: string) => HOW.test(words) && findGuideForText(words) !== undefined;

/** "Nitajuaje kama imefika?" wants advice, and no record. */
const asksHowTo = (words: string) => /(?<!\p{L})(?:ni|tu)ta\p{L}{3,}je(?!\p{L})/iu.test(words);

const WHO_HANDLES =
  /(?<!\p{L})(?:nani|who)\s+(?:ana(?:shughulik|husik|simami)\p{L}*|(?:is\s+)?(?:handl|deal|tak)(?:es?|s|ing)(?:\s+(?:with|care of))?|is (?:responsible|in charge))(?!\p{L})/iu;
const POINTS = /(?<!\p{L})(?:hi[iz]i?|hi[yz]o|hilo|haya|hayo|these|this|that|those|them|it)(?!\p{L})/iu;
const HAVE_SOMEBODY: readonly string[] = ['broken', 'repair', 'tasks', 'requests', 'assigned'];

/** "Nani anashughulikia hizi?" below some papers: of them, no record says who does. */
const asksWhoHandles = ({ words, names }: ReadRequest, before: AskedBefore | undefined) =>
  WHO_HANDLES.test(words) &&
  POINTS.test(words) &&
  names.length === 0 &&
  !before?.says.some((said) => HAVE_SOMEBODY.includes(said));

/** "Hiyo ni pamoja na mishahara?" below the costs of a month asks whether they are in there, and not how much they are. */
function asksIfOthersHeld({ words, says }: ReadRequest, before: AskedBefore | undefined): boolean {
  const subject = [...says].filter((said) => !ASKING.includes(said));
  const areCosts = subject.every(isMeasure) && before?.says.some(isMeasure) === true;
  return before !== undefined && subject.length > 0 && !areCosts && asksIfHeld(words);
}

/** "And total outstanding for everybody?" says itself of what and of whom. */
const isOfEverybody = (read: ReadRequest) => isOfAll(read) && [...read.says].some((said) => !ASKING.includes(said));

/** "Email yao pia": whoever was named is known, and what is asked of him, too. */
function isKnown(read: ReadRequest, before: AskedBefore | undefined): boolean {
  const [party, another] = before?.names.filter(({ kind }) => !PLACES_AND_JOBS.includes(kind)) ?? [];
  const subject = [...read.says].filter((said) => !ASKING.includes(said));
  const asksOfOne = party !== undefined && !another && read.says.has('that') && subject.length > 0;
  const whole = asksOfOne ? understand(read, before, 'loosely') : null;
  return whole?.isCompleted === true && isClear(whole.found);
}

/** "Na mishahara ya madereva ya Desemba imeshalipwa?" says itself of what and of when. */
const isWhole = ({ says, periods }: ReadRequest) =>
  periods.length > 0 && !says.has('that') && [...says].filter((said) => !ASKING.includes(said)).length > 1;

/** What goes on with a question that the company's server has answered goes there, too, and so does what shall be written. */
export function isForServer(read: ReadRequest, { lastActionKind = '', lastAsked }: ConversationMemory): boolean {
  // "Wanadaiwa?" of somebody whom nobody here knows
  const wasOfNobody =
    !lastAsked ||
    lastAsked.names.filter(({ kind }) => lastAsked.says.length > 0 || !isPlace(kind)).length +
      lastAsked.plates.length +
      lastAsked.numbers.length ===
      0;
  // "Tumenunua bei gani?" of diesel
  const isOfGoods = read.says.has('expenses') && lastAsked !== undefined && goodsIn(lastAsked.says).length > 0;
  const isOfUnknown =
    !isOfGoods && !isWhole(read) && ((read.pointsBack && wasOfNobody) || isOfUnanswered(read, lastAsked));
  const goesOn =
    (addsToQuestion(read) && !isOfEverybody(read)) ||
    CHOOSES.test(read.words) ||
    isOnlyNamed(read) ||
    corrects(read) ||
    EACH_OF_THEM.test(read.words) ||
    isOfUnknown;
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  const wasAskedBack = lastAsked?.isOfUnknown === true && !isNamed;
  return (
    asksWhoHandles(read, lastAsked) ||
    asksIfOthersHeld(read, lastAsked) ||
    asksToWrite(read.words) ||
    asksHowTo(read.words) ||
    ((BY_SERVER.includes(lastActionKind) || wasAskedBack) &&
      goesOn &&
      !hasGuide(read.words) &&
      !isKnown(read, lastAsked))
  );
}

const isAsking = (said: string) => [...ASKING, 'when', 'last', 'howLong'].includes(said) && said !== 'who';

const FEW_WORDS = 2;

/** "Dws", below the truck that ends so */
const saysNothing = ({ words, says }: ReadRequest) => says.size === 0 && words.trim().split(/\s+/).length <= FEW_WORDS;

/** "Hawa jamaa wananichosha sana" asks for nothing else. */
const sighs = ({ words, says, pointsBack }: ReadRequest) =>
  pointsBack && !hasQuestionWord(words) && [...says].every((said) => said === 'that' || said === 'most');

/** "Latra yake itamfikisha Dar kweli?", "will its insurance last?": whatever else it says, it is about the same one. */
const OF_THE_SAME = /\b\p{L}{3,}\s+(?:[ywzl]ake|[ywzl]ao)\b|\b(?:its|his|her|their)\s+\p{L}{3,}/iu;

/** "Mbona yuko Tunduma sasa!": it is still about the one that was spoken of. */
const IS_THERE = /(?<!\p{L})(?:yu|i|li)(?:ko|po)(?!\p{L})/iu;

/** A town, or the cash box that is called after it, is nobody who was spoken of. */
const namesSomebody = ({ words, names, plates }: ReadRequest) =>
  plates.length > 0 ||
  names.some(
    ({ from, to, meant }) =>
      !isTown(words.slice(from, to)) && meant.some(({ kind }) => !PLACES_AND_JOBS.includes(kind)),
  );

/** "Nilipie diesel ya T 355 DNJ" was no question: "ilikuwa ngapi?" asks for that diesel, and not what is to be paid. */
function withoutOrder(asked: AskedBefore): AskedBefore {
  const says = asked.says.filter((said) => said !== 'pay');
  return says.length > 0 ? { ...asked, says } : asked;
}

/** Of a message that only goes on, whoever was spoken of before it is still meant. */
export function stillSpokenOf(read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined {
  // Another one answers it, and "za HARBO tu?" still goes on with it.
  if (read.left.length === 0 && !read.pointsBack && read.says.size > 1) return withoutOrder(toRemember(read));
  const asksMore = read.left.length === 0 && (read.pointsBack || isHalf(read)) && !read.says.has('who');
  // "Mara ya mwisho kuonekana lini": with a word that nobody knows, but no subject of its own
  const isOfSame = (OF_THE_SAME.test(read.words) || IS_THERE.test(read.words)) && !namesSomebody(read);
  const goesOn =
    isOfSame ||
    asksMore ||
    sighs(read) ||
    saysNothing(read) ||
    isPartOfQuestion(read) ||
    (read.left.length === 1 && read.says.size > 0 && [...read.says].every(isAsking));
  if (!before || !goesOn || (!isOfSame && read.names.length + read.plates.length > 0))
    return spokenOf(read) ?? townsSpokenOf(read);
  return before.names.length + before.plates.length === 1
    ? { ...before, says: [], numbers: [], periods: [] }
    : undefined;
}
