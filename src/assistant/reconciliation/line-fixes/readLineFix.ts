import { beginsWithCommand } from '@/assistant/language/commandWords';
import { anywhere } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { parseInvoiceRef } from '@/assistant/reading/names/readInvoiceReference';
import { onlyPointsAtTruck } from '@/assistant/reading/names/truckSaidAgain';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { FOR_NO_TRUCK } from '@/assistant/reconciliation/booked-as/namedPayments';
import { isChargeOfOthers } from '@/assistant/reconciliation/matching/bankCharges';
import { lineFixIn } from '@/assistant/reconciliation/reconciliationCommands';
import type { BankReconLineFix, FixKind } from '@/assistant/reconciliation/reconciliationTypes';
import { DOES_NOT_KNOW } from '@/assistant/uploads/line-orders/sortedLines';
import { wrapped } from '@/core/text/wrapped';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { dayOfLine, noteOfLine } from './lineDetails';
import { withoutRemarks } from './remarks';

/** "Iache", "ziondoe", "usizipost", "zisiwekwe"; "usiku" is a time of day. */
export const LEAVES_OUT = new RegExp(
  wrapped`
    \b(?:
      (?:i|zi|ya|u)?(?:ache|achwe|kuacha|toe|ondoe|puuze|ruke|fute)|achana na\w*|acha|toa|ondoa|puuza|ruka|futa|
      usi(?!ku\b)\w+|(?:i|zi|ya)si(?!we\b)\w{2,}e|ignore|skip|leave|drop|remove|delete|
      (?:don['’]?t|do not|never)\s+(?:touch|post|book|enter|record|include|add|put|save)
    )\b
  `,
  'i',
);
/** "Puuza", "futa": of the others, what the bank has moved is still to be explained some day. */
const DROPS = /\b(?:(?:i|zi|ya|u)?(?:puuze|fute)|puuza|futa|acha(?:na na\w*)?|ignore|skip|drop|remove|delete)\b/i;
const FOR_NOW = /\b(?:kwanza|bado|kwa sasa|for now|not yet|leo|today)\b/i;
/** The command for a line that somebody leaves out: for good, or until he comes back to it. */
export const leavingWord = (text: string) => (DROPS.test(text) && !FOR_NOW.test(text) ? 'puuza' : 'iache');
const UNDONE = anywhere('zinafutana, zimefutana, cancel out, duplicate, imejirudia, zimejirudia, imerudiwa');
const CHARGE = anywhere(
  'bank charge, charges, fee, fees, tozo, makato, ada ya benki, gharama za benki, gharama ya benki',
);
const VAT = /\b(?:vat|gross|bila vat)\b|[×x]1\.18/i;
const FINE = anywhere('sawa, ok, sawa tu, ni kawaida');
const DOLLARS = anywhere('usd, dollar');
const PART = anywhere('advance, awali, kwanza, final, mwisho, salio');
const PAYMENT = anywhere('malipo, payment, lipa, invoice, ankara');
const TO_SUPPLIER = anywhere('supplier, wasambazaji, ledger, topup, top-up, top up');
const CAME_IN = anywhere('imeingia, iliingia, zimeingia, ziliingia, came in, money in, deposit, credit, mapokezi');
const WENT_OUT = anywhere('imetoka, ilitoka, zimetoka, zilitoka, went out, money out, withdraw, withdrawal, debit');
const SUPPLIER_NAMED =
  /\b(?:supplier|wasambazaji|top[ -]?up\s+(?:ya|of|for|to|kwa|kwenda))\b\s*[:-]?\s*([a-z0-9][a-z0-9 ./&-]{1,40})/i;
/** "Topup ya supplier", "kwa 2605": a name is neither. */
const NO_NAME = /^(?:(?:a|the|our|ya|wa|kwa)\s+)*(?:suppliers?|wasambazaji|msambazaji|top[ -]?up|[\d.,\s]+)$/i;
const OWN_ACCOUNT = /\b(?:uhamisho|kuhamisha|tumehamisha|transfer\w*|moved)\b.*\b(?:akaunti|accounts?|a\/c)\b/i;
const KNOWN_SUPPLIER = anywhere('qim, selcom, puma, afroil, mirlo, nuvik, velmora');

