import { formatWithCents } from '@/core/money/moneyText';
import { readModuleId } from '@/core/navigation/moduleIds';
import { readCostKind } from '@/records/expenses/costKind';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { moduleTitle } from '../actions/moduleAccess';
import { beginsWithCommand } from '../language/commandWords';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { formatTzsVatRuleShort } from '../money/invoice-payment/bankVat';
import { parseInvoiceRef } from '../reading/readInvoiceReference';
import { readReplyAmount } from '../reading/readReplyAmount';
import { areDifferentPayments } from './areDifferentPayments';
import { isNonBankCharge } from './bankCharges';
import { readExplainedDate, readExplainedNote } from './lineReplyDetails';
import { bankChargeNotes, reconcileBankStatement } from './matchStatement';
import { splitLineFix } from './reconciliationCommands';
import { findNumberedFinding, formatFinding, numberedFindingKeys, reviewableFindings } from './reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconLineFix,
  type FindingStatus,
  type FixKind,
  findingKey,
} from './reconciliationTypes';
import { withDebitOrCredit } from './statementRows';

/**
 * Leaves a line out: "iache" (leave it), "ziondoe" (remove them), "usizipost" (don't post them). "Usiku" (night)
 * doesn't.
 */
export const EXCLUSION_WORDS =
  /\b(?:(?:i|zi|ya|u)?(?:ache|achwe|toe|ondoe|puuze|ruke|fute)|achana na\w*|acha|toa|ondoa|puuza|ruka|futa|usi(?!ku\b)\w+|ignore|skip|leave|drop|remove)\b/i;
const UNDONE = createPhraseRegex('zinafutana, zimefutana, cancel out, duplicate, imejirudia, zimejirudia, imerudiwa');
const CHARGE = createPhraseRegex(
  'bank charge, charges, fee, fees, tozo, makato, ada ya benki, gharama za benki, gharama ya benki',
);
const VAT = /\b(?:vat|gross|bila vat)\b|[×x]1\.18/i;
const FINE = createPhraseRegex('sawa, ok, sawa tu, ni kawaida');
const DOLLARS = createPhraseRegex('usd, dollar');
const PART = createPhraseRegex('advance, awali, kwanza, final, mwisho, salio');
const PAYMENT = createPhraseRegex('malipo, payment, lipa, invoice, ankara');
const TO_SUPPLIER = createPhraseRegex('supplier, wasambazaji, ledger, topup, top-up, top up');
const CAME_IN = createPhraseRegex(
  'imeingia, iliingia, zimeingia, ziliingia, came in, money in, deposit, credit, mapokezi',
);
const WENT_OUT = createPhraseRegex(
  'imetoka, ilitoka, zimetoka, zilitoka, went out, money out, withdraw, withdrawal, debit',
);
const SUPPLIER_NAMED =
  /\b(?:supplier|wasambazaji|kwa(?!\s+ajili\b)|top[ -]?up\s+(?:ya|of|for|to|kwa|kwenda))\b\s*[:-]?\s*([a-z0-9][a-z0-9 ./&-]{1,40})/i;
/** "Topup ya supplier" (a supplier's top-up) and "kwa 2605" (for 2605) don't name a supplier. */
const NO_NAME = /^(?:(?:a|the|our|ya|wa|kwa)\s+)*(?:suppliers?|wasambazaji|msambazaji|top[ -]?up|[\d.,\s]+)$/i;
const OWN_ACCOUNT = /\b(?:uhamisho|kuhamisha|tumehamisha|transfer\w*|moved)\b.*\b(?:akaunti|accounts?|a\/c)\b/i;
const KNOWN_SUPPLIER = createPhraseRegex('qim, selcom, puma, afroil, mirlo, nuvik, velmora');

/** No money has moved: "ni hold tu" (it's only a hold), "sio muamala" (it isn't a transaction). */
const NO_MOVEMENT =
  /\b(?:si|sio|siyo|not(?: an?)?)\s+(?:muamala|malipo|transaction|payment|pesa)\b|^(?:ni\s+|is\s+(?:an?\s+)?)?(?:on\s+)?(?:hold|pending|reserved?|zuio)\b|\b(?:haija|hazija)(?:pita|toka|ingia)\b/i;

