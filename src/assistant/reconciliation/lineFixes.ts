import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { moduleTitle } from '../actions/moduleAccess';
import { beginsWithCommand } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { formatTzsVatRuleShort } from '../money/invoice-payment/bankVat';
import { readAnswer } from '../reading/readAnswer';
import { parseInvoiceRef } from '../reading/readInvoiceReference';
import { readReplyAmount } from '../reading/readReplyAmount';
import { onlyPointsAtTruck } from '../reading/truckSaidAgain';
import { DOES_NOT_KNOW } from '../uploads/sortedLines';
import { isChargeOfOthers } from './bankCharges';
import { chargeNotes, reconcileBankStatement } from './matchStatement';
import { asTruckCost, isTruckCost, tellsTruckCost } from './namedPayments';
import { lineFixIn } from './reconciliationCommands';
import { findingAt, lineText, reviewableFindings } from './reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconLineFix,
  type FindingStatus,
  type FixKind,
  findingKey,
} from './reconciliationTypes';
import { withoutRemarks } from './remarks';
import { dayOfLine, noteOfLine } from './saidBeside';
import { onSide } from './statementRows';
import { tellOfOthers } from './tellingWords';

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
const NOT_OURS = /^(?:(?:hii|hiyo|ni)\s+)*(?:(?:si|sio|siyo)\s+[yzlw]etu|ha[iyz]i?tuhusu|(?:is\s+)?not ours)\b/i;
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
const PARTLY = 'partly-booked';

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
const HELD = 'still-held';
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

/** "Ya chai na vitafunio", "18,000 ya photocopy" */
const withoutJoin = (text: string) =>
  withoutRemarks(text)
    .replace(/^[\s,;:]+|\s+$/g, '')
    .replace(/[\s,]+(?:sawa|ok|okay|tafadhali|please|asante|thanks)\W*$/i, '')
    .replace(/^(?:(?:tu|wa|i|zi)(?:li|me)(?:lipa|lipwa|toa|toka|kuwa)\s+)?(?:kwa ajili (?:ya|za|wa)\s+)?/i, '')
    .replace(/^(?:(?:ni|is|was|were|are|ya|za|wa|for|of|the|tzs|usd|\d[\d,.]*)\s+)+/i, '');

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

type SideFix = 'came_in' | 'went_out';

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
  if ([NO_MOVEMENT, NOT_KNOWN, NOT_OURS].some((test) => test.test(fix.detail))) return is('ignored');
  if (STILL_HELD.test(fix.detail)) return is('ignored', HELD);
  const [note, day] = [noteOfLine(fix.detail), dayOfLine(fix.detail)];
  if (note) return is('about', note);
  if (day) return { ...is(sideIn(fix.detail) ?? 'dated'), day };
  const detail = fix.detail.replace(DENIED, '').replace(DENIED_AFTER, '');
  const isDenied = detail !== fix.detail && CHARGE.test(fix.detail) && !CHARGE.test(detail);
  if (invoiceNumbersIn(detail).length > 1) return is('pays', detail);
  if (ONLY_POINTS.test(withoutJoin(detail)) || onlyPointsAtTruck(withoutJoin(detail))) return null;
  // "Puuza mstari 3"
  if (!detail) return isDenied ? is('no_charge') : LEAVES_OUT.test(text) ? is('ignored') : deniedOf(fix.detail, is);
  // "Usiweke mstari 2, ni ya binafsi"
  const [before = ''] = text.split(/\b(?:mi?stari|lines?|rows?|namba)\b/i);
  if ([detail, before].some((each) => LEAVES_OUT.test(each) || UNDONE.test(each))) return is('ignored');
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
  if (about) return is('about', about);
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

const isSideFix = (kind: FixKind): kind is SideFix => kind === 'came_in' || kind === 'went_out';

/** What a user says of a line nearly always says which way its money went. */
const IMPLIED: Partial<Record<FixKind, SideFix>> = {
  bank_charge: 'went_out',
  supplier_payment: 'went_out',
  invoice_payment: 'came_in',
};

