import { fieldText } from '@/core/json/jsonRecord';

import { isTown } from '../../answers/logistics/places';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { costCalledIn } from '../../reading/standingCosts';
import { tellsState } from '../../reading/withoutStory';
import { namesNoBank } from './orderWords';
import { isOfPeople } from './partyPlaces';
import type { Piece } from './pieces';
import { JOINS } from './purposeRuns';

type Pieces = readonly Piece[];

/** "Wanasubiri", "imeisha", "hajafika", "ina hela nyingi": but no "ulinzi", "umeme", "mtandao" or "alignment". */
const SWAHILI_DEED = [
  String.raw`(?:ni|u|a|tu|wa|i|zi|li|ya|ku|ki|vi|pa)me\p{L}{3,}`,
  String.raw`(?:ni|a|tu|wa(?!na(?:ume|wake|funzi))|i|zi|li|ya|ki|vi)na(?:\p{L}{3,})?|kuna|pana`,
  String.raw`(?:ni|a|tu)li\p{L}{3,}|(?:wa|i|zi|li|ya|ki|vi)li\p{L}{4,}`,
  String.raw`(?:ni|a|tu|wa(?!taalamu)|i|zi|li|ya)ta\p{L}{3,}`,
  String.raw`(?!siku(?:kuu|mbi)|hatu[ar]|haki[mk]|hatari)(?:si|hu|ha(?:tu|m|wa|i|zi|li|ya|ku)?)(?:(?:ku|ja|ta)\p{L}{2,}|na)`,
  String.raw`ka(?:wa|tu|ni|m|i|zi|li)?(?:kwam|umi|umw|ugu|farik|pat|fik|anguk|gong|lip|pelek|saidi|kop|rudish)\p{L}+`,
].join('|');
const ENGLISH_DEED = String.raw`(?!need|feed|speed)\p{L}{3,}ed|bought|sold|made|done|broke|went|came|got|spoke|met|saw|heard|told|said|began|left|will|should|must`;
const TELLS_DEED = new RegExp(`^(?:(?=\\p{L}+[aeiou]$)(?:${SWAHILI_DEED})|${ENGLISH_DEED})$`, 'iu');
/** "Jana sikukuona", "kesho nitaleta risiti" are only chat; "tumenunua kufuli" isn't. */
const OF_US = /^(?:ni|tu|u(?=me|na)|si|hu|hatu|ham)(?!(?:me|li|na)\p{L}{0,2}(?:nunu|uz|tengenez|kodi|lip))/iu;

const OF_GOODS = /(?<!\p{L})(?:[ywlz]a|cha|vya|of|for|an?)\s+$/iu;

/** "Agnes Maro yuko hapa, mpe 300k" */
const IS_HERE =
  /(?<!\p{L})(?:yuko|yupo|wako|wapo|ame(?:fika|kuja)|wame(?:fika|kuja)|ana(?:subiri|piga)|wana(?:subiri|piga)|called|waiting|here)(?!\p{L})/iu;
/** "The tyre people called again", "Mpaka wana salio kubwa" */
const SAYS_NOT_WHY =
  /(?<!\p{L})(?:called|phoned|on the phone|(?:a|wa)(?:me|li)(?:ni|tu)?pigi?a(?: simu)?|salio|balance|funds)(?!\p{L})/iu;
/** "Jana nilisahau kuandika: …" is of that day. */
const FORGOT = /sahau|forg[oe]t/i;
/** Of what we paid, it is the day of the payment. */
const WE_BOUGHT =
  /(?<!\p{L})(?:(?:ni|tu)(?:li|me|ka)\p{L}{0,4}(?:nunu|lip)\p{L}+|(?:we|i)(?: have)?(?: \p{L}+){0,9} (?:bought|paid|spent))(?!\p{L})/iu;
/** "Ilifanyika jumamosi", "hela ilipokelewa jana", "it was done on Friday" */
const WAS_DONE =
  /(?<!\p{L})(?:(?:i|zi|li|ya|ki|vi)(?:li|me)(?:sha)?(?:fany|lip|pok|nunu|tengenez|chuku|tole)\p{L}+|(?:hela|pesa|fedha|money|payment|cash|malipo)\s+(?:(?:i|zi|ya)(?:li|me)(?:ingi|fik|j|tok)\p{L}+|came|arrived|landed)|(?:was|were|got)\s+(?:\p{L}+\s+)?(?:done|made|paid|received|bought|repaired|fixed|collected))(?!\p{L})/iu;
