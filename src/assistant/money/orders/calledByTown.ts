import type { Fit } from '@/assistant/money/order-frame/fitting';
import type { Party } from '@/assistant/money/order-frame/orderFrame';
import type { OrderInPieces, Piece } from '@/assistant/money/order-frame/pieces';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { leadElsewhere } from './bookedElsewhere';

/** As `Named` has it. */
const IS_TOWN = 1;

/** "Kwenye ya Tunduma", where a supplier and an account are called so: both, and the town as it was typed. */
function calledAlike({ filled }: Fit, { pieces, words }: OrderInPieces) {
  const isOf = (piece: Piece, { said, sort, records }: Party) =>
    piece.is === 'name' &&
    words.slice(piece.from, piece.to) === said &&
    piece.named[sort]?.doubt === IS_TOWN &&
    records.length === 1;
  const parties = Object.values(filled.parties).flatMap((party) => party ?? []);
  for (const party of parties.filter(({ sort }) => sort === 'supplier')) {
    const piece = pieces.find((each) => isOf(each, party));
    const [account, another] = (piece?.is === 'name' && piece.named.account?.records) || [];
    if (piece && account && !another) return { piece, supplier: party.records[0].label, account: account.label };
  }
  return null;
}

/** Of which of both the talk has been last. */
function spokenOfLast({ session: { conversationMemory, spokenOf } }: Turn): 'account' | 'supplier' | undefined {
  const { says = [] } = conversationMemory.lastAsked ?? {};
  const [isOfAccounts, isOfSuppliers] = [says.includes('banks'), says.includes('suppliers')];
  if (isOfAccounts !== isOfSuppliers) return isOfAccounts ? 'account' : 'supplier';
  return spokenOf.flatMap(({ sort }) => (sort === 'account' || sort === 'supplier' ? sort : []))[0];
}

/**
 * A town alone is nobody's name: of the supplier and the account that are called so, the one is meant of which was spoken,
 * and where none was, the user is asked. Null where it is the supplier, as the order has it.
 */
export function answerCalledByTown(fit: Fit, order: OrderInPieces, turn: Turn): AssistantTurnResult | null {
  const alike = calledAlike(fit, order);
  const meant = alike && spokenOfLast(turn);
  if (!alike || meant === 'supplier') return null;
  if (meant === 'account') return leadElsewhere('cash-transfers', turn);
  const { piece, supplier, account } = alike;
  const orderFor = (name: string) => order.words.slice(0, piece.from) + name + order.words.slice(piece.to);
  return {
    message: `Sijarekodi kitu. Unamaanisha ipi: ${supplier}, au ${account}?`,
    session: turn.session,
    suggestions: [orderFor(supplier), orderFor(account)],
  };
}
