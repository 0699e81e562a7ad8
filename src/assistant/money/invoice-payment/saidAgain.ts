import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { deniesMoney, saysWrong } from '@/assistant/money/talk/names-notes/wrongFields';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { callsOff, putsOff, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { movesMoney } from '../../reading/moneyVerbs';
import type { Meaning } from '../../requests/meanings';
import { readRequest } from '../../requests/readRequest';
import type { InvoicePaymentDraft } from './paymentDraft';

/** What may be said of money that has come in, without saying anything else than its summary does */
const OF_ARRIVAL: readonly Meaning[] = [
  ...(['arrived', 'received', 'money', 'amount', 'banks', 'contact', 'records', 'invoices', 'that', 'which'] as const),
];
const SPEAKS_OF_IT: readonly Meaning[] = ['arrived', 'received', 'that', 'contact'];
const PAYS: readonly Meaning[] = ['pay', 'willPay'];
/** "Nimepiga simu", "wamethibitisha", "I checked", "what landed": somebody has looked whether it is there. */
const HAS_LOOKED =
  /^(?:(?:ni|tu|a|wa)(?:me|li)(?:i|wa|m)?(?:pig|ongea|uliz|thibitish|sema|on[ae]|cheki|angali|hakiki)\p{L}*|checked|called|asked|confirm(?:s|ed)|sees?|saw|seen|says?|said|landed|reached|got|phone|simu)$/iu;
const ORDERS = /^(?:tu)?(?:i|zi)?(?:book|record|post|enter|save|put|wek[ae]|andik[ae]|rekodi|ingiz[ae])$/iu;
/** "Nitawafuatilia iliyobaki", "I'll sort out the rest with them": what its user does himself */
const WILL_DO =
  /^(?:(?:and|na|but|lakini|then|\p{L}+)\s+)?(?:(?:i|we)(?:['’]ll|\s+will|\s+shall)|(?:ni|tu)ta\p{L}{3,})(?!\p{L})/iu;
/** "Book what …", "weka hiyo", "iliyoingia ni …", "nimepiga simu", "the bank has …": no list is asked for */
const ORDERS_OR_TELLS = new RegExp(
  wrapped`
    ^(?:tu)?(?:i|zi)?(?:book|record|post|enter|save|put|wek[ae]|andik[ae]|rekodi|ingiz[ae])(?!\p{L})|
    (?<!\p{L})(?:ni|nd[iy]+o|is|was|has|have|i|we|they|(?:ni|tu|a|wa|i|ya|zi)(?:me|li)(?!yo|zo)\p{L}{2,})(?!\p{L})
  `,
  'iu',
);
const OTHERWISE =
  /\?|(?<!\p{L})(?:not|never|half|nusu|part|kidogo|sehemu|all|full|whole|[yzw]ote|pia|too|also|ha(?:i|ya|zi|wa|tu)(?:ja|ku|ta)?\p{L}{3,}|\p{L}+n['’]t)(?!\p{L})/iu;
const A_FIGURE = /^[\d.,]+[km]?$/i;
const RELATIVE = /(?<=\p{L}[^,.;]*\s)what(?:ever)?(?!\p{L})/giu;

function isShownIn(clause: string, { amount, amountUsd, paymentDate, invoiceNumber }: InvoicePaymentDraft): boolean {
  return (
    readNamedAmounts(clause).every(({ value }) => value !== null && [amount, amountUsd].includes(value)) &&
    dayPlacesIn(clause).every(({ day }) => day === paymentDate) &&
    invoiceRefsIn(clause).every((number) => number === invoiceNumber)
  );
}

function saysNothingNew(clause: string, draft: InvoicePaymentDraft): boolean {
  if (OTHERWISE.test(clause) || hasQuestionWord(clause.replace(RELATIVE, ' ')) || !isShownIn(clause, draft))
    return false;
  if ([putsOff, callsOff, deniesMoney, saysWrong].some((test) => test(clause))) return false;
  const { says, left, names, currency } = readRequest(clause);
  if (WILL_DO.test(clause)) return !movesMoney(clause) && !PAYS.some((said) => says.has(said)) && !/\d/.test(clause);
  const hasLooked = clause.split(/\s+/).some((word) => HAS_LOOKED.test(word));
  return (
    ORDERS_OR_TELLS.test(clause) &&
    [...says].every((said) => OF_ARRIVAL.includes(said)) &&
    (hasLooked || SPEAKS_OF_IT.some((said) => says.has(said))) &&
    left.every((word) => [A_FIGURE, ORDERS, HAS_LOOKED].some((test) => test.test(word))) &&
    names.length === 0 &&
    !currency
  );
}

/**
 * "Book what actually reached us, I will chase them for the rest", "nimepiga simu benki, iliyoingia ni 2,700,000": held against
 * the payment that waits, each clause has only what that has.
 */
export function saysOnlyWhatIsShown(words: string, draft: InvoicePaymentDraft): boolean {
  const { rest } = readOpening(words);
  const clauses = clausesOf(rest);
  return clauses.length > 0 && clauses.every((clause) => saysNothingNew(clause, draft));
}

const IS_OF = String.raw`(?<!\p{L})(?:ni|nd[iy]+o|is|was|it['’]s|ilikuwa|for|into|on|to|kwenye|katika|kwa|(?:i|ya|zi)(?:me|li)ingia)\s+(?:\p{L}+\s+){0,2}?`;
const ANOTHER = new RegExp(
  `${IS_OF}(?:(?:(?:an)?other|different)\\s+(?<ours>invoice|account)|(?<yetu>invoice|ankara|akaunti|account)\\s+(?:ny)?ingine)(?!\\p{L})`,
  'iu',
);

/** "Mteja amesema ni ya invoice nyingine": which one has to be told; null where nothing is said to be another. */
export function calledAnother(words: string): string | null {
  const { ours, yetu = ours } = ANOTHER.exec(words)?.groups ?? {};
  const isOpen =
    !/\d|\?/.test(words) && !hasQuestionWord(words) && !/(?<!\p{L})(?:pia|too|also)(?!\p{L})/iu.test(words);
  if (!yetu || !isOpen) return null;
  return /^a(?:k|c)/i.test(yetu) ? 'akaunti sio sahihi' : 'invoice sio sahihi';
}
