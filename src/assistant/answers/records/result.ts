import { sumOf, tzs } from '../reading/answerTexts';
import { expenses, monthlyExpenses } from './expenses';
import { invoices } from './invoices';
import { type RecordList, rowsOf } from './recordList';
import { scopeOf, type TellRecords } from './recordsAnswer';

/** What was earned and what it cost: of some days, of a truck, of an owner or of one of the companies. */
export const tellResult: TellRecords = async (token, asked) => {
  const worthOf = async <Row>(list: RecordList<Row>) => {
    const rows = await rowsOf(list, token, { ...asked, says: asked.says.includes('owners') ? ['owners'] : [] });
    return sumOf(rows, (row) => list.moneyOf?.(row, []).worth ?? 0);
  };
  const [earned, spent, monthly] = await Promise.all([worthOf(invoices), worthOf(allCosts), worthOf(monthlyExpenses)]);
  const profit = earned - spent - monthly;
  const scope = scopeOf(asked);
  return {
    message: [
      `${profit < 0 ? 'Hasara' : 'Faida'}${scope && ` — ${scope}`}: ${tzs(Math.abs(profit))}`,
      `• Mapato (invoice): ${tzs(earned)}`,
      `• Gharama za safari: ${tzs(spent)}`,
      `• Monthly expenses: ${tzs(monthly)}`,
      '',
      'Dola zimehesabiwa kwa shilingi za invoice. Mishahara na order hazimo.',
    ].join('\n'),
  };
};

/** Here, no days are all days. */
const allCosts: typeof expenses = { ...expenses, meant: undefined };
