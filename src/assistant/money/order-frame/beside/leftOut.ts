import { LEAVES_OUT as LEAVES_WORD } from '@/assistant/reading/left-out/leavesOut';
import { wrapped } from '@/core/text/wrapped';
import type { Piece } from '../pieces';
import { asSmall, isCost, isLabelOfTruck, type Pieces, type TextOf } from './pieceKinds';

const DENIES = /^(?:sio|siyo|si|wala|not)$/i;
const INTRODUCES = /^(?:[ykwlz]?wa|[ylz]a|cha|vya|kwa ajili ya|an?|the|for|of)$/i;
/** "Sio ya chai ni ya maji" */
const BUT_IS = /^(?:ni|ile|bali|iwe)$/i;
/** What an order tells once, whatever else it says that it isn't. */
const TOLD_ONCE: readonly Piece['is'][] = ['amount', 'day', 'month', 'method'];
const IS_KIND: readonly Piece['is'][] = ['plain', 'cost', 'topic', 'label'];

/** "Ni ya kwake binafsi, sio ya gari", "sio ya mwezi huu, ile ya mwezi wa tisa": what it isn't says nothing of what it is. */
export function withoutContrast(pieces: Pieces, textOf: TextOf): Pieces {
  const denied = pieces.flatMap((piece, at) => {
    if (piece.is !== 'turn' || !DENIES.test(textOf(piece))) return [];
    const end = pieces.findIndex((each, index) => index > at && (each.is === 'stop' || BUT_IS.test(textOf(each))));
    const run = pieces.slice(at, end < 0 ? undefined : end);
    const [first, ...more] = run.filter(({ is }) => is !== 'small').slice(1);
    const isToldElse = ({ is }: Piece) =>
      TOLD_ONCE.includes(is) && pieces.some((each) => each.is === is && !run.includes(each));
    const isIntroduced = first?.is === 'topic' || INTRODUCES.test(textOf(run[1]));
    const says = first ? [first, ...more] : [];
    const isContrast = says.every(isToldElse) || (isIntroduced && says.every(({ is }) => IS_KIND.includes(is)));
    return says.length > 0 && isContrast ? run : [];
  });
  return pieces.map((piece) => (denied.includes(piece) ? asSmall(piece) : piece));
}

const LEAVES_OUT =
  /^(?:isipokuwa|ispokuwa|kasoro|bila|ila|lakini|but|except|excluding|without|minus|acha|leave|skip|uki(?:ondo|ach|to)a|usi\p{L}+|wala|not|sio|siyo)$/iu;

/** "Isipokuwa T 879 DTL na T 676 DLG": these trucks take no part. */
export function withTrucksLeftOut(pieces: Pieces, textOf: TextOf): Pieces {
  let isOut = false;
  return pieces.map((piece, at) => {
    const leaves = LEAVES_OUT.test(textOf(piece));
    if (leaves || piece.is === 'turn' || piece.is === 'denial') {
      const next = pieces.slice(at + 1).find(({ is }) => !['turn', 'denial', 'label', 'small'].includes(is));
      isOut = leaves && next?.is === 'truck';
      return isOut ? asSmall(piece) : piece;
    }
    if (piece.is === 'truck' && isOut) return { ...piece, is: 'leftOut' };
    isOut &&= piece.is === 'small' || piece.is === 'stop' || isLabelOfTruck(piece);
    return piece;
  });
}

/** Behind what an order leaves as it is. In a reply, "ibaki" may also keep it in the summary. */
const STAYS = new RegExp(
  wrapped`
    ^\s+(?:(?:one|ones|yake)\s+)?(?:
      stays?|remains?|waits?|(?:can|must|should|will|to)\s+(?:stay|remain|wait)|
      (?:i|zi|li|ya)(?:ta)?(?:baki|subiri|ngoj[ae])|(?:i|zi|li|ya)?ach(?:e|we)|usi\p{L}+(?=\s*(?:$|[,.;!]))
    )(?!\p{L})
  `,
  'iu',
);
/** "Lipa ya August, ya October bado": in a list, "bado" would be about all of it. */
const NOT_YET = /^\s+(?:(?:one|yake)\s+)?(?:(?:ni|is)\s+)?(?:bado|not yet)(?=\s*(?:$|[,.;!]))/i;
const BEGINS_WITH_IT =
  /[,;]\s*(?:(?:ila|lakini|but)\s+)?(?:ile\s+ya|ya|the)\s+(?:mwezi\s+(?:wa\s+)?)?[\p{L}\d]+(?:\s+na\s+(?:moja|mbili))?$/iu;
/** "Leave the October one", "acha ya october" */
const LEAVES = new RegExp(String.raw`(?<!\p{L})${LEAVES_WORD}\s+(?:(?:[yz]a|ile|zile|the|that)\s+)*$`, 'iu');
/** Of what stays, an order may say how or until when; whatever else it says there may be about the others. */
const SAYS_HOW: readonly Piece['is'][] = ['small', 'plain', 'day', 'turn', 'cost', 'label'];

/**
 * "Pay the August insurance, October one stays": behind what is to be paid, this isn't. Where it doesn't say which others
 * are, it turns the order round.
 */
export function withoutStaying(words: string, pieces: Pieces): Pieces {
  const pays = pieces.findIndex((piece) => piece.is === 'verb' && piece.sense === 'pay');
  const staying = pieces.flatMap((piece, at) => {
    if (pays < 0 || at < pays || (piece.is !== 'month' && piece.is !== 'truck')) return [];
    const leaves = piece.is === 'month' ? LEAVES.exec(words.slice(0, piece.from)) : null;
    const behind = words.slice(piece.to);
    const isNotYet = piece.is === 'month' && NOT_YET.test(behind) && BEGINS_WITH_IT.test(words.slice(0, piece.to));
    if (!leaves && !isNotYet && !STAYS.test(behind)) return [];
    const end = pieces.findIndex(({ is }, index) => index > at && is === 'stop');
    const told = pieces.slice(at + 1, end < 0 ? undefined : end);
    const isAlone = told.every((each) => SAYS_HOW.includes(each.is) || isCost(each));
    return { piece, isAlone, from: leaves?.index ?? piece.from, to: told.at(-1)?.to ?? piece.to };
  });
  const isSame = (piece: Piece) =>
    piece.is === 'month' && staying.some((each) => each.piece.is === 'month' && each.piece.month === piece.month);
  const hasOthers = pieces.some((piece) => piece.is === 'month' && !isSame(piece));
  return pieces.map((piece) => {
    const stays = staying.find((each) => each.piece === piece);
    if (stays && (!stays.isAlone || (piece.is === 'month' && !hasOthers)))
      return { from: piece.from, to: piece.to, is: 'turn' };
    if (stays && piece.is === 'truck') return { ...piece, is: 'leftOut' };
    const isTold = staying.some(({ isAlone, from, to }) => isAlone && from <= piece.from && piece.to <= to);
    return isTold || isSame(piece) ? asSmall(piece) : piece;
  });
}
