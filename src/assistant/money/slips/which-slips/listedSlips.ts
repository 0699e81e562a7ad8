import { clearestOf, tellingWords, withoutMark } from '@/assistant/imports/from-files/markedOnPicture';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import { wasNeverPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { ofOneWay } from '@/assistant/money/slips/on-papers/slipDoubts';
import { type SlipBatchItem, startSlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { openDraft } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { costKindIn } from '@/records/expenses/costKind';

/** Does the screen of a bank or a wallet list them? Nobody wants all that it shows. */
export const areListed = (items: readonly SlipBatchItem[]) =>
  items.length > 1 && items.every(({ isListed }) => isListed);

/** "JENGO CEMENT WORKS TZS 1,100,000" */
export function listedLine(slip: SlipBatchItem): string {
  const { hints } = slip;
  const { beneficiary, payer, narration, currency, amountsFound: [found] = [], amount = found } = hints;
  const party = beneficiary ?? payer ?? narration;
  const money = amount ? formatMoneyWithCents(amount, currency) : '';
  return [party, money, wasNeverPaid(slip) ? '(pesa haijafika)' : ''].filter(Boolean).join(' ');
}

/** "Ulinzi", with the whole name of that supplier, and without the account that has paid */
function saidOfPayee(words: string, { account, supplier }: PartyNames): ReadonlySet<string> {
  const blank = (text: string, { from, to }: { readonly from: number; readonly to: number }) =>
    text.slice(0, from) + ' '.repeat(to - from) + text.slice(to);
  const said = tellingWords(namePlacesIn(words, account).reduce(blank, words));
  const inFull = [...supplier].filter((name) => said.includes(tellingWords(name)[0] ?? ''));
  return new Set([...said, ...inFull.flatMap(tellingWords)]);
}

/** "Ya Mto tu", of MTO COPPER TRADERS: what their names begin with may be as short as any word. */
const beginsParty = ({ hints: { beneficiary, payer } }: SlipBatchItem, said: readonly string[]) =>
  [beneficiary, payer].some((party) => {
    const [first = ''] = party?.toLowerCase().match(/\p{L}+/gu) ?? [];
    return first.length === SHORT_NAME && said.includes(first);
  });
const SHORT_NAME = 3;

/** "Zile mbili za leo", "za jana zote" */
const OF_SEVERAL =
  /(?<!\p{L})(?:(?:zile|hizi|hizo|those|these|the)\s+(?:[2-9]|mbili|tatu|nne|two|three|four)|zote|both|all)(?!\p{L}|\d)/iu;

/** Of listed payments, the only one of which so much is said: whom it went to, what for, how much, or for which truck. */
export function listedSlipMeant(
  items: readonly SlipBatchItem[],
  words: string,
  names: PartyNames,
): { readonly slip: SlipBatchItem; readonly left: string; readonly rest: string } | null {
  if (OF_SEVERAL.test(words)) return null;
  const said = saidOfPayee(words, names);
  const amounts = readNamedAmounts(words).map(({ value }) => value);
  const plates = platesIn(words).map((plate) => plate.replace(/\W/g, ''));
  // "Ya parking", of MAEGESHO MBEYA
  const kind = costKindIn(words);
  const each = words.toLowerCase().match(/\p{L}+/gu) ?? [];
  const signsOf = (slip: SlipBatchItem) => {
    const { hints } = slip;
    const own = tellingWords([hints.beneficiary, hints.payer, hints.narration].join(' '));
    return (
      own.filter((word) => said.has(word)).length +
      Number(beginsParty(slip, each)) +
      Number(kind !== null && costKindIn([hints.beneficiary, hints.narration].join(' ')) === kind) +
      Number(amounts.includes(hints.amount ?? 0)) +
      Number(plates.includes(hints.truckPlate ?? ''))
    );
  };
  // Whoever sent it again after a try that still waits speaks of what was sent.
  const slip = clearestOf(
    items.filter((each) => !wasNeverPaid(each)),
    signsOf,
  );
  if (!slip) return null;
  const others = items.filter((item) => item !== slip).map(listedLine);
  return { slip, left: `Nimeacha malipo mengine kwenye picha: ${others.join('; ')}.`, rest: withoutMark(words) };
}

/** In which the first of several are named */
export const PLACES = ['kwanza', 'pili', 'tatu', 'nne'];

export function askWhichListed(
  items: readonly SlipBatchItem[],
  words: string,
  session: AssistantSession,
): AssistantTurnResult {
  const batch = startSlipBatchDraft(ofOneWay(items, false));
  return {
    message: [
      'Picha ina malipo zaidi ya moja. Ni yapi?',
      ...items.map((slip, at) => `${at + 1}. ${listedLine(slip)}`),
    ].join('\n'),
    suggestions: PLACES.slice(0, items.length).map((place) => `ya ${place} tu`),
    session: openDraft(session, 'slipBatchDraft', { ...batch, which: 'asked', chosen: withoutMark(words) }),
  };
}
