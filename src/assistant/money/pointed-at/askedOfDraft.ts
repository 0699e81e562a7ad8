import { isTown } from '@/assistant/answers/logistics/places';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { oneOf, wholly } from '@/assistant/language/phrases';
import { IN_SHORT } from '@/assistant/money/order-frame/recordNames';
import { calledIn } from '@/assistant/money/talk/names-notes/sharedOut';
import { COST_WORDS, costCalledIn, isCostNamed } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** What such a question may hold besides its own words. */
const ASKS = wholly(
  'and, je, ni, kwani, sasa, hivi, eti, ngapi, kiasi, gani, shilingi, sh, tsh, how, much, many, na, ya, wa, la, za, kwa, wao, they, it, do, does, did, is, the, in, for, of, now, total, jumla',
);

const HOLDS = wholly(
  'wana, ana, ina, wako, iko, kuna, wamebaki, wamebakiwa, wamebakiza, imebaki, imebakiwa, watabaki, watabakiwa, itabaki, itabakiwa, have, has, got, will, be, left, remain, salio, balance, hela, pesa, funds, ilikuwa, zilikuwa, walikuwa, was, were, there, kabla, before, hii, hiyo, this, that',
);
const OWES = wholly(
  'ile, inadaiwa, linadaiwa, anadaiwa, wanadaiwa, tunadaiwa, deni, lake, yake, bado, owe, owes, owed, we, on, ' +
    'haijalipwa, halijalipwa, hazijalipwa, imelipwa, imeshalipwa, limelipwa, limeshalipwa, unpaid, paid, open, also, too, pia, nayo, nalo, yet, still, already, tayari',
);
const CAME_TO = wholly(
  'ilikuwa, ilikuwaje, zilikuwa, ililipwa, tulilipa, tulilipia, was, were, we, paid, pay, one, ile, that',
);
const ARE_OTHERS = wholly(
  'kuna, zipo, ziko, nyingine, zingine, ambazo, hazijalipwa, haijalipwa, bado, zinadaiwa, there, are, any, other, others, unpaid, we, owe, not, paid, yet',
);
const GAVE_HIM = wholly(
  'tumeshampa, tumempa, tulimpa, ameshapata, amepata, amepewa, alipewa, amechukua, ameshachukua, alichukua, we, have, has, had, given, gave, he, she, him, her, already, taken, got, so, far, tayari, kitu, chochote, anything',
);
const EARNED = wholly(
  'ana, ameingiza, amepata, ameleta, mapato, mengine, yoyote, personal, revenue, revenues, income, does, has, have, earned, he, she, his, her, any, other, another, more, so, far, already, tayari',
);
/** "Do they hold anything for us?" */
const THEY_HOLD = wholly(
  'wana, wanatushikia, they, hold, have, us, our, money, funds, balance, hela, pesa, salio, letu, yetu, zetu, kwao, with, them, at, moment, right, currently, anything, any',
);
const HAS_ANOTHER = wholly(
  'gari, lori, truck, ina, kuna, has, have, hiyo, this, that, nyingine, ingine, another, other, any, one, already, tayari, ilishalipwa, imeshalipwa, paid, same, cost, costs, gharama',
);
const BOOKED_BEFORE =
  '(?:i|li)(?:li|me)?(?:sha)?(?:lip|wek|rekodi|ingiz|andik|kati|fany)wa|(?:ni|tu)(?:me|li)(?:sha)?(?:i|li)?(?:lipa|weka|rekodi|ingiza|andika)|paid|recorded|booked|entered|mwisho|last';
const ASKS_IF_BOOKED = new RegExp(`(?<!\\p{L})(?:${BOOKED_BEFORE})(?!\\p{L})`, 'iu');
const OF_ITS_COST = new RegExp(
  `^(?:${BOOKED_BEFORE}|${oneOf(`gari, lori, truck, hii, hiyo, this, that, yake, lake, its, s, when, lini, time, mara, ilikuwa, has, been, was, already, tayari, yet, bado, ${COST_WORDS}`)})$`,
  'i',
);
const OF_TRUCK = wholly(
  'gari, lori, truck, hii, hiyo, this, that, ni, nani, who, whose, owner, mmiliki, dereva, driver, wake, lake, drives, drive, it, s, iko, wapi, where, owns',
);
const NAMES_TRUCK = /(?<!\p{L})(?:gari|lori|truck|dereva|driver|drives?)(?!\p{L})/iu;
const CARRIED = wholly(
  'hiyo, hizo, hizi, hii, zote, yote, zilikuwa, ilikuwa, ni, safari, route, trip, trips, gari, lori, magari, malori, truck, trucks, ilibeba, ilibebwa, zilibebwa, zilienda, ilienda, which, what, where, from, to, wapi, was, were, that, those, these, are, they, both, all, carried',
);
const ASKS_WHEN = /(?<!\p{L})(?:lini|when|mwisho|last)(?!\p{L})/iu;
const TOPPED_UP = wholly(
  'tuliwawekea, tuliwaongezea, tuliwatumia, hatukuwawekea, hatukuwaongezea, hatukuwatumia, tumewawekea, hatujawawekea, tuliweka, hatukuweka, tuliongeza, hatukuongeza, we, not, top, topped, them, up, didn, t, add, send, sent, anything, tuliwapa, tumewapa, did, give, gave, when, lini, mara, mwisho, last, time',
);