const WENT_TO = /(?<!\p{L})(?:kwenda|\p{L}+(?:enda|hamia|ingia)|kwenye|into|to)(?!\p{L})/iu;
const CAME_FROM = /(?<!\p{L})(?:\p{L}*toka|from)(?!\p{L})/iu;

/** "Imeenda petty cash Dar": of money that may have gone either way, the other account tells which. */
function sideOfTransfer({ transfer, said = '' }: BankReconLineFix): SideFix | undefined {
  if (!transfer) return undefined;
  return WENT_TO.test(said) ? 'went_out' : CAME_FROM.test(said) ? 'came_in' : undefined;
}

type RunFix = 'pays' | 'dated';

const isRunFix = (kind: FixKind): kind is RunFix => kind === 'pays' || kind === 'dated';

/** A new run makes of the line what was said of it. */
export const isForRun = ({ kind, supplier, day }: BankReconLineFix): boolean =>
  isRunFix(kind) || supplier !== undefined || (isSideFix(kind) && day !== undefined);

type Said = BankReconDraft['said'];

/** The day of a line stays beside whatever else is said of it. */
export function withSaid(said: Said, key: string, fix: BankReconLineFix): Said {
  const earlier = said[key];
  const next = fix.kind === 'dated' && earlier ? earlier : fix;
  return { ...said, [key]: { ...next, day: fix.day ?? earlier?.day } };
}

/** The line with the side that the user has named. */
export function withSaidSide(line: BankReconLine, fix: BankReconLineFix | undefined): BankReconLine {
  const side = fix && (isSideFix(fix.kind) ? fix.kind : line.unclear && (IMPLIED[fix.kind] ?? sideOfTransfer(fix)));
  if (!side || (line.isProven && !line.unclear)) return line;
  // What its balance proves, nobody's word changes.
  return onSide(line, side === 'went_out' ? 'debit' : 'credit', line.unclear ? fix.amount : undefined);
}

const RESOLVED: Readonly<Record<Exclude<FixKind, SideFix | 'about' | 'no_charge' | RunFix>, FindingStatus>> = {
  bank_charge: 'bank_charge',
  vat_ok: 'matched_vat_gross',
  usd_split: 'usd_advance',
  ignored: 'matched',
  invoice_payment: 'matched',
  supplier_payment: 'matched',
};

function fixNote({ kind, ref }: BankReconLineFix): string {
  const named = ref ? ` ${ref}` : '';
  const what = ref ? ` (${ref})` : '';
  switch (kind) {
    case 'invoice_payment':
      return `Umethibitisha: malipo ya invoice${named} — tutaunganisha na mfumo.`;
    case 'supplier_payment':
      return `Umethibitisha: malipo ya supplier${named} — kama hayapo kwenye ledger yake, "Ilinganisha salio" itayaweka.`;
    case 'bank_charge':
      return 'Umeweka kama bank charge — tayari kwa cash withdraw (BANK CHARGES).';
    case 'vat_ok':
      return `Umethibitisha: ${formatTzsVatRuleShort()}`;
    case 'usd_split':
      return 'Umethibitisha malipo ya USD (advance/final) — angalia split ya awali na mwisho.';
    case 'no_charge':
      return 'Sawa, si bank charge. Ni nini? Bila jibu, "Ilinganisha salio" itaiweka kama pesa iliyotoka.';
    case 'came_in':
      return `Umesema pesa hii iliingia${what} — "Ilinganisha salio" itaiweka.`;
    case 'went_out':
      return `Umesema pesa hii ilitoka${what} — "Ilinganisha salio" itaiweka.`;
    case 'dated':
    case 'pays':
      return 'Sawa.';
    case 'about':
      if (!ref) return 'Umesema ni malipo mengine — "Ilinganisha salio" itayaweka.';
      return `Umesema ni "${ref}" — itaandikwa hivyo "Ilinganisha salio" ikiiweka.`;
    case 'ignored':
      if (ref === PARTLY)
        return 'Sehemu yake ipo kwenye vitabu, kwa hiyo mstari huu hauwekwi mzima. Kilichobaki kiandike peke yake, mfano "toa 30,000 … ya chai".';
      if (ref === HELD)
        return 'Bado ni pesa yenu, haijalipia kitu: mstari huu hauwekwi kama malipo. Ikiwa imehamia petty cash nyingine, iandike kama uhamisho.';
      if (ref) {
        const what = ref === 'order-payments' ? 'Malipo ya order' : 'Uhamisho kati ya akaunti zenu';
        return `${what} siuweki hapa: uandike kwenye ${moduleTitle(ref)}. Mstari huu umeachwa, hautawekwa kama malipo.`;
      }
      return 'Umepuuza mstari huu — hautaonekana tena kwenye ukaguzi.';
  }
}