/** "Sio yetu, wamekosea benki": whoever it belongs to, it isn't for our books. */
const NOT_OURS = new RegExp(
  wrapped`
    ^(?:(?:hii|hiyo|ni|ilikuwa|is|was)\s+)*(?:
      (?:(?:si|sio|siyo)\s+[yzlw]etu|ha[iyz]i?tuhusu|not ours)\b|
      (?:[yzl]a\s+)?(?:(?:[yzl]a|kwa)ngu|binafsi|private|mine|(?:my\s+own|personal)(?:\s+money)?)
      (?:\s+(?:mwenyewe|binafsi|tu|pia|personally|too))*\W*$
    )
  `,
  'i',
);
/** "Mstari 2 sijui", "subiri": nobody has said what it is, and it isn't booked until somebody does. */
const NOT_KNOWN = new RegExp(
  wrapped`
    ^(?:(?:hii|hiyo|hizo|bado|kwanza|na)[\s,]+)*(?:
      ${DOES_NOT_KNOW}|
      (?:
        sina uhakika|(?:i )?(?:don'?t|do not) know|not sure|(?:i|zi|u)?(?:subiri|ngoj[ae])|wait|hold|
        (?:ni|tu)ta(?:andik|ingiz|wek|rekod|post|uliz|angali)\w*|i(?:'ll| will)
      )\b
    )
  `,
  'i',
);

/** "Ni hold tu", "sio muamala": no money has moved. */
const NO_MOVEMENT = new RegExp(
  wrapped`
    \b(?:si|sio|siyo|not(?: an?)?)\s+(?:muamala|malipo|transaction|payment|pesa)\b|
    ^(?:ni\s+|is\s+(?:an?\s+)?)?(?:on\s+)?(?:hold|pending|reserved?|zuio)\b|\b(?:haija|hazija)(?:pita|toka|ingia)\b
  `,
  'i',
);

/** "Ipo tayari", "270,000 iko kwenye vitabu": booking the line would book that twice. */
const IN_BOOKS = new RegExp(
  wrapped`
    \b(?:tayari|already)\s+(?:ipo|iko|imo|zipo|ziko|zimo)\b|
    \b(?:ipo|iko|imo|zipo|ziko|zimo|yapo|yamo|is|are)\s+
    (?:tayari|already|kwenye (?:vitabu|mfumo)|in the (?:books|system))\b|
    \b(?:i|zi|ya|ni|tu|wa|a)mesha(?:rekod|ingiz|wek|post|andik|lip)\w*|
    \b(?:i|zi|ya|ni|tu|wa|a)me(?:rekod|ingiz|wek|post)\w*\s+tayari\b|\balready (?:booked|recorded|posted|there|in)\b
  `,
  'i',
);
export const PARTLY = 'partly-booked';

/** "Nimetoa cash bado sijaitumia, iko kwenye droo": the company still has it, so it paid for nothing. */
export const STILL_HELD = new RegExp(
  wrapped`
    (?<!\p{L})(?:si|ha\p{L}{1,3})ja\p{L}*(?:tumi|matumiz)\p{L}+|(?<!\p{L})(?:unspent|unused)(?!\p{L})|
    (?:(?<!\p{L})not|n['’]t)\s+(?:yet\s+)?(?:been\s+)?(?:spent|used|spend|use)(?!\p{L})|
    (?<!\p{L})bado\s+(?:i[pk]o|zi[pk]o|imo|zimo|nina|ninayo|tuna|tunayo)(?!\p{L})|
    (?<!\p{L})(?:i|zi)[pk]o\s+(?:\p{L}+\s+){0,2}(?:droo\p{L}*|sefu\p{L}*|kabati\p{L}*|mkononi|drawer|safe)(?!\p{L})|
    (?<!\p{L})\p{L}*wek(?:a|wa)\s+(?:kwenye|katika|ndani ya)\s+(?:droo\p{L}*|sefu\p{L}*|kabati\p{L}*)(?!\p{L})|
    (?<!\p{L})(?:petty cash|cash|akaunti|till|droo)\s+(?:hiyo hiyo|hii hii|ile ile|hiyohiyo|hiihii)(?!\p{L})|
    (?<!\p{L})(?:same|this)\s+(?:petty cash|till|cash ?box|drawer)(?!\p{L})|
    (?<!\p{L})in(?:to)? (?:the|our|my)\s+(?:\p{L}+\s+)?(?:drawer|safe|cash ?box)(?!\p{L})|
    (?<!\p{L})still\s+(?:have|holding|in|with)(?!\p{L})
  `,
  'iu',
);
export const HELD = 'still-held';
/** Of a line that was left out, these name no module where it can be booked. */
export const NAMES_NO_MODULE: readonly (string | undefined)[] = [undefined, PARTLY, HELD];

