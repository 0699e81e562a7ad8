/*
 * Turns "the same for that truck too", said right after a booking, into a full order for a new
 * cost, written out in words as if the user had typed it. The last booked import supplies the
 * description, amount, supplier, payer and date; the message supplies the plate and perhaps
 * another amount. Wherever anything is unclear, the turn goes on unchanged.
 */
import { importOf } from '@/assistant/imports/importState';
import { isRowAlreadyPosted, writtenFigures } from '@/assistant/imports/importTypes';
import { anywhere, tidy } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { COURTESY } from '@/assistant/reading/yes-no/readAnswer';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import { createTurn, type Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

const TOO = new RegExp(
  wrapped`
    \b(?:
      pia|nayo|naye|vile ?vile|hiv(?:y)?o ?hiv(?:y)?o|hiyo ?hiyo|kama (?:hiyo|hivyo)|too|also|as well|likewise|(?:the )?same(?: thing| cost| amount)?
    )\b
  `,
  'giu',
);
const JOINS = anywhere(
  `${COURTESY}, na, and, kwa, ya, for, to, but, ila, lakini, weka, wekea, iwekee, fanya, book, add, record, lori, gari, truck, kiasi, amount, iwe`,
  'gi',
);

/** "Na T 977 DCF pia hivyo hivyo", right behind one truck's cost: the same is ordered for the other, with what it says itself. */
export function withSameForTruck(turn: Turn): Turn {
  const { words, session, options } = turn;
  const { lastOrder } = session;
  const isNew = lastOrder?.slot === 'expenseImport' && lastOrder.isBooked && lastOrder.isNew;
  const { rows = [] } = (isNew && importOf(lastOrder.draft)) || {};
  // Exactly one booked cost can be copied; with two it would be open which one is meant.
  const [cost, other] = rows.filter((row) => !row.isSkipped && !isRowAlreadyPosted(row));
  const [plate, another] = platesIn(words);
  const isSame = TOO.test(words) && !hasQuestionWord(words) && !isAnythingOpen(session);
  // With the g flag, test remembers where it stopped; without this the next message would be
  // searched from the middle.
  TOO.lastIndex = 0;
  if (!cost || other || !plate || another || !isSame) return turn;
  // The plate is taken out first, so that its digits aren't read as money.
  const [amount, more] = readNamedAmounts(words.replace(plate, ' '));
  const said = amount ? words.replace(plate, ' ').slice(amount.from, amount.to) : '';
  const rest = [plate, said].reduce((left, part) => left.replace(part, ' '), words).replace(TOO, ' ');
  // Any word left over may carry a wish of its own, so nothing is copied then.
  if (more || rest.replace(JOINS, '').replace(/[\s.,!]+/g, '') !== '') return turn;
  const { file, paidBy, dollars, supplierLabel } = cost;
  const called = file.description.replace(file.truckHint, '') || cost.expenseTypeLabel;
  const { qty, unitPrice, total } = writtenFigures(cost);
  const money = dollars ? 'USD' : 'TZS';
  // "Diesel lita 100" says its litres itself.
  const count = called.includes(String(qty)) ? '' : qty;
  // An amount that was said wins. Otherwise one piece at 110000 gives "TZS 110000", and 3 at 5000
  // gives "3 @ 5000".
  const sum = said || (qty === 1 ? `${money} ${total}` : `${count} @ ${unitPrice}`);
  const of = [supplierLabel && `kwa ${supplierLabel}`, paidBy && `kutoka ${paidBy.label}`].filter(Boolean).join(' ');
  return createTurn(tidy(`weka ${called} ${sum} ya ${plate} ${of} tarehe ${file.expenseDate}`), session, options);
}
