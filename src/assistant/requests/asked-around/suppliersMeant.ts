import { hasMoney } from '@/assistant/money/orders/orderTests';
import { withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { limitsAmount } from '@/assistant/requests/reader/askedLimits';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { textWords } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { isTown } from '../../answers/logistics/places';
import type { Rows } from '../../lists/listCache';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import type { AskedBefore } from '../../turn/conversationMemory';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import { isMeasure } from '../talkBefore';

/** What people call those who sell or do one kind of thing, what that is, and the type that they have in the records. */
const KINDS: readonly (readonly [called: string, sold: string, type: RegExp])[] = [
  ['garages?|gereji|karakana|workshops?|(?:ma)?fundi|mechanics?', 'matengenezo|repairs?', /garage/i],
  ['(?:(?:fuel|petrol|gas|filling) )?stations?|sheli|(?:ki|vi)tuo (?:ch|vy)a mafuta', 'diesel|mafuta|fuel', /fuel/i],
  ['(?:(?:border|clearing) )?(?:ma-?)?agents?|(?:ma)?wakala', 'border clearance|clearance', /agent/i],
  ['(?:tyre|tire) (?:shops?|centres?)|(?:ma)?duka (?:la|ya) (?:ma)?tairi', '(?:ma)?tairi|ty?i?res?', /tyre/i],
];

const OF_MONEY =
  /(?<!\p{L})(?:salio|balance|(?:ma)?deni|\p{L}*dai(?:wa)?|owes?|hela|pesa|left with|\p{L}*(?:chaji|toza|charg)\p{L}*|(?:tu|wana)\p{L}*lip\p{L}*|gharama|costs?)(?!\p{L})/iu;

const JOINT = String.raw`(?:\s*,\s*(?:(?:na|and|au|or)\s+)?|\s+(?:na|and|au|or|vs)\s+)(?:(?:ile|yule)\s+)?(?:[ywzl]a\s+)?`;
const OF = String.raw`\s+(?:(?:zetu|yetu|wetu|our)\s+)?(?:(?:[ywzl]a|in|at|of|border|wote|wawili|watatu|both|all|three)\s+)*\(?`;
/** "Salio la Mpaka", "Mpaka wanatudai ngapi?" */
const HAS_MONEY = String.raw`(?=\s+(?:tunadaiwa|tunawadai|wana\p{L}*dai\p{L}*|wametu\p{L}+|tuna (?:salio|balance|hela|kiasi|deni)|ina salio))`;
const MONEY_OF = String.raw`(?<=(?:salio|deni|balance)\s+(?:letu\s+)?(?:la|ya|kwa|of|with)\s+)`;

interface Called {
  readonly name: string;
  /** Their town, or how their name begins. */
  readonly by: string;
}

/** "Dar es Salaam" is also "Dar": of a name, only its beginning may stand there. */
function written(call: string): string {
  const [first = '', ...rest] = call.split(' ');
  return first + rest.reduceRight((more, word) => `(?:\\s+${word}${more})?`, '');
}

function calledBy(row: JsonRecord): readonly Called[] {
  const name = supplierDisplayName(row);
  const words = textWords(name).map(({ word }) => word);
  const towns = [fieldText(row.address).toLowerCase(), ...words].filter(isTown);
  return [...new Set([words.join(' '), ...towns])].map((by) => ({ name, by }));
}

const OTHER_TOWN =
  /^(\W*(?:(?:na|and|vipi|what about|how about)\s+)*(?:(?:[yw]a|in|at|of)\s+)?)(\p{L}+(?: es salaam)?)(?=(?:\s+je)?\W*$)/iu;

/** "Na wa Tunduma?" below a border agent: the one who does the same there, and nobody else of that town. */
export async function withSupplierThere(words: string, asked: AskedBefore | undefined, token = ''): Promise<string> {
  const [said = '', lead = '', town = ''] = OTHER_TOWN.exec(words) ?? [];
  const [before, another] = asked?.names ?? [];
  if (before?.kind !== 'supplier' || another || !isTown(town.toLowerCase()) || !token) return words;
  const suppliers = await loadSuppliersForAssistant(token).catch((): Rows => []);
  const typeOf = (name: string) => fieldText(suppliers.find((row) => supplierDisplayName(row) === name)?.supplier_type);
  const there = suppliers
    .flatMap(calledBy)
    .filter(({ name, by }) => by === town.toLowerCase() && typeOf(name) === typeOf(before.name));
  const [one, more] = there;
  return one && !more ? `${lead}${one.name}${words.slice(said.length)}` : words;
}

/** Where several are called so, nobody knows who is meant. */
function isOfOne({ name, by }: Called, _: number, all: readonly Called[]): boolean {
  const [first] = by.split(' ');
  return all.every((other) => other.name === name || other.by.split(' ')[0] !== first);
}

function withNames(words: string, [called, sold, type]: (typeof KINDS)[number], suppliers: Rows): string {
  const all = suppliers
    .filter((row) => type.test(fieldText(row.supplier_type)))
    .flatMap(calledBy)
    .filter(isOfOne);
  if (all.length === 0) return words;
  const one = `(?:${all.map(({ by }) => written(by)).join('|')})(?!\\p{L})`;
  const nameOf = (said: string) => all.find(({ by }) => new RegExp(`^${written(by)}$`, 'iu').test(said))?.name ?? said;
  const inFull = (list: string) => list.replace(new RegExp(`(?<!\\p{L})${one}`, 'giu'), nameOf);
  const ofKind = new RegExp(`(?<!\\p{L})(?:${called})${OF}(${one}(?:${JOINT}${one})*)\\)?`, 'iu');
  const isOfKind = new RegExp(`(?<!\\p{L})(?:${called}|${sold})(?!\\p{L})`, 'iu').test(words);
  const listed = new RegExp(`(?<!\\p{L})${one}(?:${JOINT}${one})+`, 'iu');
  // "Mpaka" is also a border, and "until".
  const common = all.map(({ by }) => by.split(' ')[0] ?? '').filter(isCommonWord);
  const isNamed = (list: string) => textWords(list).some(({ word }) => common.includes(word));
  if (ofKind.test(words)) return words.replace(ofKind, (_, list: string) => inFull(list));
  const [list = ''] = listed.exec(words) ?? [];
  if (list && (isOfKind || isNamed(list))) return words.replace(list, inFull(list));
  if (common.length === 0) return words;
  const alone = common.join('|');
  return words.replace(new RegExp(`^(?:${alone})${HAS_MONEY}|${MONEY_OF}(?:${alone})(?=\\W*$)`, 'iu'), nameOf);
}

/**
 * "Garage za Iringa na Morogoro", "Mpaka, Rusumo au Kasumbalesa?": where money is asked for, suppliers of one kind are called
 * by their town, or by the beginning of their name.
 */
export async function withSuppliersMeant(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const isOrder = hasMoney(words) && !limitsAmount(words);
  // "Garage ya Morogoro tu" below what was spent
  const isOfMoney = OF_MONEY.test(words) || session.conversationMemory.lastAsked?.says.some(isMeasure);
  if (!options.token || isOrder || !isOfMoney || isAnythingOpen(session)) return turn;
  const suppliers = await loadSuppliersForAssistant(options.token).catch((): Rows => []);
  const typed = withoutShortForms(words);
  const named = KINDS.reduce((said, kind) => withNames(said, kind, suppliers), typed);
  return named === typed ? turn : createTurn(named, session, options);
}
