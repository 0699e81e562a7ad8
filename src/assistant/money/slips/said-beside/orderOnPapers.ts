import { chosenFit } from '@/assistant/money/order-frame/chosenFit';
import type { Meaning, OrderInPieces, Piece } from '@/assistant/money/order-frame/pieces';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { type NamedRecord, readRecordNames } from '@/assistant/money/order-frame/recordNames';
import type { SlipTaker } from '@/assistant/money/slips/fillDraft';
import { asMeant } from '@/assistant/reading/moneyWords';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';

/** Somebody whom papers name, and on which side of the money he stands. */
export interface PartyOnPapers {
  readonly sort: 'owner' | 'supplier';
  readonly side?: 'from' | 'to';
  readonly name: string;
}

/** Any will do: what was paid, the slips know. */
export const ANY_AMOUNT = 100_000;
const SIDES = { from: 'kutoka', to: 'kwenda' } as const;

/** As words of an order would say it */
export const inWords = (parties: readonly PartyOnPapers[]) =>
  parties.map(({ sort, side, name }) => ` ${side ? SIDES[side] : sort} ${name}`).join('');

/** An order with more pieces behind its words: what they mean is known, and nobody reads them again. */
function withPieces(order: OrderInPieces, more: readonly (readonly [text: string, meaning: Meaning])[]): OrderInPieces {
  let { words } = order;
  const pieces: Piece[] = [...order.pieces];
  for (const [text, meaning] of more) {
    words = `${words} ${text}`;
    pieces.push({ ...meaning, from: words.length - text.length, to: words.length });
  }
  return { ...order, words, pieces };
}

function piecesOfParty({ sort, side, name }: PartyOnPapers, records: readonly NamedRecord[]) {
  const meant = records.filter((record) => record.sort === sort && record.label.toLowerCase() === name.toLowerCase());
  const named: Meaning = { is: 'name', named: { [sort]: { records: meant, doubt: 0 } }, isCost: false };
  const before: Meaning = side ? { is: 'side', side } : { is: 'label', sort };
  return meant.length > 0
    ? ([
        [side ? SIDES[side] : sort, before],
        [name, named],
      ] as const)
    : null;
}

/**
 * What is said beside papers, as an order of the kind that their user has chosen: his words are read once, and whom the papers
 * name takes the places that they leave open. Null where it is none.
 */
export async function orderOnPapers(
  taker: SlipTaker,
  said: string,
  parties: readonly PartyOnPapers[],
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  // "Ikatwe kwenye T 676 DLG" says what "kutoka" does.
  const meant = asMeant(said);
  return (
    (await readOnPapers(taker, said, parties, turn)) ??
    (meant === said ? null : readOnPapers(taker, meant, parties, turn))
  );
}

async function readOnPapers(
  taker: SlipTaker,
  said: string,
  parties: readonly PartyOnPapers[],
  { session, options }: Turn,
): Promise<AssistantTurnResult | null> {
  const turn = createTurn(said, onlyOpenWork(session), options);
  // Somebody may not see all of the lists.
  const read = await Promise.all([readRecordNames(turn), readOrderInPieces(turn, said)]).catch(() => null);
  if (!read) return null;
  const [records, order] = read;
  const known = parties.map((party) => piecesOfParty(party, records));
  if (known.includes(null)) return null;
  const isPriced = order.pieces.some(({ is }) => is === 'amount');
  const amount = [String(ANY_AMOUNT), { is: 'amount', value: ANY_AMOUNT, currency: 'TZS' }] as const;
  const whole = withPieces(order, [...known.flatMap((pieces) => pieces ?? []), ...(isPriced ? [] : [amount])]);
  const chosen = await chosenFit(whole, [{ name: taker.slot, conversation: taker }], turn);
  return chosen && taker.answerFit(chosen.fit, { ...turn, words: whole.words, text: whole.words });
}
