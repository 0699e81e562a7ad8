import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { paperStateOf } from '@/records/documents/paperState';
import { costOfSlip } from '@/records/documents/receiptCosts';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';

import { hasQuestionWord } from '../../language/questionTests';
import { platesIn } from '../../reading/readReplyPlate';
import { withoutDenied } from '../../reading/withoutDenied';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { paymentPlacesIn } from '../../uploads/told/paymentSaid';
import { leadElsewhere } from '../bookedElsewhere';
import { paragraphs } from '../talk/moneyTexts';
import { withPapersHeld } from './heldPapers';
import { namesOrder } from './ordersPaid';
import { partyOn } from './papersSpokenOf';
import type { SlipBatchDraft, SlipBatchItem } from './slipBatch';
import { asCosts } from './slipCosts';

const FOR_STORE = /(?<!\p{L})(?:stores?|stoo|sto[ck]ki?|ghala|godown|warehouse)(?:ni)?(?!\p{L})/iu;
/** "Weka order", "ziingie store", "tumekubali", "place it": "onyesha order za leo" asks for others. */
const PLACES = new RegExp(
  wrapped`
    (?<!\p{L})(?!ha|usi|nisi)(?:
      \p{L}{0,6}?(?:wek[ae]|andik[ae]|rekod[ie]|ingi(?:z[ae]|[ae])|agiz[ae]|nunu[ae]|kubali|chuku[ae])|
      place|put|record|book|accept(?:ed)?|agreed?|approved?|buy(?:ing)?|tak(?:e|ing)|ordered
    )(?!\p{L})
  `,
  'iu',
);
const PAID_LATER =
  /(?<!\p{L})(?:tuta(?:i|zi|wa)?lipa|(?:we(?: will|['’]ll)?|to be) (?:pay|paid) (?:\p{L}+ )?later)(?!\p{L})/iu;
const LISTED = /(?<!\p{L})(?:orodha|lists?|ripoti|reports?|pdf|excel|zote|all)(?!\p{L})/iu;

/** "Weka order ya store", "tutalipa baadaye": whoever says so of an offer has accepted it. */
function isAccepted(typed: string): boolean {
  const words = withoutDenied(typed);
  if (hasQuestionWord(words) || LISTED.test(words)) return false;
  const isOwed = paymentPlacesIn(words).some(({ is }) => is === 'owed');
  return PAID_LATER.test(words) || (PLACES.test(words) && (isOwed || namesOrder(words) || FOR_STORE.test(words)));
}

/** What it is called on its own line, with its size: "Tyre 315/80 R22.5 drive 6 715,000 4,290,000" */
function thingPriced(text: string, price: number): string {
  const line = text
    .split('\n')
    .find((each) => /\p{L}{3}/u.test(each) && each.replaceAll(',', '').includes(String(price)));
  return (line ?? '').replace(/(?:\s+[\d,.]+)+$/, '').replace(/^\d{1,3}\s+(?:pcs?\s+)?/i, '');
}

const costOfOffer = (slip: SlipBatchItem) => asCosts([slip]).flatMap(({ hints }) => costOfSlip(hints, 0) ?? [])[0];

/** "Gurudumu Tyres · Tyre 315/80 R22.5 drive · 6 × TZS 715,000 = TZS 4,290,000" */
function factsOfOrder(slip: SlipBatchItem, supplier: string): string {
  const { description = '', qty = 0, unitPrice = 0, total = 0, currency } = costOfOffer(slip) ?? {};
  const count = qty > 1 ? `${formatWithCents(qty)} × ${formatMoneyWithCents(unitPrice, currency)} = ` : '';
  const thing = (qty > 1 && thingPriced(slip.hints.rawText ?? '', unitPrice)) || description;
  return [supplier, thing, total && count + formatMoneyWithCents(total, currency)].filter(Boolean).join(' · ');
}

const KEPT: readonly (CostKind | null)[] = ['tyres', 'spares', 'oil'];

/** What an offer asks for no truck is ordered for the store: its user reads where, and what to write down there. */
export async function tellOrderOfOffer(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, options } = turn;
  const [offer, another] = held.items;
  if (!offer || another || offer.from || offer.hints.truckPlate || platesIn(words).length > 0) return null;
  if (paperStateOf(offer.hints.rawText ?? '')?.is !== 'offer' || !isAccepted(words)) return null;
  const isOfStore = FOR_STORE.test(words) || KEPT.includes(costKindIn(costOfOffer(offer)?.description ?? ''));
  const party = isOfStore ? await partyOn(offer, options.token ?? '') : undefined;
  // A customer's order is none of the store.
  if (!isOfStore || party?.kind === 'customer') return null;
  const led = leadElsewhere('stock-orders', turn);
  return {
    ...led,
    session: withPapersHeld(led.session, held.items, held.said ?? words),
    message: paragraphs(led.message, `Ya kuandika: ${factsOfOrder(offer, party?.name ?? '')}.`),
  };
}