/** "Ipo tayari" (it's there already): posting the line would book this money twice. */
const IN_BOOKS =
  /\b(?:ipo|iko|imo|zipo|ziko|zimo|yapo|yamo|is|are)\s+(?:tayari|already|kwenye (?:vitabu|mfumo)|in the (?:books|system))\b|\b(?:i|zi|ya|ni|tu|wa|a)mesha(?:rekod|ingiz|wek|post|andik|lip)\w*|\b(?:i|zi|ya|ni|tu|wa|a)me(?:rekod|ingiz|wek|post)\w*\s+tayari\b|\balready (?:booked|recorded|posted|there|in)\b/i;
const PARTLY = 'partly-booked';

/** The denial in "mstari 2 sio bank charge, ni …" (line 2 isn't a bank charge, it's …). */
const DENIED =
  /^(?:sio|siyo|si|ha(?:i|zi|ya)kuwa|ha(?:i|zi|wa)?na|not|(?:is|was|were|are)n'?t)\b.*?(?:[\s,](?:ni|bali|ilikuwa|zilikuwa|but|it'?s|it (?:is|was))\s+|$)/i;

/**
 * A denial after the answer: "ni ya Makambako, si Chalinze" (it's for Makambako, not Chalinze). Text after a comma
 * counts again: "for QT-0341 not QT-0345, 1700".
 */
const DENIED_AFTER = /(?<=\S)[\s,]+(?:sio|siyo|si|not)\s(?:[^,]|,(?=\d{3}))*/i;

/** The line isn't the similar payment in the books: "ni malipo mengine" (it's another payment). */
const NEW =
  /^(?:ni\s+)?(?:(?:malipo|payment|pesa|a|the)\s+)*(?:mpya|mengine|nyingine|tofauti|new|another|different)(?:\s+(?:one|payment))?\W*$|^(?:ha[iy]\w*ja(?:rekodiwa|wekwa|ingizwa|post\w*)|not (?:yet )?(?:booked|recorded|posted)|iweke)\b/i;