const MOVES_MONEY: readonly string[] = ['take', 'give', 'move', 'pay', 'topup', 'transfer', 'withdrawal', 'balance'];
const IS_PAST = /^(?:ni|tu|a|wa|i|zi|li|ka)(?:me|li)\p{L}{2,}|^ka\p{L}{4,}|ed$|^(?:took|taken|paid|sent|gave|given)$/iu;
const IS_WHEN = /^(?:(?:i|zi|li|ya)liku(?:w)?a|it|was|tarehe|ila|lakini|but|date|the)$/i;
/** What may stand in a clause that orders nothing, and what only beside an order: "…, kesho nitaleta risiti". */
const MAY_TELL: readonly Piece['is'][] = ['plain', 'small', 'cost', 'verb', 'name'];
const MAY_TELL_BESIDE: readonly Piece['is'][] = [...MAY_TELL, 'day', 'whole', 'label'];
/** They leave nothing out, and take nothing back. */
const TELLS_WHEN =
  /^(?:ha\p{L}{4,}|(?:ni|tu|wa|a|u)ta\p{L}{3,}|ijayo|ujao|next|bado|later|baadaye|badae|kabla|before)$/iu;

/** "Kibaha wamekataa", "Gurudumu hawana tairi", "operations imefungwa": whoever is out of it neither gives nor gets. */
export const IS_OUT =
  /(?<!\p{L})(?:(?:a|wa|i|zi|li|u)(?:me|li|na)(?:kata[al]|gom|sus|shind(?=wa)|fung(?=(?:a|wa|iwa)(?!\p{L})))\p{L}*|ha(?:wa|i|zi|li)?(?:taki|kubali|wezi|jibu|po|patikani|pokei|uzi|toi|fanyi)(?!\p{L})|ha(?:wa|i|zi|li)?na(?:\s+(?!(?:hela|pesa|fedha|salio|funds?|money|kitu|chochote|mafuta)(?!\p{L}))\p{L}+)|refused?|declined?|closed|shut|unavailable|(?:won|can|did|do|does|is|are)n['’]t)(?!\p{L})/iu;

/** "Fuel float haina kitu": an account without money gives none, while a supplier without money may get some. */
const IS_EMPTY = /(?<!\p{L})(?:ha(?:wa|i|ku)na|(?:i|li)me(?:sha)?isha|empty|(?:has|have) (?:no|nothing))(?!\p{L})/iu;

/** "Boss paid from his own pocket": no account has a part in it. */
const OWN_MONEY =
  /(?<!\p{L})(?:from|out of|kutoka|toka|kwenye)\s+(?:(?:his|her|their|my)\s+(?:own\s+)?(?:pockets?|money)|mfuko\p{L}*\s+(?:w|kw)ake)(?!\p{L})/iu;

const AT_PLACE = /^(?:[ywlz]a|cha|vya|of|for|with|kwa ajili ya|na|and)$/i;

const isDeed = ({ is }: Piece) => is === 'verb' || is === 'topic';

const IS_SOMEWHERE = /^(?:[aiuw]a?(?:ko|po)|[yzl]i?(?:ko|po)|is|are|was|were|broke|stuck)$/i;
/** "Imefika Tunduma": money arrives in accounts, and everything else in towns. */
const MONEY_ARRIVES =
  /^(?:(?:hela|pesa|fedha|money|malipo)\s+)?(?:(?:i|zi|ya)(?:me|li)(?:sha)?fika|arrived)(?!\p{L})/iu;
const WITH_WHOM = /^(?:na|and|with|kwa|to|for|[yzwl]a|cha|of)$/i;

/** "Gari limekwama Tunduma", "the mechanic is in Tunduma": it tells where, and nobody of that town gives or gets anything. */
export function withPlaces(words: string, pieces: Pieces): Pieces {
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  return pieces.map((piece, at) => {
    if (piece.is !== 'name' || !isTown(textOf(piece))) return piece;
    const begin = pieces.findLastIndex(({ is }, index) => index < at && is !== 'small' && is !== 'plain') + 1;
    const before = pieces.slice(begin, at).map(textOf);
    const { account } = piece.named;
    if (account && MONEY_ARRIVES.test(words)) return { ...piece, named: { account } };
    const deed = before.findLastIndex((text) => IS_SOMEWHERE.test(text) || TELLS_DEED.test(text));
    const isThere = deed >= 0 && !before.slice(deed + 1).some((text) => WITH_WHOM.test(text));
    return isThere ? { from: piece.from, to: piece.to, is: 'plain' } : piece;
  });
}

/** "Kwa sababu ya mvua kutoka petty cash Dar": the order goes on. */
const goesOn = (piece: Piece, at: number, pieces: Pieces) =>
  piece.is === 'stop' ||
  (piece.is === 'name' && piece.named.account !== undefined) ||
  (piece.is === 'side' && pieces[at + 1]?.is === 'name');

const idsOf = ({ named }: Extract<Piece, { is: 'name' }>) =>
  Object.values(named)
    .flatMap(({ records }) => records.map(({ row }) => fieldText(row.id)))
    .join();

function clausesOf(words: string, pieces: Pieces): readonly Pieces[] {
  const clauses: Piece[][] = [[]];
  for (const piece of pieces) {
    if (piece.is === 'reason') clauses.push([]);
    clauses.at(-1)?.push(piece);
    // "Hakuna benki ni credit note yao" says two things.
    if (piece.is === 'stop' || (piece.is === 'topic' && namesNoBank(words.slice(piece.from, piece.to))))
      clauses.push([]);
  }
  return clauses.filter((clause) => clause.length > 0);
}

/**
 * What somebody tells beside an order is one piece: "…, mafundi wa AC wanasubiri", "the fridge needs repair". Neither its
 * verbs nor its names are those of the order.
 */
export function withAsides(words: string, pieces: Pieces): Pieces {
  const clauses = clausesOf(words, pieces);
  const has = (clause: Pieces, kind: Piece['is']) => clause.some(({ is }) => is === kind);
  const core = pieces.some(({ is }) => is === 'amount') ? 'amount' : 'whole';
  if (clauses.length < 2 || !(has(pieces, core) || pieces.some(isDeed))) return pieces;
  const textOf = ({ from, to }: Piece) => words.slice(from, to);
  // "Gari T 790 DAW limekwama", but "T 790 DAW imeisha bima"
  const isOfTrucks = pieces.some(
    (piece) => piece.is === 'cost' || (piece.is === 'topic' && ['monthly', 'debt'].includes(piece.topic)),
  );

  /** "Withdraw 420k, the fridge was repaired on Friday": the money goes out today. */
  const isDoneNow = pieces.some(
    (piece) =>
      (piece.is === 'topic' && MOVES_MONEY.includes(piece.topic)) ||
      (piece.is === 'verb' && MOVES_MONEY.includes(piece.sense) && !IS_PAST.test(textOf(piece))),
  );

  /** "Fundi anasubiri" is about a man, and not about the shop that has the word in its name; "Mpaka needs money" is. */
  function isSomebody(piece: Piece, next: Piece | undefined, before: Piece | undefined): boolean {
    // "Wana salio kubwa kuliko Ulinzi"
    if (piece.is !== 'name' || /(?<!\p{L})(?:kuliko|than)\s+$/iu.test(words.slice(0, piece.from))) return false;
    // "Nina bili ya Mizani Weighbridge Agents": of a truck's cost, nobody else would be its supplier.
    const isSupplier = ({ named }: Extract<Piece, { is: 'name' }>) => (named.supplier?.doubt ?? 2) < 1;
    const isOnlySupplier =
      isOfTrucks &&
      isSupplier(piece) &&
      pieces.every((other) => other === piece || other.is !== 'name' || !isSupplier(other));
    if (isOnlySupplier) return true;
    // "Rusumo wana nyingi kuliko Mpaka, hamishia Mpaka 3m" names them once more where they belong.
    const isNamedAgain = pieces.some(
      (other) => other.from > piece.to && other.is === 'name' && idsOf(other) === idsOf(piece),
    );
    if (isNamedAgain) return false;
    // "Inatolewa na Ulinzi Escort Services", "salio la Bima Salama ni kubwa mno"
    const isDoer = /\p{L}{3}wa\s+na\s+$/iu.test(words.slice(0, piece.from));
    const hasFunds =
      /(?:salio|balance|funds|hela)\s+(?:la|ya|za|of)\s+$/i.test(words.slice(0, piece.from)) ||
      /^\s+(?:kuna|wana|ina|has|have)\s+(?:a\s+)?(?:salio|hela|pesa|fedha|money|funds|balance)(?!\p{L})/iu.test(
        words.slice(piece.to),
      );
    // "Ofisi ya Tunduma", "gari limekwama Morogoro"
    const isPlace = before && ((before.is === 'small' && AT_PLACE.test(textOf(before))) || isTown(textOf(piece)));
    if (isPlace && !isDoer && !hasFunds) return false;
    const { driver: _, ...named } = piece.named;
    return (
      Object.values(named).some(({ doubt }) => doubt < 2) || (next !== undefined && isOfPeople(words.slice(next.from)))
    );
  }

  function isAside(clause: Pieces, said: Pieces, text: string): boolean {
    if (clause[0]?.is === 'reason' || OWN_MONEY.test(text)) return true;
    const isBeside = clauses.some((each) => each !== clause && each.some(isDeed));
    // "Frank Mtui 300000, ameleta jana", "…, zimeingia Kilimo"
    const isOfAccount = said.some((piece) => piece.is === 'name' && piece.named.account !== undefined);
    // "…, mpishi amenunua gesi"
    const isOrder = said.some((piece) => isDeed(piece) && !(piece.is === 'verb' && piece.sense === 'spend'));
    if (said.some(isDeed) && (said.length === 1 || (isOrder && !isBeside) || isOfAccount)) return false;
    // "The printer has no toner", but "sio leo", "subiri"
    const isOfSubject = (piece: Piece) => said.slice(0, said.indexOf(piece)).some(({ is }) => is === 'plain');
    const mayTell = (piece: Piece) =>
      // "Weighbridge za 816 na 476 tumeshazilipa, clear zote" tells which.
      (isBeside && piece.is === 'truck' && !isOfTrucks && costCalledIn(text) === '') ||
      (isBeside ? MAY_TELL_BESIDE : MAY_TELL).includes(piece.is) ||
      (isBeside && piece.is === 'topic' && piece.topic === 'balance') ||
      (isBeside && piece.is === 'turn' && (TELLS_WHEN.test(textOf(piece)) || isOfSubject(piece)));
    // "…, ilikuwa jana" is the day of the order.
    const telling = said.filter((piece) => piece.is !== 'day' && !IS_WHEN.test(textOf(piece)));
    // "Nyama ya sikukuu": a noun follows, whatever it looks like.
    const isNoun = (piece: Piece) => OF_GOODS.test(words.slice(0, piece.from));
    const tells =
      telling.some((piece) => TELLS_DEED.test(textOf(piece)) && !isNoun(piece)) ||
      (telling.length > 0 && (tellsState(text) || IS_OUT.test(text)));
    return tells && said.every(mayTell);
  }

  return clauses.flatMap((clause) => {
    const isReason = clause[0]?.is === 'reason';
    const end = clause.findIndex(isReason ? goesOn : ({ is }) => is === 'stop');
    const said = clause.slice(isReason ? 1 : 0, end < 0 ? undefined : end);
    const [begin, last] = [said[0], said.at(-1)];
    const text = words.slice(begin?.from, last?.to);
    if (!begin || !last || has(clause, core) || !isAside(clause, said, text)) return clause;
    const isChat = said.some((piece) => TELLS_DEED.test(textOf(piece)) && OF_US.test(textOf(piece)));
    const spokenOf = isReason ? [] : said.filter((piece, index) => isSomebody(piece, said[index + 1], said[index - 1]));
    const areAccounts = spokenOf.every((piece) => piece.is === 'name' && piece.named.account !== undefined);
    const isOut = spokenOf.length > 0 && (IS_OUT.test(text) || (areAccounts && IS_EMPTY.test(text)));
    const people = isOut ? [] : spokenOf;
    const isNamed = (piece: Piece) => piece.is === 'name' && Object.values(piece.named).some(({ doubt }) => doubt < 2);
    const hasGoods = said.some(
      (piece) => !isNamed(piece) && !people.includes(piece) && textOf(piece).split(/\s+/).some(isOrdinaryWord),
    );
    // "Hakuna benki hapo" says which way the money goes, and not why.
    const isOfWay = said.some((piece) => piece.is === 'label' && ['account', 'supplier'].includes(piece.sort));
    const tells =
      isOut || isOfWay || SAYS_NOT_WHY.test(text)
        ? null
        : hasGoods
          ? 'goods'
          : isChat || IS_HERE.test(text)
            ? null
            : 'reason';
    // "Rusumo wamebakiwa na nyingi": whoever is spoken of may have a part in the order.
    const told = said.reduce<Piece[]>((found, piece) => {
      const before = found.at(-1);
      // "The Mkuki in Chalinze is nearly out"
      // "It landed in QIM dollars yesterday"
      const isOfMoney =
        piece.is === 'day' &&
        (FORGOT.test(text) ||
          said.some((each) => each.is === 'name' && each.named.account !== undefined) ||
          // "Ijumaa tuliwanunulia chakula, ikafika laki nne"
          (pieces.filter(({ is }) => is === 'day').length === 1 &&
            (WE_BOUGHT.test(text) || (WAS_DONE.test(text) && !isDoneNow))));
      // "Owner Frank Mtui sold maize"
      const isLabel = piece.is === 'label' && people.some((each) => each === said[said.indexOf(piece) + 1]);
      if (
        people.includes(piece) ||
        isOfMoney ||
        isLabel ||
        (piece.is === 'small' && !before && JOINS.test(textOf(piece)))
      )
        found.push(piece);
      else if (before?.is === 'aside') found[found.length - 1] = { ...before, to: piece.to };
      else found.push({ from: piece.from, to: piece.to, is: 'aside', tells });
      return found;
    }, []);
    return [...told, ...clause.slice(end < 0 ? clause.length : end)];
  });
}
