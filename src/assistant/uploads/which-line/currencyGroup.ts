import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { type Currency, currencyPlacesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';

/** "Zile za dola", "zilizo kwa dola", "…, ya franka iache", "the ones in dollars", but no "rate ya dola" */
const NAMES_BEFORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      za|(?<=^|[,;.]\s+)ya|(?:ile|hiyo|hii|mi?stari)\s+[yz]a|
      (?:ones?|lines?|zipi|ipi|ile|zile|mi?stari|zilizo|iliyo)
      (?:\s+(?:are|is|were|that|which|ambazo|ziko|iko|zipo|ipo|zilizo|iliyo))*\s+(?:in|kwa|katika)
    )\s+$
  `,
  'iu',
);
/** "The dollar ones" */
const NAMES_BEHIND = /^\s+(?:ones?|lines?|items?|mi?stari)(?!\p{L})/iu;
/** "Parking za shilingi ngapi?" */
const COUNTS_MONEY = /^\s+(?:ngapi|mangapi)(?!\p{L})/iu;

interface CurrencyGroup {
  readonly currency: Currency;
  readonly from: number;
  readonly to: number;
}

/** Where words name lines by the currency that they have in common. "Za dola 45" names an amount. */
export function currencyGroupsIn(words: string): readonly CurrencyGroup[] {
  const amounts = readNamedAmounts(words);
  return currencyPlacesIn(words).flatMap(({ currency, from, to }) => {
    const before = NAMES_BEFORE.exec(words.slice(0, from));
    const behind = NAMES_BEHIND.exec(words.slice(to));
    const isOther = COUNTS_MONEY.test(words.slice(to)) || amounts.some((each) => from < each.to && to > each.from);
    const isGroup = !isOther && (before ?? behind) !== null;
    return isGroup ? [{ currency, from: before?.index ?? from, to: to + (behind?.[0].length ?? 0) }] : [];
  });
}
