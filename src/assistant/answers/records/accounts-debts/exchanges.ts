import { tzs } from '@/assistant/answers/reading/answerTexts';
import { inCurrency, type RecordList } from '@/assistant/answers/records/recordList';

import { lastDays } from '@/assistant/language/periods/calendarPeriods';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { beginningsOf, currencyOf, nameOf } from './balances';
import { readStatements } from './moves';

/** Dollars that became shillings in another account, or the other way round. */
interface Exchange {
  readonly day: string;
  readonly from: string;
  readonly to: string;
  readonly given: number;
  readonly currency: string;
  readonly got: number;
  readonly gotIn: string;
  /** Whose account it left. */
  readonly company: readonly string[];
}

const YEAR = 365;
const rateOf = ({ given, got }: Pick<Exchange, 'given' | 'got'>) => Math.max(given, got) / Math.min(given, got);

/** Both sides of a transfer have one reference. */
export const exchanges: RecordList<Exchange> = {
  title: 'Kubadilisha dola',
  fields: {
    when: { called: '', of: ({ day }) => day },
    amount: { called: '', of: (exchange) => `${tzs(rateOf(exchange))} kwa dola` },
  },
  moduleId: 'banks',
  isOneADay: true,
  // The last one may lie far back.
  meant: (asked) => ({ ...asked, currency: undefined, period: asked.period ?? { ...lastDays(YEAR), name: '' } }),
  async read(token, asked) {
    const { period = lastDays(YEAR) } = asked;
    const statements = await readStatements(token, { ...asked, says: [], names: [] }, period);
    const sides = statements.flatMap(({ account, lines }) => lines.map((line) => ({ account, line })));
    const arrived = new Map(sides.flatMap((side) => (side.line.isCredit ? [[side.line.reference, side]] : [])));
    return sides.flatMap(({ account, line }) => {
      const other = line.isCredit || !line.reference ? undefined : arrived.get(line.reference);
      if (!other || currencyOf(other.account) === currencyOf(account)) return [];
      return {
        day: line.date.slice(0, 10),
        from: nameOf(account),
        to: nameOf(other.account),
        given: line.amount,
        currency: currencyOf(account),
        got: other.line.amount,
        gotIn: currencyOf(other.account),
        company: beginningsOf(fieldText(account.account_name)),
      };
    });
  },
  of: { company: ({ company }) => company },
  dayOf: ({ day }) => day,
  moneyOf: ({ given, currency }) => inCurrency(given, currency),
  inDollars: true,
  lineOf(exchange) {
    const { day, from, to, given, currency, got, gotIn } = exchange;
    const [before, after] = [formatMoneyWhole(given, currency), formatMoneyWhole(got, gotIn)];
    return `${day} · ${before} → ${after} · ${tzs(rateOf(exchange))} kwa dola · ${from} → ${to}`;
  },
  cellsOf: ({ company: _company, ...exchange }) => ({ ...exchange, rate: rateOf(exchange) }),
};
