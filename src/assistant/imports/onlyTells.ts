import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { dayPlacesIn } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { matters } from '../uploads/eachClause';
import { leaves } from '../uploads/sortedLines';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { payerPlacesIn } from './linePayer';
import { plateOfLine } from './routeResolution';
import { areOfOneBill } from './saidOfBill';

/** What a line has, and what may become of it */
const OF_LINE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:lip|dai|deni|lita|jumla|kiasi|tarehe|lori|dereva|akaunti|account|supplier)\p{L}*|bei|aina|gari|truck|trela|
      trailer|driver|litres?|liters?|benki?|bank|cash|keshi|taslimu|hela|pesa|fedha|simu|wallet|salio|balance|petty|float|
      dola|dollars?|shilingi|rate|price|date|paid|pay|owe[ds]?|amount|total|kind|type|
      ha(?:i|zi|ya|li|wa|ku|tu|u)\p{L}{2,}|(?:ma)?kosa|wrong|(?:is|was|do|does|did|are)n['’]t|no|
      (?:\p{L}*toka|from)\s+(?:kwa|kwenye|katika|the|our|my|his|her)|si|sio|siyo|not|isipokuwa|kasoro|except|bila|
      without|nusu|half|ila|lakini|but|binafsi|private|bado|subiri|ngoja|wait
    )(?!\p{L})
  `,
  'iu',
);

/**
 * "Mashine yao ina mwaka mbovu, ni jana kweli", "ya kwanza ilitoka vibaya, nikapiga tena": below a single bill, it names nothing
 * that the bill has otherwise, and only tells how it came about.
 */
export function onlyTells(said: string, { rows, payers = [] }: ExpenseImportSession): boolean {
  const plates = platesIn(said);
  const kind = costKindIn(said);
  const rest = plates.reduce((left, plate) => left.replace(plate, ' '), said);
  const isAsListed = ({ file, expenseTypeLabel }: ExpenseImportRow) =>
    dayPlacesIn(said).every(({ day }) => day === file.expenseDate) &&
    plates.every((plate) => truckPlatesMatch(plate, plateOfLine(file))) &&
    (kind === null || kind === costKindIn(expenseTypeLabel));
  const isOther = payerPlacesIn(said, payers).length > 0 || /[\d?]/.test(rest);
  return (
    areOfOneBill(rows) && rows.every(isAsListed) && !isOther && !OF_LINE.test(rest) && !matters(rest) && !leaves(rest)
  );
}