/** "Advance za mafuta" is money that a supplier keeps for the company, but one on somebody's salary is none of his. */
const IS_KEPT_THERE =
  /^(?!.*\b(?:mshahara|salary|dereva|driver|staff)\b).*\b(?:advance|deposit|pre-?paid|top ?-?up)\b/i;

/** Whoever says what else a line is, or that its money moved, takes it for another payment than the one in the books. */
function withDoubtSettled(
  finding: BankReconFinding,
  { kind, ref = '', said = ref }: BankReconLineFix,
): BankReconFinding {
  const { isDoubtful, near = finding.systemLine?.narration, invoices } = finding;
  if (isTruckCost(finding) && kind === 'about' && tellsTruckCost(ref)) return finding;
  // That it came in, or is another payment, doesn't deny the invoice that the bank names.
  const isMoved = isSideFix(kind) && !(kind === 'came_in' && invoices);
  // "Another payment" or "it went out" doesn't tell which supplier got it.
  const isNew = (isMoved || (kind === 'about' && !ref && !invoices)) && !(near === 'supplier' && !ref);
  // "Matairi", of money for a tyre shop, tells what the supplier is paid for.
  const sold = finding.supplier ? costKindIn(ref) : null;
  const isSold = sold !== null && sold === costKindIn(finding.bankLine?.narration ?? '');
  const isOfSupplier = isSold || (finding.supplier !== undefined && IS_KEPT_THERE.test(said));
  const isOther = isDoubtful && near !== undefined && !isOfSupplier && (isNew || tellOfOthers(ref, near));
  return isOther
    ? { ...finding, isDoubtful: false, invoices: undefined, supplier: undefined, transfer: undefined }
    : finding;
}

/** It was taken for a charge or a truck's cost, and is something else. */
function asPlainPayment({ postAmount: _, postNotes: __, ...finding }: BankReconFinding): BankReconFinding {
  const { narration = '', debit = 0 } = finding.bankLine ?? {};
  return { ...finding, status: 'unmatched_bank', note: `Pesa imetoka benk — ${formatWithCents(debit)}: ${narration}` };
}

/** "SMS fee ni ya mwezi" tells of the charge itself, "ni mafuta" of something else. */
const isOfAnother = (about = '') => costKindIn(about) !== null || isChargeOfOthers(about);

/** "Alikuwa wa Mbeya, alimaliza jana": what somebody did there doesn't tell what a truck's cost was for. */
const TELLS_TALE = /^(?:(?:a|wa|tu|ni)(?:li|me|na|ta)\p{L}{2,}|he|she|they|we)\s/iu;
const isTale = (finding: BankReconFinding, { kind, ref = '', said = '' }: BankReconLineFix) =>
  isTruckCost(finding) && kind === 'about' && TELLS_TALE.test(said) && !tellsTruckCost(ref);

