import type { AskedRecords } from '../../requests/assistantAction';
import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { normPlate } from '../reading/plates';
import { expenses, monthlyExpenses } from './expenses';
import { invoices } from './invoices';
import { type RecordList, rowsOf } from './recordList';
import { scopeOf, type TellRecords } from './recordsAnswer';

/** Here, no days are all days. */
const allCosts: typeof expenses = { ...expenses, meant: undefined };

interface Part {
  readonly of: string;
  readonly amount: number;
}

const EACH = [
  ['trucks', 'truck', 'lori'],
  ['companies', 'company', 'kampuni'],
  ['owners', 'owner', 'mmiliki'],
] as const;
const CHOOSES = ['most', 'least', 'each', 'which', 'who'];
const MOST_LINES = 10;

/** What was earned and what it cost: of some days, of a truck, of an owner or of one of the companies. */
export const tellResult: TellRecords = async (token, asked) => {
  const each = eachOf(asked);
  const partsOf = async <Row>(list: RecordList<Row>): Promise<readonly Part[]> => {
    const rows = await rowsOf(list, token, { ...asked, says: asked.says.includes('owners') ? ['owners'] : [] });
    return rows.map((row) => ({
      of: (each && list.of?.[each[1]]?.(row, [])[0]) ?? '',
      amount: list.moneyOf?.(row, []).worth ?? 0,
    }));
  };
  const [earned, spent, monthly] = await Promise.all([partsOf(invoices), partsOf(allCosts), partsOf(monthlyExpenses)]);
  const total = (parts: readonly Part[]) => sumOf(parts, ({ amount }) => amount);
  const profit = total(earned) - total(spent) - total(monthly);
  const scope = scopeOf(asked);
  const figures = [
    `${profit < 0 ? 'Hasara' : 'Faida'}${scope && ` — ${scope}`}: ${tzs(Math.abs(profit))}`,
    `• Mapato (invoice): ${tzs(total(earned))}`,
    `• Gharama za safari: ${tzs(total(spent))}`,
    `• Monthly expenses: ${tzs(total(monthly))}`,
  ];
  const isWorstFirst = ['loss', 'least'].some((word) => asked.says.includes(word));
  const ranked = each ? profitsOf(earned, [...spent, ...monthly], isWorstFirst) : [];
  const lines = ranked.map(([name, own]) => `• ${name}: ${own < 0 ? 'hasara' : 'faida'} ${tzs(Math.abs(own))}`);
  return {
    message: [
      ...(each
        ? [`Faida kwa ${each[2]}${scope && ` — ${scope}`}:`, ...firstLines(lines, MOST_LINES), '', 'Jumla:']
        : []),
      ...figures,
      '',
      'Dola zimehesabiwa kwa shilingi za invoice. Mishahara na order hazimo.',
    ].join('\n'),
  };
};

function eachOf({ says, plate }: AskedRecords): (typeof EACH)[number] | undefined {
  const isChosen = !plate && CHOOSES.some((word) => says.includes(word));
  return isChosen ? EACH.find(([word]) => says.includes(word)) : undefined;
}

/** What each has brought in, the best first. */
function profitsOf(
  earned: readonly Part[],
  spent: readonly Part[],
  isWorstFirst: boolean,
): readonly (readonly [name: string, profit: number])[] {
  const profits = new Map<string, [name: string, profit: number]>();
  const add = (part: Part, amount: number) => {
    const key = normPlate(part.of);
    if (key) profits.set(key, [part.of, (profits.get(key)?.[1] ?? 0) + amount]);
  };
  for (const part of earned) add(part, part.amount);
  for (const part of spent) add(part, -part.amount);
  return [...profits.values()].sort(([, a], [, b]) => (isWorstFirst ? a - b : b - a));
}