interface Said {
  readonly question: string;
  readonly draft: JsonRecord;
  /** Whom or what it names of the draft, as the records write it. */
  readonly name: string;
  readonly plate: string;
  readonly when: string;
}

/** A cost that is paid has its truck and its name in the books. */
const paidIn = ({ expense }: JsonRecord) => (isJsonRecord(expense) ? expense : {});
const costOf = (draft: JsonRecord) => fieldText(draft.expenseName) || fieldText(paidIn(draft).name);

function ofCost({ question, draft, plate }: Said): string {
  const asked = costCalledIn(question);
  const name = asked && !isCostNamed(costOf(draft), asked) ? asked : costOf(draft);
  const truck = plate || calledIn(draft, 'truckLabel') || fieldText(paidIn(draft).plate);
  return name && truck && `${name} ya ${truck}`;
}

/** Words that ask something of a draft, and the same as a whole question. Empty where it isn't about such a draft. */
const QUESTIONS: readonly (readonly [says: RegExp, whole: (said: Said) => string])[] = [
  // "Rusumo itabaki na ngapi?"
  [HOLDS, ({ name, when }) => (name && !when ? `salio la ${name}?` : '')],
  // "T 229 DFC inadaiwa ngapi?" while the cost of another truck is paid
  [OWES, ({ draft, plate }) => (draft.mode && plate ? `monthly expenses za ${plate} ambazo hazijalipwa` : '')],
  // "Kuna nyingine ambazo hazijalipwa?"
  [
    ARE_OTHERS,
    ({ draft, plate }) =>
      draft.mode === 'pay' && !plate ? `monthly expenses za ${costOf(draft)} ambazo hazijalipwa` : '',
  ],
  // "Tumeshampa ngapi mwezi huu?"
  [
    GAVE_HIM,
    ({ draft, when }) => (draft.ownerLabel ? `matumizi binafsi ya ${calledIn(draft, 'ownerLabel')} ${when}` : ''),
  ],
  // "Ana mapato mengine mwezi huu?"
  [
    EARNED,
    ({ draft, when }) =>
      draft.ownerLabel && draft.kind === 'revenue'
        ? `mapato binafsi ya ${calledIn(draft, 'ownerLabel')} ${when} ni ngapi?`
        : '',
  ],
  // "How much do they hold for us?"
  [
    THEY_HOLD,
    ({ draft, name, when }) => (!when && draft.supplierLabel ? `salio la ${name || receiverIn(draft)}?` : ''),
  ],
  // "Hii gari ina service nyingine october?"
  [
    HAS_ANOTHER,
    (said) => (said.draft.mode === 'create' && ofCost(said) ? `monthly expenses za ${ofCost(said)} ${said.when}` : ''),
  ],
  // "Hii gari ni ya nani?", "who drives it?"
  [
    OF_TRUCK,
    ({ draft, question }) => {
      const truck = calledIn(draft, 'truckLabel') || fieldText(paidIn(draft).plate);
      return truck && NAMES_TRUCK.test(question) ? `${truck} ni ya nani, na dereva ni nani?` : '';
    },
  ],
  // "Hizo zote ni za Mwanza?"
  [
    CARRIED,
    ({ draft, name }) =>
      (name ? [] : invoicesIn(draft)).map((number) => `${number} ni ya safari gani na lori gani?`).join(' '),
  ],
  // "Ya mwezi wa nane ilikuwa ngapi?"
  [CAME_TO, (said) => (said.when && ofCost(said) ? `monthly expenses za ${ofCost(said)} ${said.when}` : '')],
  // "Weighbridge yake imeshalipwa?", "gari hii ilikatiwa bima lini mara ya mwisho?"
  [
    OF_ITS_COST,
    (said) =>
      ASKS_IF_BOOKED.test(said.question) && ofCost(said) ? `monthly expenses za ${ofCost(said)} ${said.when}` : '',
  ],
  // "Wiki iliyopita hatukuwawekea?", "mara ya mwisho tuliwapa lini?"
  [
    TOPPED_UP,
    ({ question, draft, when }) =>
      draft.fromAccountLabel && draft.supplierLabel && (when || ASKS_WHEN.test(question))
        ? `topup za ${calledIn(draft, 'supplierLabel')} ${when}`
        : '',
  ],
];