/** The finding as the user has explained it. */
function explained(found: BankReconFinding, fix: BankReconLineFix): BankReconFinding {
  if (isRunFix(fix.kind) || isTale(found, fix)) return found;
  if (found.status === 'bank_charge' && fix.kind === 'about' && !isOfAnother(fix.ref)) {
    return { ...found, postNotes: [found.postNotes, fix.ref].filter(Boolean).join(' — ') };
  }
  const isCharge = found.status === 'bank_charge' && !['bank_charge', 'ignored'].includes(fix.kind);
  const finding = withDoubtSettled(isCharge ? asPlainPayment(found) : found, fix);
  if (fix.kind === 'no_charge') return finding;
  const { bankLine } = finding;
  // Its side is all that was said, and the run has heeded it.
  if (isSideFix(fix.kind)) return fix.ref ? { ...finding, about: fix.ref } : finding;
  if (fix.kind === 'about') {
    // Which truck's it is, is read anew.
    const open = isTruckCost(finding) ? asPlainPayment({ ...finding, isDoubtful: false, near: undefined }) : finding;
    return asTruckCost({ ...open, about: fix.ref });
  }
  // The books would have it if it was recorded: else it is booked with these words.
  const isUnnumbered = fix.kind === 'invoice_payment' && !fix.ref;
  if (finding.status === 'unmatched_bank' && (fix.kind === 'supplier_payment' || isUnnumbered)) {
    return { ...finding, about: fix.ref };
  }
  const status = RESOLVED[fix.kind];
  if (fix.kind !== 'bank_charge' || !bankLine) return { ...finding, status, note: fixNote(fix) };
  const { debit, narration } = bankLine;
  const post = { postAmount: debit, postNotes: chargeNotes(narration) };
  return { ...finding, isDoubtful: false, status, note: fixNote(fix), ...post };
}

/** A new run's findings with what the user has said of them. What is paired by now needs no explanation. */
export function withExplanations(
  findings: readonly BankReconFinding[],
  said: BankReconDraft['said'],
): readonly BankReconFinding[] {
  return findings.map((finding) => {
    const isPaired = finding.status === 'matched' || finding.status === 'matched_vat_gross';
    const fix = isPaired ? undefined : said[findingKey(finding)];
    return fix && !isForRun(fix) ? explained(finding, fix) : finding;
  });
}

export interface AppliedFix {
  readonly draft: BankReconDraft;
  readonly message: string;
  /** The line as it was; none when the fix changes nothing. */
  readonly finding?: BankReconFinding;
}

/** The line as whoever has read the statement knows it. */
export function briefly({ number, narration, debit, credit, unclear }: BankReconLine): string {
  const size = debit || credit || unclear?.size || 0;
  return `Mstari ${number} (${narration.slice(0, 40)} · ${formatWithCents(size)})`;
}

/** What went out and came back, or the other way round: the day and the words of the other line tell what happened. */
function whatUndid(line: BankReconLine, { uploadedLines, undone = [] }: BankReconDraft): string {
  const opposite = uploadedLines.filter(
    ({ id, debit, credit }) => undone.includes(id) && debit === line.credit && credit === line.debit,
  );
  const [other, another] = opposite;
  if (!other || another) return 'unafutana na mwingine, kwa hiyo hauwekwi.';
  const came = other.credit > 0 ? 'iliingia' : 'ilitoka';
  return `unafutana na mstari ${other.number}: pesa ${came} ${other.date}, "${other.narration}". Hauwekwi.`;
}

/** Why nothing needs to be said of a line. */
export function whySettled(draft: BankReconDraft, number: number): string {
  const { uploadedLines, undone, leftOut, bookedAs } = draft;
  const line = uploadedLines.find((each) => each.number === number);
  if (!line) return `Statement haina mstari ${number}: ina mistari ${uploadedLines.length}.`;
  const isLeftOut = leftOut?.some(({ bankLine }) => bankLine?.id === line.id);
  const entry = bookedAs?.[line.id];
  const why = isLeftOut
    ? `umeachwa. Kuurudisha sema "rudisha mstari ${number}".`
    : undone?.includes(line.id)
      ? whatUndid(line, draft)
      : `upo kwenye vitabu tayari${entry ? ` ("${entry}")` : ''}, hauwekwi tena.`;
  return `${briefly(line)} ${why}`;
}

/** The same finding once its side is known: what the run would have made of the line. */
function withSide(finding: BankReconFinding, fix: BankReconLineFix, currency: AccountCurrency): BankReconFinding {
  const line = finding.bankLine;
  const bankLine = line && withSaidSide(line, fix);
  if (!bankLine || bankLine === line) return finding;
  return reconcileBankStatement([bankLine], [], currency)[0] ?? { ...finding, bankLine };
}