/** "Mstari 2 sio bank charge, ni …" */
const DENIED = new RegExp(
  wrapped`
    ^(?:sio|siyo|si|ha(?:i|zi|ya)kuwa|ha(?:i|zi|wa)?na|not|(?:is|was|were|are)n'?t)\b.*?
    (?:[\s,](?:ni|bali|ilikuwa|zilikuwa|but|it'?s|it (?:is|was))\s+|,\s+(?=(?:wa|a|tu)(?:me|li)\w+\s)|$)
  `,
  'i',
);

/** "Ni ya Makambako, si Chalinze"; what stands behind a comma is said anew: "for QT-0341 not QT-0345, 1700" */
const DENIED_AFTER = /(?<=\S)[\s,]+(?:sio|siyo|si|not)\s(?:[^,]|,(?=\d{3}))*/i;

/** "Ni malipo mengine", "haijarekodiwa, iweke": another payment than the one in the books. */
const NEW = new RegExp(
  wrapped`
    ^(?:ni\s+)?(?:(?:malipo|payment|pesa|a|the)\s+)*(?:mpya|mengine|nyingine|tofauti|new|another|different)
    (?:\s+(?:one|payment))?\W*$|
    ^(?:ha[iy]\w*ja(?:rekodiwa|wekwa|ingizwa|post\w*)|not (?:yet )?(?:booked|recorded|posted)|iweke)\b
  `,
  'i',
);

/** "Mteja Twiga Tiles", "malipo ya Twiga Tiles", "mafuta ya Tunduma": who has paid, or what for. */
const ABOUT = new RegExp(
  wrapped`
    ^(?:ni\s+)?(?:(?:malipo|payment|pesa|deposit)\s+(?:(?:ya|za|kutoka(?: kwa)?|from|of|for)\s+))?
    (?:(?:mteja|customer)\s+)?(?!(?:invoice|ankara)\b)([a-z][\w &.'/-]{2,60})$
  `,
  'i',
);

/** "Na ya cash ya Mussa ni …" only names the line once more. */
const NAMES_LINE =
  /^\W*(?:(?:na|and|pia)\s+)?(?:(?:ile|hiyo)\s+)?[yz]a\s[^,;]*?\s(?:ni|ilikuwa|zilikuwa)\s+(?=\p{L}{3})/iu;

/** "Ya chai na vitafunio", "18,000 ya photocopy" */
const withoutJoin = (text: string) =>
  withoutRemarks(text)
    .replace(NAMES_LINE, '')
    .replace(/^[\s,;:]+|\s+$/g, '')
    .replace(/[\s,]+(?:sawa|ok|okay|tafadhali|please|asante|thanks)\W*$/i, '')
    .replace(/^(?:(?:tu|wa|i|zi)(?:li|me)(?:lipa|lipwa|toa|toka|kuwa)\s+)?(?:kwa ajili (?:ya|za|wa)\s+)?/i, '')
    .replace(/^(?:(?:ni|nd[io]y?o?|is|was|were|are|ya|za|wa|for|of|the|tzs|usd|\d[\d,.]*)\s+)+/i, '');

function aboutIn(detail: string): string | undefined {
  const about = /^(?:malipo|payment|lipa|invoice|ankara|hayo|hii)$/i.test(detail) ? undefined : ABOUT.exec(detail)?.[1];
  return about && !/\d/.test(about) ? withoutJoin(about) : undefined;
}

