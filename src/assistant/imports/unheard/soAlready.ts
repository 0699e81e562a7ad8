import { HAVE_NO_TRUCK, isOfficeCost, saysOffice } from '@/assistant/imports/cost-kinds/officeCosts';
import { type ExpenseImportRow, type ExpenseImportSession, writtenFigures } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { barely } from '@/assistant/language/phrases';
import { amountsInDigits } from '@/assistant/reading/amounts-days/namedAmounts';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { wrapped } from '@/core/text/wrapped';

const ELSEWHERE = '(?:stoo?|store|stock|ghala\\p{L}*|warehouse|ofisi(?:ni)?|office)';
/** "Sio za store", "hazikwenda stoo", "none for stock" */
const NOT_ELSEWHERE = new RegExp(
  String.raw`(?<!\p{L})(?:si|sio|siyo|not|none|never|wala|ha(?:i|zi|ya|li|ku)\p{L}+)\s+(?:(?:[yzwl]a|kwa|kwenye|katika|for|to|the|our|in|into|kuweka)\s+)*${ELSEWHERE}(?:\s+(?:hizi|hii|hizo|hiyo|yetu))?(?!\p{L})`,
  'iu',
);

/** "Ikatwe kwenye dola zetu", "kwa dola" */
const IN_DOLLARS =
  /^\W*(?:(?:ni|iwe|i?kat(?:a|e|we)|itoke|it['’]?s|take|paid|off|out|of|from|in|kwa|kwenye|toka|kutoka|za|ya|the|our|hizo|zile)\s+)*(?:dola|dollars?|usd)(?:\s+(?:zetu|tu|hizo|kwao))*\W*$/iu;

/** "Ilishaandikwa", "is already booked", "tayari ipo" */
const IS_BOOKED =
  /(?<!\p{L})(?:already|tayari|(?:i|zi|ya)(?:me|li)sha\p{L}+|tu(?:me|li)sha(?:andik|wek|rekod|ingiz|post)\p{L}+)(?!\p{L})/iu;
const figuresIn = (text: string): readonly string[] => text.replace(/(?<=\d),(?=\d)/g, '').match(/\d{3,}/g) ?? [];

/** "Ile 2m wanayosema wamepokea": money that somebody has got is no cost, whether its row was read or not. */
const IS_RECEIVED = /(?<!\p{L})(?:\p{L}{0,8}poke(?:a|wa|lewa)|received|got)(?!\p{L})/iu;

/** "Iliyopokelewa tarehe 30 imetoka HARBO operations": where money came from that the file has received */
const CAME_FROM = new RegExp(
  wrapped`
    ^\W*(?:(?:ile|hiyo|hela|pesa|float|cash|the|money)\s+)*(?:(?:ili|tuli|wali)yo\p{L}{0,2}(?:poke|ingi)\p{L}*|received|that came in)(?!\p{L})
    [^,;.]*(?<!\p{L})(?:\p{L}*tok[ae]|from)(?!\p{L})
  `,
  'iu',
);

/** Where the money came from that a till has received says nothing of who has paid its costs. */
export function withoutReceivedFrom(words: string, { credits = [] }: ExpenseImportSession): string {
  const clauses = words.split(/(?<=[,;.])\s+/);
  const others = clauses.filter((clause) => /\d{4}/.test(clause) || !CAME_FROM.test(clause));
  return credits.length > 0 && others.length < clauses.length ? withoutEnd(others.join(' ')) : words;
}

/** "Hiyo float 6000 ilishaandikwa, iache": money that the file has received is no line, and is booked with none. */
function ofReceived({ credits = [], rows }: ExpenseImportSession): (clause: string) => boolean {
  const received = credits.map((credit) => figuresIn(credit).at(-1));
  const sums = rows.flatMap(({ file, dollars }) => [file.total, dollars?.total].map(String));
  return (clause) => {
    const [figure, another] = figuresIn(amountsInDigits(clause));
    const isReceived = figure !== undefined && (received.includes(figure) || IS_RECEIVED.test(clause));
    const isOfIt = isReceived && !another && !sums.includes(figure);
    return isOfIt && (leaves(clause) || IS_BOOKED.test(clause));
  };
}

const SELLER =
  '(?:supplier|msambazaji|muuzaji|seller|vendor|kituo|sheli|station|garage|gereji|duka|shop)(?:\\s+(?:h[iu][cyl]?h?[oi]|huyo|hilo|yake|wake))?';
/** "Acha bila supplier", "hicho kituo hatuna", "we don't have that station" */
const NO_SELLER = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:bila|without|no|hakuna|usi(?:i|zi)?weke)\s+(?:(?:jina\s+la|an?|any|the|name\s+of)\s+)*${SELLER}|
      ${SELLER}\s+(?:hakuna|hatuna|ha(?:yu|ki|li|i)(?:po|mo|ko)|none|(?:is\s+not|isn['’]?t)\s+in)|
      do(?:\s+not|n['’]?t)\s+have\s+(?:(?:that|this|such|an?|the)\s+)*${SELLER}
    )(?!\p{L})
  `,
  'iu',
);
/** "…, acha wazi" */
const LEAVES_BLANK =
  /^\W*(?:(?:i|pa)?ach[ae]|weka|leave)(?:\s+(?:it|that|hapo|tu|hivyo))*\s+(?:wazi|tupu|hivyo(?:\s?hivyo)?|blank|empty|open)\W*$/iu;

/** "Usibadilishe rate", "the pump receipt says the same": each line stays as it is. */
const STAYS_SO = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|but|ila|lakini)\s+)?(?:usi(?:i|zi)?(?:badili\p{L}*|guse)|(?:don['’]?t|do not)\s+(?:change|touch))(?:\s+\p{L}+){0,3}\W*$|
    (?<!\p{L})(?:says?|shows?|inasema|inaonyesha|zinasema|imeandikwa|matches|agrees?)\s+
    (?:(?:the|exactly)\s+)*(?:same(?:\s+thing)?|hivyo\s?hivyo|vile\s?vile|kiasi\s+hicho\s?hicho)\W*$
  `,
  'iu',
);
/** "Iwe line moja", of a single one */
const IS_ONE =
  /(?<!\p{L})(?:(?:ni|iwe|ziwe|weka|kama)\s+(?:(?:kama|kwenye)\s+)?(?:line|mstari|gharama|kazi)\s+m?moja|(?:as|make it|just)\s+(?:one|a single)\s+(?:line|cost|entry))(?!\p{L})/iu;
/** "Chenji 7,200 amerudisha": what was handed over and came back is no part of what was paid. */
const CAME_BACK =
  /(?<!\p{L})(?:chen(?:ji|chi|j)|the change)(?!\p{L}).*(?<!\p{L})(?:\p{L}*(?:rud|rejesh)\p{L}+|back|returned)(?!\p{L})/iu;

const THOUSAND = 1000;
const DENIES_SUM = /^\W*(?:si|sio|siyo|not)\s+(?:(?:ile|hiyo|the)\s+)?(\d[\d,]*)(?![\d.]|\s*(?:lita|lit))/iu;
/** "Hiyo 742 ndio yenyewe, sio 750 aliyopewa dereva": no line has that. */
function deniesOthersSum(clause: string, rows: readonly ExpenseImportRow[]): boolean {
  const [, figure] = DENIES_SUM.exec(clause) ?? [];
  const sum = Number(figure?.replaceAll(',', ''));
  const isOfLine = (row: ExpenseImportRow) => {
    const { total, qty } = writtenFigures(row);
    return [total, Math.trunc(total / THOUSAND), qty].includes(sum);
  };
  return figure !== undefined && !rows.some(isOfLine);
}

const withoutEnd = (clause: string) => clause.replace(/[,;.]$/, '');

/** "…, iache" tells no more of it. */
const ONLY_LEAVES = barely(
  'iache, ziache, iache tu, usiiweke, usiipost, usiihesabu, iruke, itoe, leave it, leave it out, skip it, ignore it, tayari ipo, ipo tayari',
);

/** "…, nitauliza benki kesho": what its user will do about it */
const WILL_ASK = /^\W*(?:(?:ni|tu)ta\p{L}{3,}|(?:i|we)(?:['’]ll| will))\s[^\d]*$/iu;

/** "Post them on those dates", "ziweke kwa tarehe zake" */
const ON_OWN_DAYS =
  /\s+(?:(?:on|with|under|at)\s+(?:(?:those|these|their|the|same|own|its)\s+)+(?:dates?|days?)|kwa\s+(?:tarehe|siku)\s+(?:z(?:ake|ao|ile|ilizopo)|hiz[oi])(?:\s?(?:zile|hizo|hizi))?)(?!\p{L})(?=\W*(?:$|[,;.]))/iu;

/** "Ni 281", of the truck whose number it is */
const ONLY_DIGITS = /^\W*(?:(?:gari|lori|truck|namba)\s+)?(?:ni|is|it['’]?s)\s+(?:ya\s+)?(\d{3})\W*$/i;

/** "Hizo mpya za magari", "the new ones for the trucks" */
const OF_TRUCKS =
  /(?<=(?<!\p{L})(?:hizo|hizi|hiyo|zile|zote|those|these|ones|all)(?:\s+(?:mpya|zote|new))?)\s+(?:[yz]a|for|of)\s+(?:the\s+)?(?:ma?gari|ma?lori|trucks?)(?!\p{L})(?!\s*\d)/giu;

const BETWEEN_NAMES = /^\s+(?:na|and|&)\s+$/iu;

/** "Cash book ya Dar na Tunduma", of lines that were paid from these two tills: it is what the list is. */
function namesTheirTills(clause: string, { rows, payers = [] }: ExpenseImportSession): boolean {
  const [one, other] = payerPlacesIn(clause, payers);
  const areNamed = one && other && BETWEEN_NAMES.test(clause.slice(one.to, other.from));
  const paid = new Set(rows.map(({ paidBy }) => paidBy?.id));
  return Boolean(areNamed) && paid.size === 2 && [one, other].every((place) => paid.has(place?.payer.id));
}

/**
 * What a truck has cost was bought for no store and no office, what a supplier holds pays dollars in dollars, each line has
 * its own day, and some have no supplier: that is so already.
 */
export function withoutWhatIsSo(typed: string, open: ExpenseImportSession): string {
  const { rows } = open;
  const areOfTrucks = rows.every(({ file }) => plateOfLine(file) !== '');
  const isOpen = ({ status, isSkipped }: ExpenseImportRow) => status !== 'posted_ok' && !isSkipped;
  const areLeftOfTrucks = rows.every((row) => !isOpen(row) || plateOfLine(row.file) !== '');
  const named = areLeftOfTrucks ? typed.replace(OF_TRUCKS, '') : typed;
  const words = rows.some(({ file }) => file.isUndated) ? named : named.replace(ON_OWN_DAYS, '');
  const areInDollars = rows.every(({ dollars, paidBy }) => dollars && paidBy?.isFunds);
  const haveNoSeller = rows.every(({ supplierId }) => !supplierId);
  const lacksSeller = (clause: string) => haveNoSeller && NO_SELLER.test(clause) && !/\d/.test(clause);
  const areOfOffice = rows.every((row) => !isOpen(row) || isOfficeCost(row));
  // Beside those of trucks, too
  const haveNoTruck =
    rows.some(isOfficeCost) && rows.every((row) => !isOpen(row) || plateOfLine(row.file) !== '' || isOfficeCost(row));
  const [first] = rows;
  const ownTruck = rows.length === 1 && first ? /\d{3}/.exec(plateOfLine(first.file))?.[0] : undefined;
  const isSo = (clause: string) =>
    (ownTruck !== undefined && ownTruck === ONLY_DIGITS.exec(clause)?.[1]) ||
    (areOfOffice && saysOffice(clause) && !/\d/.test(clause)) ||
    (haveNoTruck && HAVE_NO_TRUCK.test(clause) && !/\d/.test(clause)) ||
    (areOfTrucks && NOT_ELSEWHERE.test(clause) && !/\d/.test(clause)) ||
    (areInDollars && IN_DOLLARS.test(clause)) ||
    (rows.length === 1 && IS_ONE.test(clause) && !/\d/.test(clause)) ||
    [STAYS_SO, CAME_BACK].some((says) => says.test(clause)) ||
    (rows.length === 1 && deniesOthersSum(clause, rows)) ||
    namesTheirTills(clause, open) ||
    lacksSeller(clause);
  const isReceived = ofReceived(open);
  const clauses = words.split(/(?<=[,;.])\s+/);
  const others = clauses.filter((clause, at) => {
    const before = clauses[at - 1] ?? '';
    const isMoreOfIt = ONLY_LEAVES.test(withoutEnd(clause)) || WILL_ASK.test(clause);
    const isOfReceived = isReceived(clause) || (isMoreOfIt && isReceived(before));
    const isBlank = LEAVES_BLANK.test(clause) && lacksSeller(before);
    return !isOfReceived && !isBlank && !isSo(withoutEnd(clause));
  });
  return others.length < clauses.length ? withoutEnd(others.join(' ')) : words;
}