const NAMED = ['supplierLabel', 'fromSupplierLabel', 'toSupplierLabel', 'accountLabel', 'fromAccountLabel'];

const DEBTS = '(?:invoices?|ankara|bills?|bili|deni|madeni|debts?|costs?|gharama)';
/** "Invoice nyingine", "how many other invoices": beside one that is paid, those that are still to be paid. */
const OTHER_DEBTS = new RegExp(
  wrapped`
    (?<=(?<!\p{L})${DEBTS}\s+(?:gani\s+)?)(?:nyingine|zingine|ingine|lingine|mengine)(?!\p{L})|
    (?<!\p{L})(?:other|another)(?=\s+(?:\p{L}+\s+)?${DEBTS}(?!\p{L}))
  `,
  'giu',
);

/** "How much was that invoice, 4,600 or 4,900?" */
const OR_SO_MUCH = /[\s,]+\d[\d.,]*\s?[km]?\s+(?:or|au|ama)\s+\d[\d.,]*\s?[km]?(?=\W*$)/i;

/** A question beside an open draft, with what only the draft tells. */
export function askedOfDraft(asked: string, draft: JsonRecord): string {
  const paysDebt = draft.mode === 'pay' || invoicesIn(draft).length > 0;
  // A new cost isn't in the books yet: beside it, any other is one that they have.
  const otherOne = paysDebt ? 'unpaid' : draft.mode === 'create' ? '' : '$&';
  const question = asked.replace(OR_SO_MUCH, '').replace(OTHER_DEBTS, otherOne);
  const [plate = '', another] = platesIn(question);
  const [time, later] = periodPlacesIn(question);
  if (another || later) return question;
  const when = time ? question.slice(time.from, time.to) : '';
  const said = normalizeAssistantText(question.replace(plate, ' ').replace(when, ' ')).match(/[\p{L}\d]+/gu) ?? [];
  const left = said.map((word) => IN_SHORT[word] ?? word);
  const named = NAMED.map((field) => calledIn(draft, field)).filter((name) => left.some(isPartOf(name)));
  const [name = '', other] = new Set(named);
  const words = left.filter((word) => !isPartOf(name)(word));
  if (other) return question;
  const isOfCost = isPartOf(costOf(draft));
  const isPlace = (word: string) => isTown(word) && invoicesIn(draft).length > 0;
  const own = words.filter((word) => !ASKS.test(word) && !isOfCost(word) && !isPlace(word));
  const whole = QUESTIONS.flatMap(([says, wholeOf]) =>
    own.length > 0 && own.every((word) => says.test(word)) ? wholeOf({ question, draft, name, plate, when }) : [],
  );
  return whole.find(Boolean) ?? withTruckNamed(name ? question : withReceiverNamed(question, draft), draft);
}

const RUNS_OUT =
  /(?<!\p{L})(?:(?:i|li|zi|ki)(?:na|me|ta|li)(?:sha)?(?:isha|malizika|expire)|expir(?:y|es?|ed|ing)|valid)(?!\p{L})/iu;
/** "Insurance yake inaexpire lini?" below a cost of a truck: nobody else there has papers that run out. */
function withTruckNamed(question: string, draft: JsonRecord): string {
  const truck = calledIn(draft, 'truckLabel') || fieldText(paidIn(draft).plate);
  const isOfTruck = truck !== '' && platesIn(question).length === 0 && RUNS_OUT.test(question);
  return isOfTruck ? question.replace(/(?<!\p{L})(?:[yzl]ake|its)(?!\p{L})/iu, `ya ${truck}`) : question;
}

export const invoicesIn = ({ invoiceNumber, payments }: JsonRecord): readonly string[] =>
  (Array.isArray(payments) ? payments : [{ invoiceNumber }]).flatMap((each) =>
    isJsonRecord(each) && each.invoiceNumber ? fieldText(each.invoiceNumber) : [],
  );

const receiverIn = (draft: JsonRecord) =>
  ['toSupplierLabel', 'supplierLabel', 'ownerLabel'].map((field) => calledIn(draft, field)).find(Boolean) ?? '';

/** "Kuna order gani hatujalipa kwao?" */
function withReceiverNamed(question: string, draft: JsonRecord): string {
  const receiver = receiverIn(draft);
  return receiver ? question.replace(/(?<!\p{L})(?:kwao|kwake)(?!\p{L})/iu, `kwa ${receiver}`) : question;
}

const isPartOf = (name: string) => {
  const words = normalizeAssistantText(name).split(/[^\p{L}\d]+/u);
  return (word: string) => word.length > 2 && words.includes(word);
};
