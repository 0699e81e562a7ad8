import { FROM_THEIR_FUNDS } from '@/assistant/imports/payers/fundsSaid';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { KIND_OF_ALL, OF_DAY, PAID_BY, POST_ALL, TRUCK_OF_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { lacksTruck } from '@/assistant/imports/whole-file/setForAll';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { costPlacesIn } from '../../uploads/told/costPlaces';
import type { Fact, Told } from '../../uploads/told/fact';
import { isTownAlone } from '../../uploads/told/whereabouts';
import type { ExpenseImportSession } from '../importTypes';
import { areOneBill } from './billTold';
import { thoseThatSay } from './line';
import { linesOf } from './linesTold';
import { NAMES_OTHERS } from './othersTold';
import { isOfLine, kindOfLine } from './partsOfLine';
import { paysFromFunds } from './paymentOfLine';
import { whatListIs } from './whatListIs';

/** What was done with money */
const SPENT =
  /(?<!\p{L})(?:\p{L}{1,2}(?:li|me)(?:sha)?(?:wa|m|zi|ya|i)?(?:to[ak]a?|lip[aw]a?|p[ae]w?a?|chukua|tumi[ak]a?|nunua)|gave|given|paid|spent|took|taken|bought)(?!\p{L})/iu;

/** "Charge it to our balance with them", "ilipwe na salio tulilonalo pale"; "wana salio letu" only says that they have it. */
const TAKES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|tu|wa)?(?:to[aek]|kat[ae]|tumi[ae]|chuku[ae]|lip[ae]|lipwe|katwe|tolewe|toke|tumike|lipiwe)|kutoka|
      (?:(?:i|zi)(?:me|li))(?:lipwa|katwa|toka|tolewa)|charge|put|use|take|taken|deduct|pay|paid|from|off|out of|against
    )(?!\p{L})
  `,
  'iu',
);

/** "Expenses za border leo" only says what the list is; "gharama za border ni za leo" tells of some. */
const CALLS_LIST = /(?<!\p{L})(?:gharama|matumizi|expenses?|costs?)(?:\s+(?:[yz]a|of|for|the))*\s+$/iu;
const TELLS_OF = /^\s+(?:ni|zilikuwa|are|were)(?!\p{L})/iu;
const isTitle = ({ from, to }: Fact, words: string) =>
  CALLS_LIST.test(words.slice(0, from)) && !TELLS_OF.test(words.slice(to));

/**
 * "Tunduma till paid": an account that the readers of payments don't know by these words is called by its name, and so it is where
 * a kind stands beside it, which is none that it alone has paid.
 */
function payerSaid(payer: Fact, words: string, { payers = [] }: ExpenseImportSession, isOfKind: boolean): string {
  const isRead = !isOfKind && (payers.length === 0 || payerPlacesIn(words, payers).length > 0);
  const [account, another] = payer.is === 'party' ? (payer.named.account?.records ?? []) : [];
  return isRead || !account || another ? words : `kutoka ${account.label}`;
}

/** "Matumizi ya wiki ya tar 14": a week is called by its first day, and no line by that. */
const OF_PERIOD =
  /(?<!\p{L})(?:wiki|mwezi|week|month)\s+(?:(?:ya|wa|of|the|from|kuanzia|iliyoanza|starting|beginning)\s+)*$/iu;

const SEVERAL = /(?<!\p{L})(?:zote|wote|all)(?!\p{L})/iu;

/** The clause in which a fact stands, without it: what names lines there is said of these alone. */
function besides({ from, to }: Fact, words: string): string {
  const before =
    words
      .slice(0, from)
      .split(/[,;.]\s/)
      .at(-1) ?? '';
  const [behind = ''] = words.slice(to).split(/[,;.](?:\s|$)/);
  return `${before} ${behind}`;
}

/**
 * "Matumizi ya T 402 DAB Zambia, petty cash Tunduma imelipa", "nilitoa hizi hela jana": the truck, the kind, the account and the
 * day of a whole list, where its lines have none. What the list is called names none of its lines.
 */
export function wholeListTold(told: Told, words: string, open: ExpenseImportSession): readonly string[] | null {
  const lines = linesOf(told.facts, open).filter(({ row }) => row.file.doubt !== 'sum');
  // "Posho ya leo", where all of them are that, and "Frank amerudisha hesabu", where he has driven for all of them
  const isOfAll = (fact: Fact) =>
    (['cost', 'truck', 'day'].includes(fact.is) || (fact.is === 'party' && !fact.named.account)) &&
    lines.every(({ row, line }) => isOfLine(fact, row, line));
  // "Fuel form ya leo": what all of them are is no account, though one is called so.
  const isTheirKind = ({ is, from, to }: Fact) => {
    const said = words.slice(from, to);
    const [cost] = costPlacesIn(said);
    const kinds = new Set(lines.flatMap(({ row }) => kindOfLine(row) ?? []));
    return is !== 'line' && cost?.said === said && kinds.size === 1 && kinds.has(cost.kind);
  };
  const isPayment = [SPENT, TAKES].some((said) => said.test(words));
  // "Diesel za card Tunduma", of a list of that town's station, and "clearance ya Mpaka Tunduma", of Mpaka's list, name no till.
  const isTheirTown = (fact: Fact) =>
    isTownAlone(fact) &&
    lines.every(
      ({ row: { supplierId, supplierLabel = '' } }) =>
        (supplierId && !isPayment) ||
        supplierLabel.toLowerCase().includes(words.slice(fact.from, fact.to).toLowerCase()),
    );
  const titles = told.facts.filter((fact) => ['cost', 'day'].includes(fact.is) && isTitle(fact, words));
  const isName = (fact: Fact) => fact.is === 'cost' && titles.includes(fact);
  const is = whatListIs(told, words, lines);
  // "Tutalipa kesho": what is owed has no cost's day there.
  const isOwed = told.facts.some((fact) => fact.is === 'owed');
  const isToCome = (fact: Fact) => isOwed && fact.is === 'day' && fact.day > businessDay();
  const isSettled = (fact: Fact) =>
    isToCome(fact) ||
    (fact.is === 'day' && OF_PERIOD.test(words.slice(0, fact.from))) ||
    isOfAll(fact) ||
    isTheirKind(fact) ||
    isTheirTown(fact) ||
    isName(fact) ||
    is.settled.includes(fact);
  const facts = told.facts.filter((fact) => fact.isDenied || !isSettled(fact));
  const ofList = [...(is.truck ? [TRUCK_OF_ALL + is.truck] : []), ...(is.kind ? [KIND_OF_ALL + is.kind] : [])];
  const [day, otherDay] = facts.filter(({ is }) => is === 'day');
  const [payer, otherPayer] = facts.filter(({ is }) => is === 'party');
  const isOfFunds = !payer && TAKES.test(words) && lines.every(({ row }) => paysFromFunds(told.facts, words, row));
  const isOnly = facts.every(
    // "Toa fuel float" takes it from there.
    (fact) =>
      !fact.isDenied &&
      (['day', 'party', 'paid', 'owed', 'funds'].includes(fact.is) ||
        (fact.is === 'out' && fact.mayPay && (payer ?? isOfFunds))),
  );
  // What names neither its truck nor its seller is no bill, though all of it is of one day.
  const isBill = areOneBill(lines) && !lines.every(({ row }) => lacksTruck(row) && !row.supplierId);
  if (lines.length < 2 || isBill || !isOnly || otherDay || otherPayer) return null;
  // "Brake tutalipa baadaye" says nothing of the others.
  if ((isOfFunds || isOwed) && thoseThatSay(words, lines).length > 0) return null;
  // "Fundi tumempa nusu, iliyobaki bado" is said of his bill.
  if (isOwed && NAMES_OTHERS.test(words)) return null;
  if (isOfFunds && !isOwed) return [...ofList, PAID_BY + FROM_THEIR_FUNDS];
  if (facts.length === 0 && told.facts.length > 0) return ofList.length > 0 ? ofList : [POST_ALL];
  // "Mafuta tutalipa baadaye"
  if (isOwed) return payer || day ? null : [...ofList, `${PAID_BY}ni deni`];
  if (!(day ?? payer)) return null;
  if (payer?.is === 'party' && !payer.named.account) return null;
  const areUndated = lines.every(({ row: { file } }) => file.isUndated && file.doubt === 'no day');
  // "Posho ya sikukuu, tarehe 30/12", of allowances
  const isNamed = titles.length + ofList.length > 0 || told.facts.some((fact) => fact.is === 'cost' && isOfAll(fact));
  if (day && (!areUndated || !(payer ?? (isNamed || SPENT.test(words))))) return null;
  const named = payer ? thoseThatSay(besides(payer, words), lines) : [];
  // "Kazi zake zote": a word of one line names none where all are spoken of.
  if (named.length > (SEVERAL.test(words) ? 1 : 0)) return null;
  return [
    ...ofList,
    ...(day?.is === 'day' ? [OF_DAY + day.day] : []),
    ...(payer ? [PAID_BY + payerSaid(payer, words, open, is.kind !== undefined)] : []),
  ];
}
