import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { wrapped } from '@/core/text/wrapped';
import type { Fact } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { isOfLine, roleOf } from './partsOfLine';

/** What was done for a cost, or to a truck that has one: "Kibaha walituuzia", "T 103 DNG ilipata pancha". */
const OF_COST =
  '(?:\\p{L}{0,3}(?:lip|uz|nunu|to[aeklz]|kat|chuku|tumi|harib|vunj|pasu|badil|tengen|pat|fung|wek|jaz|poke|p[ea]w|dai))';
/** "Kibaha hawakuwa nayo", "T 103 DNG nayo itahitaji wiki ijayo", "operations hawana hela", "the driver of T 810 DVD brought the receipt" */
const TELLS_MORE = new RegExp(
  wrapped`
    ^\s+(?:(?:na(?:yo|o|ye)|pia|also|too)\s+)*(?:
      (?:ha(?:wa|i|li|zi|ku|tu)?|(?:wa|i|li|a)(?=li|na|ta|me))(?:li(?!kuwa\s*$)|na|ta|me(?:sha)?|ku|ja)(?!${OF_COST})\p{L}*|
      has|had|have|will|won['’]t|brought|sent|came|went|called|said|told|saw
    )(?!\p{L})
  `,
  'iu',
);
/** "Nyuma ya T 103 DNG", "karibu na Nuru Tunduma" */
const BESIDE =
  /(?<!\p{L})(?:nyuma|mbele|karibu|jirani|kando|kuliko|behind|near|next|opposite|than)\s+(?:(?:[yz]a|na|to|of|the)\s+)*$/iu;

/** Has a line another truck, supplier or payer already than a fact names? */
function isSettledOtherwise(fact: Fact, row: ExpenseImportRow): boolean {
  const hasTruck = plateOfLine(row.file) !== '';
  if (isOfLine(fact, row, -1)) return false;
  if (fact.is === 'truck') return hasTruck;
  const role = fact.is === 'party' ? roleOf(fact, row) : null;
  return (
    (role === 'account' && hasPaid(row.paidBy, row.supplierId)) ||
    (role === 'supplier' && Boolean(row.supplierId)) ||
    (role === 'driver' && hasTruck)
  );
}

/** Of what is settled, whoever tells something else of another one changes nothing: "Gurudumu walikuwa ghali zaidi". */
export const withoutOwnStories = (facts: readonly Fact[], words: string, rows: readonly ExpenseImportRow[]) =>
  facts.filter(
    (fact) =>
      !(TELLS_MORE.test(words.slice(fact.to)) || BESIDE.test(words.slice(0, fact.from))) ||
      !rows.every((row) => isSettledOtherwise(fact, row)),
  );