/** "Ni ya hiyo", where nothing was spoken of, tells nothing. */
const ONLY_POINTS = /^(?:hiyo|hizo|hii|hizi|ile|zile|that|this|it)(?:\s+one)?$/i;

/** "Order SO-0122 ya Gurudumu" */
const ORDER = /\b(?:orders?|oda|lpo)\b|\bSO[- ]?\d{3,}\b/i;
/** "Sio ya Safina": whoever is meant instead, nobody has said. */
function deniedOf(detail: string, is: (kind: FixKind, ref?: string) => BankReconLineFix): BankReconLineFix | null {
  return DENIED.test(detail) && !CHARGE.test(detail) ? is('pays') : null;
}

export type SideFix = 'came_in' | 'went_out';

/** "Cash withdraw ya vifaa vya ofisi", "withdrawal dizeli ya generator": what it was for stands behind the side. */
const SIDE_FOR = new RegExp(
  wrapped`
    \b(?:
      (?:withdraw\w*|wdl|deposit\w*)\s+(?!kwa\s|kutoka\s|from\s|by\s|\p{L}+$)|
      (?:withdraw\w*|wdl|deposit\w*|(?:i|zi|ya)(?:me|li)(?:toka|ingia))\s+(?=(?:kwa ajili )?(?:ya|za|for|of)\s)
    )(?:(?:kwa ajili )?(?:ya|za|for|of)\s+)?(\p{L}[\p{L}\s&'/-]{2,60})$
  `,
  'iu',
);

/** "Ni withdrawal, matengenezo ya generator": what stands beside the side, as a clause of its own. */
function purposeBeside(detail: string): string | undefined {
  const others = detail.split(/[,;.:]\s+|\s[-–]\s/).filter((clause) => sideIn(clause) === null);
  const tells = (clause: string) =>
    /\p{L}{3}/u.test(clause) && !readAnswer(clause) && !beginsWithCommand(clause) && !NOT_KNOWN.test(clause);
  const [only, another] = others.filter(tells).map(withoutJoin);
  return another ? undefined : only;
}

/** "2 na 3 zimetoka, 1 imeingia": what is said first is about the lines named first. */
function sideIn(detail: string): SideFix | null {
  const [into, out] = [detail.search(CAME_IN), detail.search(WENT_OUT)];
  if (into >= 0 && (out < 0 || into < out)) return 'came_in';
  return out >= 0 ? 'went_out' : null;
}

