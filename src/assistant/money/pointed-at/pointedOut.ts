import { asksToHandOut } from '@/assistant/exports/handOutRequest';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { namesSeveralInFull } from '@/assistant/money/batch-payment/batchRequest';
import { comesBesides, withAnother, withoutJoint } from '@/assistant/money/draft-changes/additions';
import { partyNames } from '@/assistant/money/names/knownNames';
import { THEIRS } from '@/assistant/money/order-frame/namedBefore';
import { namesNoBank } from '@/assistant/money/order-frame/orderWords';
import { hasMoney, movesOrPays, tellsMoney } from '@/assistant/money/orders/orderTests';
import { asksWhatWillBeLeft } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { wholeIn } from '@/assistant/reading/amounts-days/wholeBalance';
import { costCalledIn, namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { isWorkOfCompanies } from '@/assistant/reading/ordinaryWords';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { isAnythingOpen, isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Spoken, SpokenSort } from '@/assistant/turn/spokenOf';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { POINTERS, type Pointer } from './pointers';

/** "Benki ya Pwani · SALARY ACCOUNT" goes by its last part. */
const nameIn = (draft: JsonRecord, fields: readonly string[]) =>
  fields.map((field) => fieldText(draft[field]).split(' · ').at(-1) ?? '').find(Boolean);

/** "QT-0342 too, the full 2,900" came in where the payment before it did. */
export async function withAccountOf(draft: JsonRecord, turn: Turn): Promise<string> {
  const name = nameIn(draft, ['accountLabel']);
  const { account } = await partyNames(turn);
  const [number] = invoiceRefsIn(turn.words);
  // "HC-0365 too" alone only asks for it.
  const order = withoutJoint(turn.words) === number ? `lipa invoice ${number} yote` : turn.words;
  return name && namePlacesIn(order, account).length === 0 ? `${order}, ${name}` : order;
}

/** "From the same", "hapo hapo" */
const SAME_PLACE =
  /[\s,]*(?:(?:kutoka|from|in|toka)\s+)?(?:hapo\s?hapo|(?:the\s+)?same(?:\s+(?:one|place|account|bank))?|(?:akaunti|account)\s+(?:hiyo\s?hiyo|ile\s?ile))(?!\p{L})/iu;

/** "Tuma pia 1m Gurudumu" is taken from where the order before it is. Null where it says that itself. */
export async function withSourceOf(draft: JsonRecord, order: string, turn: Turn): Promise<string | null> {
  const name = nameIn(draft, ['accountLabel', 'fromAccountLabel']);
  const { account } = await partyNames(turn);
  const rest = order.replace(SAME_PLACE, '');
  return name && namePlacesIn(rest, account).length === 0 ? `${rest} kutoka ${name}` : null;
}

/** "…, paid in full": what is owed is paid whole where nobody says how much. */
const IS_PAID_WHOLE =
  /(?<!\p{L})(?:(?:(?:wa|a|i|zi)(?:me|li)(?:sha)?lip(?:a|wa)|paid|pay)\s+)?(?:in full|full|yote|zote|lote|all)(?!\p{L})/iu;

/** "HC-0282 too, same account", "na HC-0282, QIM collections": right behind a payment, it is another one of that day. */
async function withNextPaid(words: string, turn: Turn): Promise<string> {
  const { slot, isNew, draft = {} } = turn.session.lastOrder ?? {};
  const [number = '', another] = invoiceRefsIn(words);
  const isSame = SAME_PLACE.test(words);
  const isNext = isNew && slot === 'invoicePaymentDraft' && number !== '' && !another;
  if (!isNext || hasQuestionWord(words) || !(isSame || comesBesides(words))) return words;
  const besides = withoutJoint(words.replace(SAME_PLACE, '')).replace(number, '').replace(IS_PAID_WHOLE, '');
  const [place] = /\p{L}.*$/u.exec(besides.replace(/^[\s,.]*(?:into|in|to|kwenye|kwa)\s/i, '')) ?? [''];
  const { account } = await partyNames(turn);
  const isPlace = namePlacesIn(place, account).some(({ from, to }) => from === 0 && to === place.length);
  if (isSame ? place : !isPlace) return words;
  const order = isSame
    ? await withAccountOf(draft, { ...turn, words: number })
    : `lipa invoice ${number} yote, ${place}`;
  return `${order}, tarehe ${fieldText(draft.paymentDate)}`;
}

/** "Petty cash hiyo hiyo", where that of Dar es Salaam was the last one */
const NAMED_SAME = /(?<![\p{L}\d])(\p{L}+(?:\s+\p{L}+)?)\s+(?:hiyo|ile|hao|hilo)\s?(?:hiyo|ile|hao|hilo)(?!\p{L})/giu;
/** "Na parking yake", behind a monthly cost of a truck; "60k yake" is what another one costs. */
const ITS_COST = /(?<=(?<![\p{L}\d])\p{L}+\s+)yake(?!\p{L})/iu;

/** "879 DTL" is one, too. */
const namesTruckIn = async (words: string, { options }: Turn) =>
  platesIn(await withWholePlates(words, options.token)).length > 0;

const last = (spokenOf: readonly Spoken[], sorts: readonly SpokenSort[]) =>
  spokenOf.find(({ sort }) => sorts.includes(sort));

/** Names that are told apart by what was said before, and the truck of the cost before. */
function withNamesOf(spokenOf: readonly Spoken[], said: string, namesTruck: boolean): string {
  const isNextCost =
    (last(spokenOf, ['cost'])?.name && comesBesides(said)) || namesStandingCost(said) || costCalledIn(said);
  const truck = isNextCost && !namesTruck && last(spokenOf, ['truck'])?.name;
  const words = truck ? said.replace(ITS_COST, `ya mwezi ya ${truck}`) : said;
  // "Ni ileile" names no Mizani.
  return words.replace(NAMED_SAME, (same, called: string) => {
    return spokenOf.find(({ name }) => ` ${name} `.toLowerCase().includes(` ${called} `.toLowerCase()))?.name ?? same;
  });
}

/** What is asked for without a question word, or only behind something else. */
const WANTS_TO_KNOW =
  /(?<!\p{L})(?:naomba|ninaomba|nipe|nipatie|niambie|nitajie|nahitaji|which|who|whose|tell me|give me|i need)(?!\p{L})/iu;

const GOES_ON = /^(?:na|and|pia|also|kisha|halafu|then)\s+/i;
/** "Na deni la weighbridge ya T 904 DSY, 75,000": below a cost that was paid, another one is to be paid. */
function withVerb({ words, session: { lastOrder } }: Turn): string {
  const isPaid = lastOrder?.isNew === true && lastOrder.draft.mode === 'pay';
  const isCost = namesStandingCost(words) || /\bdeni\b/i.test(words);
  const isInvoice = lastOrder?.isNew === true && lastOrder.slot === 'invoicePaymentDraft' && wholeIn(words) !== null;
  return (isPaid && isCost && GOES_ON.test(words) && platesIn(words).length > 0) ||
    (isInvoice && GOES_ON.test(words) && invoiceRefsIn(words).length === 1)
    ? words.replace(GOES_ON, 'lipa ')
    : words;
}

/** "HL-0370 na HL-0321 zote, harbo operations" */
async function withAllPaid(words: string, turn: Turn): Promise<string> {
  if (!namesSeveralInFull(words) || beginsWithCommand(words)) return words;
  const { account } = await partyNames(turn);
  return namePlacesIn(words, account).length > 0 ? `lipa ${words}` : words;
}

const IT = String.raw`(?:hiyo|hii|hizo|hilo|ile|it|that(?:\s+one)?|this|them|(?:zote|yote)\s+mbili|both(?:\s+of\s+them)?)(?!\p{L})`;
const BESIDE = wrapped`
  \s*(?:
    $|[,.;!\d]|
    (?:
      yote|zote|lote|full|all|jana|juzi|leo|today|yesterday|elfu|laki|milioni|tzs|usd|dola|nusu|half|in|into|
      kupitia|kwa
    )(?!\p{L})
  )
`;
/** What says that the debt just told is paid, and how an order says it with its name. */
const PAYS_IT: readonly (readonly [said: RegExp, order: string])[] = [
  // "Ilipe yote", "tuilipe leo"
  [/(?<!\p{L})(?:u|tu|ni)?(?:i|li|zi)lipe(?:ni)?(?!\p{L})/iu, 'lipa #'],
  // "Hiyo imelipwa"
  [/(?<!\p{L})(?:(?:hiyo|hii|ile|hilo|yote)\s+)?(?:i|li|ya)(?:me|li)(?:sha)?lipwa(?!\p{L})/iu, '# imelipwa'],
  // "Sawa, lipa sasa"
  [
    /^((?:(?:sawa|poa|haya|basi|ndio|ok(?:ay)?|yes)[\s,.]+)*(?:lipa|tulipe|pay))(?=(?:\s+(?:sasa|basi|tu|leo|yote|now|then))*\W*$)/iu,
    '$1 #',
  ],
  // "Wamemaliza hiyo jana", "wamelipa nusu", "they've paid it"
  [
    new RegExp(String.raw`(?<!\p{L})((?:a|wa|ka)(?:me)?(?:sha\s?)?(?:lipa|maliza))(?:\s+${IT}|(?=${BESIDE}))`, 'iu'),
    '$1 #',
  ],
  [/(?<!\p{L})((?:lipa|tulipe|pay)\s+(?:nusu|half))\s+(?:ya|of)\s+(?:hiyo|hilo|hii|it|that)(?!\p{L})/iu, '$1 #'],
  // "Lipa zote mbili": what was told were several.
  [
    /(?<!\p{L})(lipa|tulipe|pay)\s+(?:(?:zote|yote)(?:\s+(?:mbili|tatu|nne))?|both(?:\s+of\s+them)?|all of them)(?=\W*$)/iu,
    '$1 # zote',
  ],
  // "Lipa ya Septemba"
  [
    new RegExp(String.raw`^(lipa|tulipe|pay)\s+(?:ile\s+|the\s+one\s+)?(?=(?:ya|for|of)\s+(?:${MONTHS})\W*$)`, 'iu'),
    '$1 # ',
  ],
  [new RegExp(String.raw`(?<!\p{L})(lipa|tulipe|pay|paid|settled?|cleared?)\s+${IT}`, 'iu'), '$1 #'],
  // "Ingiza malipo hayo"
  [
    new RegExp(
      wrapped`
        (?<!\p{L})(?:ingiza|weka|rekodi|andika|record|enter|post)\s+(?:(?:the|that|this|their)\s+)?(?:malipo|payment)
        (?:\s+(?:hayo|haya|yake|yao|hiyo))?(?!\p{L})(?!\s+[yw]a\s)
      `,
      'iu',
    ),
    '# imelipwa',
  ],
];

/** "Imelipwa", "hiyo imeshalipwa kweli": whoever has paid it says how much, when or from what. */
const ASKS_IF_PAID = /^\W*(?:(?:hiyo|hii|ile|hilo)\s+)?(?:i|li|ya)(?:me(?:sha)?|li)lipwa(?:\s+(?:kweli|tayari))?\W*$/iu;

/** What was told last, or the cost that has just been booked and is still owed. */
function debtOf({ lastOrder, spokenOf }: AssistantSession): Spoken | undefined {
  const isNewCost = lastOrder?.isNew && lastOrder.isBooked && lastOrder.draft.mode === 'create';
  return isNewCost ? last(spokenOf, ['cost']) : spokenOf[0];
}

/** "Ilipe yote basi" below what a truck or a customer owes. */
async function withDebtNamed(words: string, turn: Turn): Promise<string> {
  const { sort, name } = debtOf(turn.session) ?? { sort: '', name: '' };
  const isOfDebt = (sort === 'invoice' || sort === 'cost') && name !== '';
  if (!isOfDebt || isAnythingOpen(turn.session) || hasQuestionWord(words) || ASKS_IF_PAID.test(words)) return words;
  const [said, order = ''] = PAYS_IT.find(([each]) => each.test(words)) ?? [];
  const isNamed = (await namesTruckIn(words, turn)) || invoiceRefsIn(words).length > 0;
  if (!said || isNamed || namePlacesIn(words, (await partyNames(turn)).customers).length > 0) return words;
  return words.replace(said, order.replace('#', name));
}

const MOVES = /(?<!\p{L})(?:\p{L}{0,3}(?:hami(?:sh)?|pelek|tum)\p{L}{1,3}|move|transfer|send)(?!\p{L})/iu;
const TELLS_GIVER = /(?<!\p{L})(?:ku)?toka|(?<!\p{L})(?:from|out of)(?!\p{L})/iu;
/** "Yote iliyobaki ihamie kwenye funds za QIM": that of the supplier whose balance was told. */
async function withGiverOfRest(words: string, turn: Turn): Promise<string> {
  const whole = wholeIn(words);
  const [{ sort, name } = { sort: '', name: '' }] = turn.session.spokenOf;
  if (!whole || sort !== 'supplier' || !name || !MOVES.test(words) || TELLS_GIVER.test(words)) return words;
  const [receiver, another] = namePlacesIn(words, (await partyNames(turn)).supplier);
  const isOther = receiver && !name.toLowerCase().includes(words.slice(receiver.from, receiver.to).toLowerCase());
  return isOther && !another && !hasMoney(words)
    ? `${words.slice(0, whole.to)} kutoka ${name}${words.slice(whole.to)}`
    : words;
}

const SORT_OF: { readonly [slot: string]: SpokenSort } = {
  monthlyExpenseDraft: 'truck',
  invoicePaymentDraft: 'invoice',
};

/** While something is summed up, what was asked about since then may join it. */
function withAnotherNamed({ words, session }: Turn): string {
  const [slot = ''] = openDrafts(session);
  const sort = SORT_OF[slot];
  const name = sort && session.isSummaryPast ? last(session.spokenOf, [sort])?.name : '';
  const isOpen = JSON.stringify(openDrafts(session).map((each) => session[each])).includes(`"${name}"`);
  return name && !isOpen ? withAnother(words, name) : words;
}

const OF_FUNDS = /^\D*\b(?:salio|balance|funds|akiba)\b\D*$/i;
/** "Mpaka tuna …", "salio letu kwa Mpaka" */
const HOLDER =
  /(?:^|(?<=\b(?:la|ya|na|kwa|with|at|of)\s))(\p{L}+)(?=\W*$|\s+(?:tuna|wana|ina|ni|iko|ngapi|kiasi|has|have|holds?|for us)\b)/iu;

/** A border or a weighbridge holds none of our funds: where they are asked for, the company of that name is meant. */
async function withHolderNamed(turn: Turn): Promise<Turn> {
  const [, word = ''] = OF_FUNDS.test(turn.words) ? (HOLDER.exec(turn.words) ?? []) : [];
  if (!isWorkOfCompanies(word)) return turn;
  const names = [...(await partyNames(turn)).supplier].filter((name) => name.startsWith(`${word.toLowerCase()} `));
  const [whole = ''] = names.toSorted((a, b) => b.length - a.length);
  const isOne = whole !== '' && names.every((name) => name.split(' ').every((part) => whole.includes(part)));
  return isOne ? { ...turn, words: turn.words.replace(HOLDER, whole) } : turn;
}

const LEFT_TO_PAY = /(?<!\p{L})(?:i|zi|li)me(?:sha)?baki\p{L}*|\bleft\b(?! in\b)|\bremain/iu;

/** "Mapato ya mmiliki huyo huyo, 500000": a message with the names that it only points at. */
export async function withPointedOut(typed: Turn): Promise<string> {
  const turn = await withHolderNamed(typed);
  const { spokenOf } = turn.session;
  // "Itabaki ngapi hapo?" is about what is open, and "haikupita benki hiyo" names no account.
  if (isAnythingOpen(turn.session) && (asksWhatWillBeLeft(turn.words) || namesNoBank(turn.words))) return turn.words;
  const said = isAnythingOpen(turn.session)
    ? withAnotherNamed(turn)
    : await withGiverOfRest(
        await withDebtNamed(await withAllPaid(await withNextPaid(withVerb(turn), turn), turn), turn),
        turn,
      );
  const isAsked = hasQuestionWord(said);
  const { heldPapers } = turn.session;
  const isBelowPaper = heldPapers !== null && !heldPapers.since;
  // "Toa kwenye balance yetu kwao" tells what has paid that paper.
  if (isBelowPaper && !isAsked && takesFromFunds(said) && !hasMoney(said)) return said;
  // "HL-0362 nayo nusu, account hiyo hiyo"
  const isPaid = invoiceRefsIn(said).length > 0;
  // "Mpe pdf" gives nobody money.
  const isOfFile = asksToHandOut(said) || (namesFileFormat(said) && !hasMoney(said));
  const isOrder =
    !isAsked && !isOfFile && (isPaid || hasMoney(said) || movesOrPays(said) || tellsMoney({ words: said, text: said }));
  const words = isOrder ? withNamesOf(spokenOf, said, await namesTruckIn(said, turn)) : said;
  const isOpen = isAnythingOpen(turn.session);
  const isBesideFile = isOnlyWorkOpen(turn.session) && hasMoney(said);
  const mayMean = ({ isOfQuestions, isOfNoOrder, isOfOrders, isGift }: Pointer) =>
    isAsked || (!isOrder && WANTS_TO_KNOW.test(said))
      ? isOfQuestions
      : isOrder && !isOfNoOrder && !(isOfOrders && isOpen && !(isGift && isBesideFile));
  const pointers = POINTERS.filter(
    (each) => mayMean(each) && (isBelowPaper || !each.isBelowPaper) && each.said.test(words),
  );
  if (pointers.length === 0) return words;
  const names = await partyNames(turn);
  const placesOf = (order: string, sort: SpokenSort): readonly { readonly from: number; readonly to: number }[] =>
    sort === 'account' || sort === 'supplier' || sort === 'owner'
      ? namePlacesIn(order, names[sort])
      : (sort === 'truck' || sort === 'paper' ? platesIn(order) : invoiceRefsIn(order)).map((name) => {
          const from = order.indexOf(name);
          return { from, to: from + name.length };
        });
  // "Imebaki ngapi hapo?" right behind a payment: of its invoice.
  const { isNew, slot } = turn.session.lastOrder ?? {};
  const isLeftOfInvoice = isNew && slot === 'invoicePaymentDraft' && LEFT_TO_PAY.test(said);
  return pointers.reduce((order, { sorts: all, said, as }) => {
    const sorts = isLeftOfInvoice && all.includes('account') ? (['invoice'] as const) : all;
    const { sort = sorts[0], name = '' } = last(spokenOf, sorts) ?? {};
    const { 0: found = '', index = 0 } = said.exec(order) ?? {};
    if (!sort || !found) return order;
    const end = index + found.length;
    const withName = (called: string) =>
      `${order.slice(0, index)}${as?.(called, found) ?? called} ${order.slice(end).trimStart()}`.trim();
    // "Petty cash Tunduma, hapo hapo" is only in a hurry.
    if (!as) return name && placesOf(order.replace(found, ' '), sort).length === 0 ? withName(name) : order;
    const isBehind = sorts.some((each) => placesOf(order, each).some(({ from }) => from >= end && from <= end + 1));
    if (isBehind) return order;
    // "Petty cash dar has 1m, take 50k from there" says it already, and "Gurudumu need it, give them 2m" means them.
    const before = placesOf(order, sort).findLast(({ to }) => to <= index);
    if (before) return sort === 'account' ? order.replace(found, '') : order;
    // Nobody knows whose balance it is: as an unknown name it is asked about.
    return name || said === THEIRS ? withName(name || 'hapo') : order;
  }, words);
}
