import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { tidy } from '@/assistant/language/phrases';
import { formatTzsVatRuleShort } from '@/assistant/money/invoice-payment/bankVat';
import { asTruckCost, isTruckCost, tellsTruckCost } from '@/assistant/reconciliation/booked-as/namedPayments';
import { isChargeOfOthers } from '@/assistant/reconciliation/matching/bankCharges';
import { chargeNotes } from '@/assistant/reconciliation/matching/matchStatement';
import { tellOfOthers } from '@/assistant/reconciliation/matching/tellingWords';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconLineFix,
  type FindingStatus,
  type FixKind,
  findingKey,
} from '@/assistant/reconciliation/reconciliationTypes';
import { onSide } from '@/assistant/reconciliation/statement-file/statementRows';
import { formatWithCents } from '@/core/money/moneyText';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { HELD, PARTLY, type SideFix } from './readLineFix';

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

const OF_NO_TRUCK = /(?<!\p{L})(?:ofisi(?:ni)?|office|nyumbani|home|mshahara|salary|mikopo|loan)(?!\p{L})/iu;

/**
 * "Ni T 105 DYL", and later "ni posho", or "imelipwa na float yenyewe": what was said of a line's truck, and of what it was
 * for, stays until its user says otherwise.
 */
export function withEarlier(earlier: BankReconLineFix | undefined, fix: BankReconLineFix): BankReconLineFix {
  const [before = '', ref = ''] = [earlier?.ref, fix.ref];
  if (earlier?.kind !== 'about' || fix.kind !== 'about' || !before || !ref || before === ref) return fix;
  if (OF_NO_TRUCK.test(ref)) return fix;
  const [truck, isMoved] = [plateNamedIn('', before), plateNamedIn('', ref) !== ''];
  const [was, is] = [before, ref].map(costKindIn);
  const isKindOther = was !== null && is !== null;
  const told = !isKindOther && (truck || was !== null) ? before : formatSystemTruckPlate(truck);
  const kept = isMoved ? tidy(withoutPlate(told)).replace(/(?:^|\s+)(?:[yzwl]a|kwa|for|of)$/i, '') : told;
  return kept ? { ...fix, ref: `${kept} ${ref}` } : fix;
}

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

export function fixNote({ kind, ref }: BankReconLineFix): string {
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

const DENIES = /(?<!\p{L})(?:si|sio|siyo|sivyo|not|ha(?:i|zi|wa)?(?:ku|ja)\p{L}+|(?:is|was|did)n['’]t)(?!\p{L})/iu;
/** "Walituma mara mbili", "ilirudi ikatumwa tena", but "tulilipa kodi ya ghala" */
const TELLS_STORY =
  /^(?:(?:a|wa|tu|ni)(?:li|me|na|ta)(?!lip|nunu|kop)\p{L}{2,}|(?:i|zi)(?:li|me)(?:rudi|rejea|feli|fail|goma|kwama)\p{L}*|he|she|they|we)\s/iu;

const SAYS_WHAT = /^(?:ni|ilikuwa|zilikuwa|ya|za|for|of|is|was|were|it['’]?s)\s/i;

/**
 * "Ziwa Grain ni wateja wazuri", of money that the bank itself calls a payment of their invoice; "Mpaka walituma mara mbili", of one to
 * a supplier, or "tumebadilisha dola", of a transfer: it stays what it is.
 */
export function staysPayment(
  { status, invoices = [], supplier, transfer, bankLine }: BankReconFinding,
  { kind, ref = '', said = '' }: BankReconLineFix,
): boolean {
  // "Makato yamezidi jamani"
  if (status === 'bank_charge' && kind === 'about' && !isOfAnother(ref)) return !SAYS_WHAT.test(said);
  const tellsWhat = ref === '' || costKindIn(ref) !== null || OF_NO_TRUCK.test(ref) || DENIES.test(said);
  if (kind !== 'about' || tellsWhat) return false;
  const isNumbered = invoices.some(({ number }) => bankLine?.narration.includes(number));
  return isNumbered || ((invoices.length > 0 || (supplier ?? transfer) !== undefined) && TELLS_STORY.test(said));
}

/** The finding as the user has explained it. */
export function explained(found: BankReconFinding, fix: BankReconLineFix): BankReconFinding {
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
