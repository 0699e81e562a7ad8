import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Currency } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** What money may pay: an invoice of ours, or an order of parts. */
export interface Bill {
  readonly number: string;
  readonly party: string;
  readonly truck: string;
  readonly day: string;
  readonly currency: Currency;
  readonly total: number;
  readonly owed: number;
}

interface BillsSaid {
  readonly bills: readonly Bill[];
  /** By their numbers, and not only by what several may have. */
  readonly isNumbered: boolean;
  /** The same words with the number of each bill as the books have it. */
  readonly named: string;
  /** What is said besides: whatever describes the bills says nothing of the payment. */
  readonly rest: string;
}

/** "HL-0382", "hl382", "HL 0382" and "382", but neither "300k" nor "kiasi 350" */
const EACH_NUMBER = new RegExp(
  wrapped`
    (?<![\p{L}\d.,/-]|(?:kiasi|jumla|amount|total|tzs|tsh|usd|dola|\$)\s*(?:ni\s+)?)(?:(\p{L}{2,4})[\s-]?)?0*
    ([1-9]\d{1,4})
    (?![\p{L}\d]|[.,/-]\d|\s*(?:k|m|elfu|laki|mil\p{L}*|tzs|tsh|usd|dola|dollars?|lita|lit\p{L}+)(?!\p{L}))
  `,
  'giu',
);
const SHORTEST_ALONE = 3;
/** "Wamelipa jana" tells the day of the payment, "ile invoice ya jana" that of the bill. */
const NAMES_BILL =
  /(?<!\p{L})(?:invoices?|ankara|mzigo|mizigo|safari|trips?|loads?|bills?|bili|deni|madeni|oda|orders?|agizo|i?le|zile|ones?)(?!\p{L})/iu;

interface Place {
  readonly from: number;
  readonly to: number;
}

const without = (words: string, places: readonly Place[]) =>
  places.reduce((rest, { from, to }) => rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to), words);

/** "HL" and "382" of "HL-0382" */
function partsOf({ number }: Bill): readonly [letters: string, digits: string] {
  const [, letters = '', digits = ''] = /^(.*?)\W?0*(\d+)$/.exec(number.toLowerCase()) ?? [];
  return [letters, digits];
}

/** Whom digits alone may mean are those `likely`; with its letters, a number is that of any bill. */
function numberedIn(words: string, all: readonly Bill[], likely: readonly Bill[]) {
  return [...words.matchAll(EACH_NUMBER)].flatMap((found) => {
    const [typed, before = '', digits = ''] = found;
    const letters = before.toLowerCase();
    const isWhole = all.some((bill) => partsOf(bill)[0] === letters);
    const among = isWhole ? all : digits.length < SHORTEST_ALONE ? [] : likely;
    const [bill, another] = among.filter((each) => {
      const [own, number] = partsOf(each);
      return number === digits && (!isWhole || own === letters);
    });
    const to = found.index + typed.length;
    const from = isWhole ? found.index : to - typed.length + typed.search(/\d/);
    return bill && !another ? { bill, from, to } : [];
  });
}

/** Those that have what is said of them; all of them where nobody has it. */
function narrowed(bills: readonly Bill[], has: (bill: Bill) => boolean): readonly Bill[] {
  const found = bills.filter(has);
  return found.length > 0 ? found : bills;
}

/**
 * Which bills a text means, by whatever it says of them: the number, in any spelling, or else the truck, the day and the
 * amount. What it denies is none of them. Without a number, they are looked for among the `likely` ones.
 */
export function billsSaid(words: string, all: readonly Bill[], likely: readonly Bill[]): BillsSaid {
  const said = withoutDenied(words);
  const plates = platePlacesIn(said);
  const days = dayPlacesIn(said);
  const sums = readNamedAmounts(said).filter(({ isDoubtful }) => !isDoubtful);
  const numbered = numberedIn(without(said, [...plates, ...days]), all, likely);
  const isOfTruck = ({ truck }: Bill) => plates.some(({ plate }) => truckPlatesMatch(plate, truck));
  const isOfDay = ({ day }: Bill) => NAMES_BILL.test(said) && days.some((each) => each.day === day);
  const isOfSum = ({ total, owed }: Bill) =>
    NAMES_BILL.test(said) && sums.some(({ value }) => value === total || value === owed);
  const described = [isOfTruck, isOfDay, isOfSum].reduce(narrowed, likely);
  const bills =
    numbered.length > 0
      ? [...new Set(numbered.map(({ bill }) => bill))]
      : described.length < likely.length
        ? described
        : [];
  const isOwn = (has: (bill: Bill) => boolean) => bills.some(has);
  const ofBills = [
    ...numbered,
    ...plates.filter(({ plate }) => isOwn(({ truck }) => truckPlatesMatch(plate, truck))),
    ...days.filter(({ day }) => isOwn((bill) => bill.day === day)),
    ...sums.filter(({ value }) => isOwn(({ total, owed }) => value === total || value === owed)),
  ];
  return {
    bills,
    isNumbered: numbered.length > 0,
    named: numbered.reduceRight((text, { bill, from, to }) => text.slice(0, from) + bill.number + text.slice(to), said),
    rest: without(said, ofBills),
  };
}
