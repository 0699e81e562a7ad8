import { anywhere } from '../language/phrases';
import { formatTzsVatRuleShort } from '../money/invoice-payment/bankVat';
import { parseInvoiceRef } from '../reading/readInvoiceReference';
import { chargeNotes } from './matchStatement';
import { lineFixIn } from './reconciliationCommands';
import { reviewableFindings } from './reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  type FindingStatus,
  type FixKind,
  findingKey,
} from './reconciliationTypes';

const IGNORED = anywhere('puuza, ignore, skip, acha');
const CHARGE = anywhere('bank charge, charges, fee, fees, tozo');
const VAT = /\b(?:vat|gross|bila vat)\b|[×x]1\.18/i;
const FINE = anywhere('sawa, ok, sawa tu, ni kawaida');
const DOLLARS = anywhere('usd, dollar');
const PART = anywhere('advance, awali, kwanza, final, mwisho, salio');
const PAYMENT = anywhere('malipo, payment, lipa, invoice, ankara');
const TO_SUPPLIER = anywhere('supplier, wasambazaji, ledger');
const SUPPLIER_NAMED = /\b(?:supplier|wasambazaji|kwa)\s*[:-]?\s*([a-z0-9][a-z0-9 ./&-]{1,40})/i;
const KNOWN_SUPPLIER = anywhere('qim, selcom, puma, afroil, mirlo, nuvik, velmora');

/** "Mstari 2 sio bank charge, ni …" */
const DENIED = /^(?:sio|siyo|si|not)\b.*?(?:[\s,](?:ni|bali|but)\s+|$)/i;

/** What a text says of a line; null where it only says what the line isn't. */
export function parseBankReconLineFixCommand(text: string): BankReconLineFix | null {
  const fix = lineFixIn(text);
  if (!fix) return null;
  const { lineIndex } = fix;
  const detail = fix.detail.replace(DENIED, '');
  if (fix.detail && !detail) return null;
  const is = (kind: FixKind, ref?: string) => ({ lineIndex, kind, ref });
  if (!detail || IGNORED.test(detail)) return is('ignored');
  if (CHARGE.test(detail)) return is('bank_charge');
  if (VAT.test(detail) && FINE.test(detail)) return is('vat_ok');
  if (DOLLARS.test(detail) && PART.test(detail)) return is('usd_split');
  const invoice = parseInvoiceRef(detail);
  const supplier = SUPPLIER_NAMED.exec(detail)?.[1]?.trim() ?? KNOWN_SUPPLIER.exec(detail)?.[0];
  if (invoice) return is('invoice_payment', invoice);
  if (TO_SUPPLIER.test(detail) || (supplier && !PAYMENT.test(detail))) return is('supplier_payment', supplier);
  if (PAYMENT.test(detail)) return is('invoice_payment');
  return is('invoice_payment', detail);
}

const RESOLVED: Readonly<Record<FixKind, FindingStatus>> = {
  bank_charge: 'bank_charge',
  vat_ok: 'matched_vat_gross',
  usd_split: 'usd_advance',
  ignored: 'matched',
  invoice_payment: 'matched',
  supplier_payment: 'matched',
};

function fixNote({ kind, ref }: BankReconLineFix): string {
  const named = ref ? ` ${ref}` : '';
  switch (kind) {
    case 'invoice_payment':
      return `Umethibitisha: malipo ya invoice${named} — tutaunganisha na mfumo.`;
    case 'supplier_payment':
      return `Umethibitisha: malipo ya supplier${named} — angalia ledger ya supplier.`;
    case 'bank_charge':
      return 'Umeweka kama bank charge — tayari kwa cash withdraw (BANK CHARGES).';
    case 'vat_ok':
      return `Umethibitisha: ${formatTzsVatRuleShort()}`;
    case 'usd_split':
      return 'Umethibitisha malipo ya USD (advance/final) — angalia split ya awali na mwisho.';
    case 'ignored':
      return 'Umepuuza mstari huu — hautaonekana tena kwenye ukaguzi.';
  }
}

/** The finding as the user has explained it. */
export function explained(finding: BankReconFinding, fix: BankReconLineFix): BankReconFinding {
  const { bankLine } = finding;
  const status = RESOLVED[fix.kind];
  if (fix.kind !== 'bank_charge' || !bankLine) return { ...finding, status, note: fixNote(fix) };
  const { debit, narration } = bankLine;
  return { ...finding, status, note: fixNote(fix), postAmount: debit, postNotes: chargeNotes(narration) };
}

/** A new run's findings with what the user has said of them. What is paired by now needs no explanation. */
export function withExplanations(
  findings: readonly BankReconFinding[],
  said: BankReconDraft['said'],
): readonly BankReconFinding[] {
  return findings.map((finding) => {
    const isPaired = finding.status === 'matched' || finding.status === 'matched_vat_gross';
    const fix = isPaired ? undefined : said[findingKey(finding)];
    return fix ? explained(finding, fix) : finding;
  });
}

export interface AppliedFix {
  readonly draft: BankReconDraft;
  readonly message: string;
  /** The line as it was; none when the fix changes nothing. */
  readonly finding?: BankReconFinding;
}

export function applyBankReconLineFix(draft: BankReconDraft, fix: BankReconLineFix): AppliedFix {
  const open = reviewableFindings(draft.findings);
  const finding = open[fix.lineIndex - 1];
  if (!finding) {
    const count = `Kuna mistari ${open.length} inayohitaji ukaguzi — angalia namba kwenye ripoti.`;
    return { draft, message: `Sikupata mstari ${fix.lineIndex}. ${count}` };
  }
  if (fix.kind === 'bank_charge' && !(finding.bankLine && finding.bankLine.debit > 0)) {
    const why = finding.bankLine ? 'ni pesa iliyoingia' : 'uko kwenye mfumo tu';
    return { draft, message: `Mstari ${fix.lineIndex} ${why}, kwa hiyo si bank charge. Eleza ni malipo ya nini.` };
  }
  const findings = draft.findings.map((each) => (each === finding ? explained(finding, fix) : each));
  const left = reviewableFindings(findings).length;
  const next =
    left > 0
      ? `Bado mistari ${left} — endelea kueleza au sema "Post bank charges".`
      : 'Ukaguzi umekamilika — sema "Post bank charges" ikiwa kuna charges.';
  return {
    draft: {
      ...draft,
      findings,
      said: { ...draft.said, [findingKey(finding)]: fix },
      awaitingConfirmation: left > 0,
    },
    message: `✓ Mstari ${fix.lineIndex}: ${fixNote(fix)}\n${next}`,
    finding,
  };
}