/** "Mstari 3, ile ya lita 150, ni ya T 103 DQC", "mstari 6 ile POS ya 930,000 ni dizeli": the line is named twice. */
const NAMED_AGAIN =
  /^[\s,]*(?:(?:ile|hiyo|hii|that|the)\s(?:[^,]|,(?=\d{3}))+,|(?:ile|that)\s(?!(?:ni|ilikuwa|is|was)\s)(?:[^,]|,(?=\d{3}))+?)\s+(?=(?:ni|ilikuwa|is|was|it'?s)\s)/i;

/** What a text says of a line; null where it names only the line, or says what it isn't. */
export function parseBankReconLineFixCommand(text: string): BankReconLineFix | null {
  const said = lineFixIn(text);
  const fix = said && { ...said, detail: said.detail.replace(NAMED_AGAIN, '') };
  if (!fix) return null;
  const { lineIndex } = fix;
  const is = (kind: FixKind, ref?: string) => ({ lineIndex, kind, ref, said: fix.detail });
  const leftOut = () => ({
    ...is('ignored'),
    ...(leavingWord(text) === 'iache' && { isForNow: true as const }),
  });
  if (NO_MOVEMENT.test(fix.detail) || NOT_OURS.test(fix.detail)) return is('ignored');
  if (NOT_KNOWN.test(fix.detail)) return leftOut();
  if (STILL_HELD.test(fix.detail)) return is('ignored', HELD);
  const [note, day] = [noteOfLine(fix.detail), dayOfLine(fix.detail)];
  if (note) return is('about', note);
  if (day) return { ...is(sideIn(fix.detail) ?? 'dated'), day };
  const detail = fix.detail.replace(DENIED, '').replace(DENIED_AFTER, '');
  const isDenied = detail !== fix.detail && CHARGE.test(fix.detail) && !CHARGE.test(detail);
  if (invoiceNumbersIn(detail).length > 1) return is('pays', detail);
  if (ONLY_POINTS.test(withoutJoin(detail)) || onlyPointsAtTruck(withoutJoin(detail))) return null;
  // "Puuza mstari 3"
  if (!detail) return isDenied ? is('no_charge') : LEAVES_OUT.test(text) ? leftOut() : deniedOf(fix.detail, is);
  // "Usiweke mstari 2, ni ya binafsi"
  const [before = ''] = text.split(/\b(?:mi?stari|lines?|rows?|namba)\b/i);
  if ([detail, before].some((each) => UNDONE.test(each))) return is('ignored');
  if ([detail, before].some((each) => LEAVES_OUT.test(each))) return leftOut();
  if (IN_BOOKS.test(detail)) return is('ignored', /\d/.test(detail) ? PARTLY : undefined);
  if (OWN_ACCOUNT.test(detail)) return is('ignored', 'cash-transfers');
  if (CHARGE.test(detail) && !isChargeOfOthers(detail)) return is('bank_charge');
  if (VAT.test(detail) && FINE.test(detail)) return is('vat_ok');
  if (DOLLARS.test(detail) && PART.test(detail)) return is('usd_split');
  const invoice = ORDER.test(detail) ? null : parseInvoiceRef(detail);
  const named = SUPPLIER_NAMED.exec(detail)?.[1]?.trim();
  const supplier = named && !NO_NAME.test(named) ? named : KNOWN_SUPPLIER.exec(detail)?.[0];
  if (invoice) return is('invoice_payment', invoice);
  const side = sideIn(detail);
  if (side)
    return {
      ...is(side, SIDE_FOR.exec(detail)?.[1] ?? purposeBeside(detail)),
      amount: readReplyAmount(detail) ?? undefined,
    };
  if (ORDER.test(detail)) return is('ignored', 'order-payments');
  if (TO_SUPPLIER.test(detail) || (supplier && !PAYMENT.test(detail))) return is('supplier_payment', supplier);
  if (NEW.test(detail)) return is('about', '');
  const about = aboutIn(detail);
  // What it was denied to be is left out of its words: "ya kuosha gari, sio ya safari".
  const isOfNoTruck = FOR_NO_TRUCK.test(fix.detail) && !FOR_NO_TRUCK.test(detail);
  if (about) return is('about', isOfNoTruck ? `${about} ya ofisi` : about);
  if (PAYMENT.test(detail) && !/\d/.test(detail)) return is('invoice_payment');
  // Whatever else is said in words tells what it was for; a bare figure tells nothing.
  return /[a-z]{3}/i.test(detail) ? is('about', withoutJoin(detail)) : null;
}

/** "Before we post, pay Gurudumu their SO-0120": whatever stands before it, it orders something else. */
const ORDERS_OTHER =
  /(?:^|[,;.]\s+)(?:(?:first|then|kwanza|please|tafadhali|halafu|kisha)\s+)?(?:pay|lip(?:a|ia)|withdraw|transfer|hamisha|send|tuma|top ?up|toa)\s+(?!(?:it|that|hiyo|hii)\b)\p{L}/iu;

/** An answer to "Mstari 3 ni nini?", such as "bank charge". With an amount it may be an order. */
export function saysWhatLineIs(words: string): boolean {
  const answer = words.trim().replace(/^ni\s+/i, '');
  const kinds = [LEAVES_OUT, CHARGE, VAT, DOLLARS, PAYMENT, TO_SUPPLIER, CAME_IN, WENT_OUT];
  // "Ni kodi ya godown"
  const tells = answer !== words.trim() && /^\p{L}{3}/u.test(answer) && !readAnswer(answer);
  const isKind = tells || parseInvoiceRef(answer) !== null || kinds.some((kind) => kind.exec(answer)?.index === 0);
  const isOrder =
    beginsWithCommand(answer) || ORDERS_OTHER.test(answer) || (/\d/.test(answer) && !parseInvoiceRef(answer));
  return isKind && !isOrder && !hasQuestionWord(words);
}