/** Who has paid or what it was for, as in "mafuta ya Tunduma" (fuel for Tunduma). */
const ABOUT =
  /^(?:ni\s+)?(?:(?:malipo|payment|pesa|deposit)\s+(?:(?:ya|za|kutoka(?: kwa)?|from|of|for)\s+))?(?:(?:mteja|customer)\s+)?(?!(?:invoice|ankara)\b)([a-z][\w &.'/-]{2,60})$/i;

/** Removes the words around an explanation, such as "ya" (for) in "18,000 ya photocopy". */
const withoutJoin = (text: string) =>
  text
    .trim()
    .replace(/[\s,]+(?:sawa|ok|okay|tafadhali|please|asante|thanks)\W*$/i, '')
    .replace(/^(?:(?:tu|wa|i|zi)(?:li|me)(?:lipa|lipwa|toa|toka|kuwa)\s+)?(?:kwa ajili (?:ya|za|wa)\s+)?/i, '')
    .replace(/^(?:(?:ni|is|was|were|are|ya|za|wa|for|of|the|tzs|usd|\d[\d,.]*)\s+)+/i, '');

function aboutIn(detail: string): string | undefined {
  const about = /^(?:malipo|payment|lipa|invoice|ankara|hayo|hii)$/i.test(detail) ? undefined : ABOUT.exec(detail)?.[1];
  return about && !/\d/.test(about) ? withoutJoin(about) : undefined;
}

const ORDER = /\b(?:orders?|oda|lpo)\b|\bSO[- ]?\d{3,}\b/i;
/** "Sio ya Safina" (it isn't Safina's) doesn't say whose payment it is instead. */
function deniedOf(detail: string, is: (kind: FixKind, ref?: string) => BankReconLineFix): BankReconLineFix | null {
  return DENIED.test(detail) && !CHARGE.test(detail) ? is('pays') : null;
}

type SideFix = 'came_in' | 'went_out';

/**
 * In "2 na 3 zimetoka, 1 imeingia" (2 and 3 went out, 1 came in), the first verb is about the lines that are named
 * first.
 */
function sideIn(detail: string): SideFix | null {
  const [into, out] = [detail.search(CAME_IN), detail.search(WENT_OUT)];
  if (into >= 0 && (out < 0 || into < out)) return 'came_in';
  return out >= 0 ? 'went_out' : null;
}

/** Reads what a text says about a line. Null if the text only names the line. */
export function parseBankReconLineFixCommand(text: string): BankReconLineFix | null {
  const fix = splitLineFix(text);
  if (!fix) return null;
  const { lineIndex } = fix;
  const is = (kind: FixKind, ref?: string) => ({ lineIndex, kind, ref, said: fix.detail });
  if (NO_MOVEMENT.test(fix.detail)) return is('ignored');
  const [note, day] = [readExplainedNote(fix.detail), readExplainedDate(fix.detail)];
  if (note) return is('about', note);
  if (day) return { ...is(sideIn(fix.detail) ?? 'dated'), day };
  const detail = fix.detail.replace(DENIED, '').replace(DENIED_AFTER, '');
  const isDenied = detail !== fix.detail && CHARGE.test(fix.detail) && !CHARGE.test(detail);
  if (findInvoiceNumbers(detail).length > 1) return is('pays', detail);
  // "Puuza mstari 3" (ignore line 3) has its verb before the number.
  if (!detail)
    return isDenied ? is('no_charge') : EXCLUSION_WORDS.test(text) ? is('ignored') : deniedOf(fix.detail, is);
  // Words before the number may leave the line out: "usiweke mstari 2, ni ya binafsi" (don't post line 2, it's
  // private).
  const [before = ''] = text.split(/\b(?:mi?stari|lines?|rows?|namba)\b/i);
  if ([detail, before].some((each) => EXCLUSION_WORDS.test(each) || UNDONE.test(each))) return is('ignored');
  if (IN_BOOKS.test(detail)) return is('ignored', /\d/.test(detail) ? PARTLY : undefined);
  if (OWN_ACCOUNT.test(detail)) return is('ignored', 'cash-transfers');
  if (CHARGE.test(detail) && !isNonBankCharge(detail)) return is('bank_charge');
  if (VAT.test(detail) && FINE.test(detail)) return is('vat_ok');
  if (DOLLARS.test(detail) && PART.test(detail)) return is('usd_split');
  const invoice = ORDER.test(detail) ? null : parseInvoiceRef(detail);
  const named = SUPPLIER_NAMED.exec(detail)?.[1]?.trim();
  const supplier = named && !NO_NAME.test(named) ? named : KNOWN_SUPPLIER.exec(detail)?.[0];
  if (invoice) return is('invoice_payment', invoice);
  const side = sideIn(detail);
  if (side) return { ...is(side), amount: readReplyAmount(detail) ?? undefined };
  if (ORDER.test(detail)) return is('ignored', 'order-payments');
  if (TO_SUPPLIER.test(detail) || (supplier && !PAYMENT.test(detail))) return is('supplier_payment', supplier);
  if (NEW.test(detail)) return is('about', '');
  const about = aboutIn(detail);
  if (about) return is('about', about);
  if (PAYMENT.test(detail) && !/\d/.test(detail)) return is('invoice_payment');
  // Any other words tell what the payment was for. A figure alone doesn't.
  return /[a-z]{3}/i.test(detail) ? is('about', withoutJoin(detail)) : null;
}

/**
 * True for answers to questions such as "Mstari 3 ni nini?" (what is line 3?). With an amount, the words may be an
 * order.
 */
export function isLineExplanation(words: string): boolean {
  const answer = words.trim().replace(/^ni\s+/i, '');
  const kinds = [EXCLUSION_WORDS, CHARGE, VAT, DOLLARS, PAYMENT, TO_SUPPLIER, CAME_IN, WENT_OUT];
  const isKind = parseInvoiceRef(answer) !== null || kinds.some((kind) => kind.exec(answer)?.index === 0);
  const isOrder = beginsWithCommand(answer) || (/\d/.test(answer) && !parseInvoiceRef(answer));
  return isKind && !isOrder && !isQuestionMessage(words);
}

const isSideFix = (kind: FixKind): kind is SideFix => kind === 'came_in' || kind === 'went_out';

/** Many explanations also tell whether the money came in or went out. */
const IMPLIED: Partial<Record<FixKind, SideFix>> = {
  bank_charge: 'went_out',
  supplier_payment: 'went_out',
  invoice_payment: 'came_in',
};

type RunFix = 'pays' | 'dated';

const isRunFix = (kind: FixKind): kind is RunFix => kind === 'pays' || kind === 'dated';

/** True if only a new run can apply what the user has said. */
export const needsReconciliationRerun = ({ kind, supplier, day }: BankReconLineFix): boolean =>
  isRunFix(kind) || supplier !== undefined || (isSideFix(kind) && day !== undefined);

type Said = BankReconDraft['said'];

/** If the user has corrected the date of a line, later explanations don't change it. */
export function mergeLineFix(said: Said, key: string, fix: BankReconLineFix): Said {
  const earlier = said[key];
  const next = fix.kind === 'dated' && earlier ? earlier : fix;
  return { ...said, [key]: { ...next, day: fix.day ?? earlier?.day } };
}

export function withExplainedSide(line: BankReconLine, fix: BankReconLineFix | undefined): BankReconLine {
  const side = fix && (isSideFix(fix.kind) ? fix.kind : line.unclear && IMPLIED[fix.kind]);
  if (!side) return line;
  // The user can't change an amount that the file states clearly.
  return withDebitOrCredit(line, side === 'went_out' ? 'debit' : 'credit', line.unclear ? fix.amount : undefined);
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
  const otherModule = readModuleId(ref);
  switch (kind) {
    case 'invoice_payment':
      return `Umethibitisha: malipo ya invoice${named} — tutaunganisha na mfumo.`;
    case 'supplier_payment':
      return `Umethibitisha: malipo ya supplier${named}. Kama hayapo kwenye ledger yake, sema "Ilinganisha salio" kuyarekodi.`;
    case 'bank_charge':
      return 'Umeweka kama bank charge — tayari kwa cash withdraw (BANK CHARGES).';
    case 'vat_ok':
      return `Umethibitisha: ${formatTzsVatRuleShort()}`;
    case 'usd_split':
      return 'Umethibitisha malipo ya USD (advance/final) — angalia split ya awali na mwisho.';
    case 'no_charge':
      return 'Sawa, si bank charge. Ni nini? Usipojibu, itarekodiwa kama pesa iliyotoka wakati wa kulinganisha salio.';
    case 'came_in':
      return 'Umesema pesa hii iliingia. Sema "Ilinganisha salio" kuirekodi.';
    case 'went_out':
      return 'Umesema pesa hii ilitoka. Sema "Ilinganisha salio" kuirekodi.';
    case 'dated':
    case 'pays':
      return 'Sawa.';
    case 'about':
      if (!ref) return 'Umesema ni malipo mengine. Sema "Ilinganisha salio" kuyarekodi.';
      return `Umesema ni "${ref}". Sema "Ilinganisha salio" kuirekodi hivyo.`;
    case 'ignored':
      if (ref === PARTLY)
        return 'Sehemu ya pesa hii tayari ipo kwenye vitabu, kwa hiyo sitarekodi mstari mzima. Rekodi kiasi kilichobaki peke yake, mfano "toa 30,000 … ya chai".';
      if (otherModule) {
        const what = otherModule === 'order-payments' ? 'malipo ya order' : 'uhamisho kati ya akaunti zenu';
        return `Kurekodi ${what}, fungua ${moduleTitle(otherModule)}. Mstari huu nimeuacha: hautarekodiwa hapa.`;
      }
      return 'Umepuuza mstari huu — hautaonekana tena kwenye ukaguzi.';
  }
}

/** If the user says that a line isn't the similar entry in the books, it's a separate payment. */
function withDoubtSettled(finding: BankReconFinding, { kind, ref = '' }: BankReconLineFix): BankReconFinding {
  const { isDoubtful, near = finding.systemLine?.narration, invoices } = finding;
  // Money in doesn't contradict the invoice that the bank names.
  const isNew = (isSideFix(kind) && !(kind === 'came_in' && invoices)) || (kind === 'about' && !ref);
  const isOther = isDoubtful && near !== undefined && (isNew || areDifferentPayments(ref, near));
  return isOther
    ? { ...finding, isDoubtful: false, invoices: undefined, supplier: undefined, transfer: undefined }
    : finding;
}

function withoutCharge({ postAmount: _, postNotes: __, ...finding }: BankReconFinding): BankReconFinding {
  const { narration = '', debit = 0 } = finding.bankLine ?? {};
  return { ...finding, status: 'unmatched_bank', note: `Pesa imetoka benk — ${formatWithCents(debit)}: ${narration}` };
}

/** "SMS fee ni ya mwezi" (the SMS fee is monthly) describes a charge, "ni mafuta" (it's fuel) doesn't. */
const isOfAnother = (about = '') => readCostKind(about) !== null || isNonBankCharge(about);

function explained(found: BankReconFinding, fix: BankReconLineFix): BankReconFinding {
  if (isRunFix(fix.kind)) return found;
  if (found.status === 'bank_charge' && fix.kind === 'about' && !isOfAnother(fix.ref)) {
    return { ...found, postNotes: [found.postNotes, fix.ref].filter(Boolean).join(' — ') };
  }
  const isCharge = found.status === 'bank_charge' && !['bank_charge', 'ignored'].includes(fix.kind);
  const finding = withDoubtSettled(isCharge ? withoutCharge(found) : found, fix);
  if (fix.kind === 'no_charge') return finding;
  const { bankLine } = finding;
  // The run has already applied what the user has said.
  if (isSideFix(fix.kind)) return finding;
  if (fix.kind === 'about') return { ...finding, about: fix.ref };
  // If the books had this payment, the run would have found it. So it's posted with the user's words.
  const isUnnumbered = fix.kind === 'invoice_payment' && !fix.ref;
  if (finding.status === 'unmatched_bank' && (fix.kind === 'supplier_payment' || isUnnumbered)) {
    return { ...finding, about: fix.ref };
  }
  const status = RESOLVED[fix.kind];
  if (fix.kind !== 'bank_charge' || !bankLine) return { ...finding, status, note: fixNote(fix) };
  const { debit, narration } = bankLine;
  return { ...finding, status, note: fixNote(fix), postAmount: debit, postNotes: bankChargeNotes(narration) };
}

/** Applies the user's explanations after a new run. Lines that were matched don't need one. */
export function withExplanations(
  findings: readonly BankReconFinding[],
  said: BankReconDraft['said'],
): readonly BankReconFinding[] {
  return findings.map((finding) => {
    const isPaired = finding.status === 'matched' || finding.status === 'matched_vat_gross';
    const fix = isPaired ? undefined : said[findingKey(finding)];
    return fix && !needsReconciliationRerun(fix) ? explained(finding, fix) : finding;
  });
}

export interface AppliedFix {
  readonly draft: BankReconDraft;
  readonly message: string;
  /** The finding before the fix. Undefined if the fix changed nothing. */
  readonly finding?: BankReconFinding;
}

function notFound({ findings }: Pick<BankReconDraft, 'findings'>, lineIndex: number): string {
  const count = `Kuna mistari ${reviewableFindings(findings).length} inayohitaji ukaguzi — angalia namba kwenye ripoti.`;
  return `Sikupata mstari ${lineIndex}. ${count}`;
}

/** Works out the finding as a run would, once the user has said whether the money came in or went out. */
function withSide(finding: BankReconFinding, fix: BankReconLineFix, currency: AccountCurrency): BankReconFinding {
  const line = finding.bankLine;
  const bankLine = line && withExplainedSide(line, fix);
  if (!bankLine || bankLine === line) return finding;
  return reconcileBankStatement([bankLine], [], currency)[0] ?? { ...finding, bankLine };
}

export function applyBankReconLineFix(draft: BankReconDraft, fix: BankReconLineFix): AppliedFix {
  const finding = findNumberedFinding(draft, fix.lineIndex);
  if (!finding) return { draft, message: notFound(draft, fix.lineIndex) };
  const sided = withSide(finding, fix, draft.currency);
  if (fix.kind === 'bank_charge' && !(sided.bankLine && sided.bankLine.debit > 0)) {
    const why = finding.bankLine ? 'ni pesa iliyoingia' : 'uko kwenye mfumo tu';
    return { draft, message: `Mstari ${fix.lineIndex} ${why}, kwa hiyo si bank charge. Eleza ni malipo ya nini.` };
  }
  const findings = draft.findings.map((each) => (each === finding ? explained(sided, fix) : each));
  const left = reviewableFindings(findings).length;
  const next =
    left > 0
      ? `Bado mistari ${left} — endelea kueleza au sema "Post bank charges".`
      : 'Ukaguzi umekamilika — sema "Post bank charges" ikiwa kuna charges.';
  return {
    draft: {
      ...draft,
      uploadedLines: draft.uploadedLines.map((line) => (line.id === sided.bankLine?.id ? sided.bankLine : line)),
      findings,
      shown: numberedFindingKeys(draft),
      said: mergeLineFix(draft.said, findingKey(finding), fix),
      leftOut: [...(draft.leftOut ?? []), ...(fix.kind === 'ignored' ? [{ lineIndex: fix.lineIndex, finding }] : [])],
      awaitingConfirmation: left > 0,
    },
    message: `✓ Mstari ${fix.lineIndex}: ${fixNote(fix)}\n${next}`,
    finding,
  };
}

/** Brings back a line that was left out, by its earlier number. */
export function restoreLeftOutLine(
  draft: BankReconDraft,
  lineIndex: number,
): { draft: BankReconDraft; message: string } {
  const leftOut = draft.leftOut ?? [];
  const line = leftOut.findLast((each) => each.lineIndex === lineIndex);
  if (!line) return { draft, message: notFound(draft, lineIndex) };
  const key = findingKey(line.finding);
  const isThere = draft.findings.some((each) => findingKey(each) === key);
  const findings = isThere
    ? draft.findings.map((each) => (findingKey(each) === key ? line.finding : each))
    : [...draft.findings, line.finding];
  const said = Object.fromEntries(Object.entries(draft.said).filter(([each]) => each !== key));
  const shown = numberedFindingKeys({ ...draft, findings });
  return {
    draft: { ...draft, findings, shown, said, leftOut: leftOut.filter((each) => each !== line) },
    message: `✓ Mstari umerudi kwenye ukaguzi:\n${formatFinding(line.finding, shown.indexOf(key))}`,
  };
}

export function askForLineExplanation(draft: BankReconDraft, lineIndex: number) {
  const finding = findNumberedFinding(draft, lineIndex);
  const line = finding ? `${formatFinding(finding, lineIndex - 1)}\n` : '';
  const sides = finding?.status === 'unclear' ? [`mstari ${lineIndex} imeingia`, `mstari ${lineIndex} imetoka`] : [];
  return {
    message: `${line}Mstari ${lineIndex} ni nini? Andika mfano "mstari ${lineIndex} ni malipo ya invoice INV-3017", "mstari ${lineIndex} imetoka", au "mstari ${lineIndex} puuza".`,
    suggestions: [...sides, 'Onyesha mistari', `mstari ${lineIndex} puuza`],
  };
}