/** Which supplier got it, nobody has said yet. */
const isAsked = ({ isDoubtful, near, supplier }: BankReconFinding) => isDoubtful && near === 'supplier' && !supplier;

export function applyBankReconLineFix(draft: BankReconDraft, fix: BankReconLineFix): AppliedFix {
  const finding = findingAt(draft, fix.lineIndex);
  if (!finding) return { draft, message: whySettled(draft, fix.lineIndex) };
  const sided = withSide(finding, fix, draft.currency);
  if (fix.kind === 'bank_charge' && !(sided.bankLine && sided.bankLine.debit > 0)) {
    const line = finding.bankLine ? briefly(finding.bankLine) : `Mstari ${fix.lineIndex}`;
    return { draft, message: `${line} ni pesa iliyoingia, kwa hiyo si bank charge. Eleza ni malipo ya nini.` };
  }
  const after = explained(sided, fix);
  const findings = draft.findings.map((each) => (each === finding ? after : each));
  const left = reviewableFindings(findings).filter(({ bankLine }) => bankLine).length;
  // Whoever has meant another one sees it at once.
  const which = finding.bankLine ? briefly(finding.bankLine) : `Mstari ${fix.lineIndex}`;
  const next =
    left > 0
      ? `Bado mistari ${left} — endelea kueleza au sema "Post bank charges".`
      : 'Ukaguzi umekamilika — sema "Post bank charges" ikiwa kuna charges.';
  return {
    draft: {
      ...draft,
      uploadedLines: draft.uploadedLines.map((line) => (line.id === sided.bankLine?.id ? sided.bankLine : line)),
      findings,
      said: withSaid(draft.said, findingKey(finding), fix),
      leftOut: [...(draft.leftOut ?? []), ...(fix.kind === 'ignored' ? [finding] : [])],
      awaitingConfirmation: left > 0,
    },
    message: `✓ ${which}: ${isTruckCost(after) || isAsked(after) ? after.note : fixNote(fix)}\n${next}`,
    finding,
  };
}

/** A line that was left out comes back, by the number that it had. */
export function takeInLine(draft: BankReconDraft, lineIndex: number): { draft: BankReconDraft; message: string } {
  const leftOut = draft.leftOut ?? [];
  const line = leftOut.findLast(({ bankLine }) => bankLine?.number === lineIndex);
  if (!line) {
    const open = findingAt(draft, lineIndex);
    return { draft, message: open ? lineText(open) : whySettled(draft, lineIndex) };
  }
  const key = findingKey(line);
  const isThere = draft.findings.some((each) => findingKey(each) === key);
  const findings = isThere
    ? draft.findings.map((each) => (findingKey(each) === key ? line : each))
    : [...draft.findings, line];
  const said = Object.fromEntries(Object.entries(draft.said).filter(([each]) => each !== key));
  return {
    draft: { ...draft, findings, said, leftOut: leftOut.filter((each) => each !== line) },
    message: `✓ ${line.bankLine ? briefly(line.bankLine) : ''} umerudi kwenye ukaguzi.`,
  };
}

/** Somebody names a line without saying what it is. */
export function askWhatLineIs(draft: BankReconDraft, lineIndex: number) {
  const finding = findingAt(draft, lineIndex);
  if (!finding) return { message: whySettled(draft, lineIndex), suggestions: ['Onyesha mistari'] };
  const sides = finding.status === 'unclear' ? [`mstari ${lineIndex} imeingia`, `mstari ${lineIndex} imetoka`] : [];
  return {
    message: `${lineText(finding)}\nMstari ${lineIndex} ni nini? Andika mfano "mstari ${lineIndex} ni malipo ya invoice INV-3017", "mstari ${lineIndex} imetoka", au "mstari ${lineIndex} puuza".`,
    suggestions: [...sides, 'Onyesha mistari', `mstari ${lineIndex} puuza`],
  };
}
