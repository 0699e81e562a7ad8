import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { withoutWhatIsSo } from './soAlready';

/** What may become of a line, or of its payment */
const OF_LINE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:lip|dai|deni|jumla|kiasi|akaunti|account|kose)\p{L}*|bei|benki?|bank|cash|keshi|taslimu|hela|pesa|fedha|
      simu|wallet|salio|balance|petty|float|dola|dollars?|shilingi|rate|price|paid|pay|owe[ds]?|amount|total|
      ha(?:i|zi|ya|li|wa|ku|tu|u)\p{L}{2,}|(?:ma)?kosa|wrong|mistake|(?:is|was|do|does|did|are)n['’]t|no|
      (?:\p{L}*toka|from)\s+(?:kwa|kwenye|katika|the|our|my|his|her)|si|sio|siyo|not|isipokuwa|kasoro|except|bila|
      without|nusu|half|ila|lakini|but|binafsi|private|bado|subiri|ngoja|wait
    )(?!\p{L})
  `,
  'iu',
);
/** "Gari ni …", "dereva alikuwa …", but not "zote zimefungwa kwenye gari" */
const SAYS_WHICH = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:lita|tarehe|lori|dereva|supplier)\p{L}*|aina|gari|truck|trela|trailer|driver|litres?|liters?|date|kind|type
    )(?:\s+(?:yake|yao|hii|hiyo|hili|hilo|lake))?\s+(?:ni|iwe|liwe|awe|alikuwa|is|was|be|should|=)(?!\p{L})
  `,
  'iu',
);

/** "Dereva atarudi kesho", "gari liko Morogoro leo", but "tulinunua jana": what people do that day tells nothing of a cost. */
const THAT_DAY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:(?:a|wa|ni|tu|li)(?:li|na|ta|me)|ita)(?!\p{L}{0,3}(?:nunu|lip|to[aek]|tumi|uz|chuku|kuwa))\p{L}{3,}|
      (?:yu|i|li|zi|wa|ni|tu)(?:ko|po|mo)
    )(?:\s+\p{L}{3,}){0,2}\s+$
  `,
  'iu',
);

/** "Fundi kasema ziko poa": who speaks is no cost. */
const MECHANIC = /(?<=^\W*|[,;.]\s+)(?:fundi|mechanic|the mechanic)(?=\s)/giu;

/**
 * "Mashine yao ina mwaka mbovu, ni jana kweli", "ya kwanza ilitoka vibaya, nikapiga tena": below a single bill, it names nothing
 * that the bill has otherwise, and only tells how it came about.
 */
export function onlyTells(typed: string, open: ExpenseImportSession): boolean {
  const { rows, payers = [] } = open;
  const said = withoutWhatIsSo(typed, open);
  const plates = platesIn(said);
  const kind = costKindIn(said.replace(MECHANIC, ' '));
  const rest = plates.reduce((left, plate) => left.replace(plate, ' '), said);
  const isAsListed = ({ file, expenseTypeLabel }: ExpenseImportRow) =>
    dayPlacesIn(said).every(({ day, from }) => day === file.expenseDate || THAT_DAY.test(said.slice(0, from))) &&
    plates.every((plate) => truckPlatesMatch(plate, plateOfLine(file))) &&
    (kind === null || kind === costKindIn(expenseTypeLabel));
  const isOther = payerPlacesIn(said, payers).length > 0 || /[\d?]/.test(rest);
  return (
    areOfOneBill(rows) &&
    rows.every(isAsListed) &&
    !isOther &&
    !OF_LINE.test(rest) &&
    !SAYS_WHICH.test(rest) &&
    !matters(rest) &&
    !leaves(rest)
  );
}
