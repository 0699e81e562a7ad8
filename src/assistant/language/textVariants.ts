/*
 * Lists other wordings of a message, from the typed text to commands that it may stand for. The
 * message is first put into its standard form, then commands are drawn from explanations in it,
 * and finally a table of rules adds commands whose key words occur. The rules don't depend on each
 * other: each receives the same three forms and returns its own commands, so several can apply to
 * one message. Their order decides the order of the result.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import type { ConversationMemory } from '../turn/conversationMemory';
import { readBankName } from './bankWords';
import { extractActionCandidatesFromExplanation } from './explanationMapping';
import { containsAny, createExactPhraseRegex } from './phrases';
import { normalizeNaturalLanguageInput } from './textPreparation';

/** The text as typed, in its standard form, and in its standard form in lower case. */
interface Forms {
  /**
   * Keeps the capital letters, by which one of the rules recognises a customer's name.
   */
  readonly typed: string;
  readonly canonical: string;
  /**
   * Made from `canonical`, so the rules can look for standard words instead of each spelling and
   * synonym.
   */
  readonly said: string;
}

/**
 * Returns an empty list if the rule doesn't apply.
 */
type VariantRule = (forms: Forms) => readonly string[];

const BARE_ACCOUNT = createExactPhraseRegex('qim, selcom, puma, nmb, crdb, velmora, kopel');
/**
 * Has no "i" flag, so it must be used on `said`. It skips "salio la …", which the rule for
 * balances handles by cutting the text instead.
 */
const BALANCE_OF = /\b(?:salio|balance)\s+(?!(?:la|ya|of)\b)([a-z0-9][\w\s./&-]{1,40}?)(?=\?|$|\s+kiasi)/;
/**
 * Greedy, so it cuts up to the last mention of a balance, even across line breaks.
 */
const UP_TO_BALANCE = /^.*\b(?:salio la|salio ya|balance of|balance ya)\s+/is;
/**
 * The word boundary after "ya" protects names: "report Yasin" leaves "Yasin", not "sin".
 */
const UP_TO_REPORT = /^.*(?:report|ripoti)\s*(?:(?:ya|of|for|kwa)\b\s*)?/is;
const AFTER_OWNER = /\b(?:kwenye barua|email|pdf|please)[\s\S]*$/i;
/**
 * Capitals are what reveals a name here, so this needs the typed text and must not get an "i"
 * flag.
 */
const KNOWN_CUSTOMER = /KOPEL|Velmora|VELMORA|\b[A-Z][A-Za-z0-9\s&.-]{2,30}\b/;
const PAID_CUSTOMER = /\b(?:mteja|customer|wateja|of|za|ya)\s+([a-z][\w\s&.-]{2,30})/i;
const PAYING_ACCOUNT = /\b(?:kutoka|kwa|to|from|supplier)\s+(?:supplier\s+)?([a-z][\w\s&.-]{2,20})/i;
const OWNER_NAME = /\b(?:to|kwa|for|mpaka)\s+([a-z][\w\s'.-]{4,40})/i;
const SUPPLIER_NAME = /\b(?:supplier|wasambazaji|msambazaji)\s+([a-z][\w\s&.-]{2,30})/i;

/** Commands that fit the words of a text, in this order. The words also match inside longer words. */
const RULES: readonly VariantRule[] = [
  ({ canonical, said }) => {
    const isOwners = containsAny(said, 'truck owner, track owner, mmiliki, mfanyakazi');
    if (!isOwners || !containsAny(said, 'report, ripoti')) return [];
    // What stands between the report and words about delivery is taken as the name: "report Tuvi
    // pdf" leaves "Tuvi" and gives "TRUCK OWNER REPORT TUVI".
    const owner = canonical.replace(UP_TO_REPORT, '').replace(AFTER_OWNER, '').trim();
    // Rejects remains that are too short or just repeat a key word, as when no owner is named.
    const isName = owner.length >= 3 && !/^(?:truck|owner|mmiliki|report|ripoti)$/i.test(owner);
    return isName ? [`TRUCK OWNER REPORT ${owner.toUpperCase()}`] : [];
  },
  ({ said }) =>
    containsAny(said, 'invoice, ankara') && containsAny(said, 'hazijalipwa, unpaid, deni')
      ? ['kuna invoice ngapi hazijalipwa', 'fungua invoices hazijalipwa']
      : [],
  ({ said }) => (/instal+ment/.test(said) ? ['jumla ya installment mwezi huu'] : []),
  ({ canonical, said }) =>
    containsAny(said, 'long due, maagizo ya kale') ? [canonical.replace(/long\s+due/i, 'long due orders')] : [],
  ({ said }) =>
    containsAny(said, 'bank reconciliation, linganisha benk, reconcile bank')
      ? [`Bank reconciliation ${readBankName(said) ?? 'NMB'}`]
      : [],
  ({ canonical, said }) => {
    // "Ngapi" (how much) and "nini" (what) show that the message asks a general question and names
    // no account.
    if (!containsAny(said, 'salio, balance') || containsAny(said, 'ngapi, nini')) return [];
    const named = BALANCE_OF.exec(said)?.[1]?.trim();
    // For "salio la QIM" `named` is undefined, but cutting leaves "QIM" and so "salio la QIM". If
    // nothing can be cut, this is the whole text, which the limit of 40 characters keeps out when
    // it is long.
    const rest = canonical.replace(UP_TO_BALANCE, '').trim();
    return [named ?? '', rest.length >= 2 && rest.length <= 40 ? rest : '']
      .filter(Boolean)
      .map((account) => `salio la ${account}`);
  },
  ({ canonical, said }) => (BARE_ACCOUNT.test(said) ? [`salio la ${canonical}`] : []),
  ({ said }) =>
    containsAny(said, 'nisaidie, help me, muhtasari') && containsAny(said, 'leo, today') ? ['nisaidie leo'] : [],
  ({ said }) => (containsAny(said, 'unaweza nini, what can you, commands') ? ['unaweza nini'] : []),
  ({ typed, said }) => {
    const isStatement =
      containsAny(said, 'statement, taarifa') && containsAny(said, 'invoice, ankara, mteja, customer');
    const customer = isStatement ? KNOWN_CUSTOMER.exec(typed)?.[0] : undefined;
    return customer && customer.length <= 30 ? [`Statement ya invoice ${customer}`] : [];
  },
  ({ typed, said }) => {
    const paysAll =
      containsAny(said, 'lipa, pay, clear') && containsAny(said, 'invoice, ankara') && containsAny(said, 'zote, all');
    const customer = paysAll && PAID_CUSTOMER.exec(typed)?.[1]?.trim();
    const account = paysAll && PAYING_ACCOUNT.exec(typed)?.[1]?.trim();
    // Needs both names. A payment command with one of them missing is not offered.
    return customer && account ? [`Lipa invoice zote za ${customer} kwa ${account}`] : [];
  },
  ({ said }) => {
    if (!containsAny(said, 'slip, pakia, receipt, risiti, deposit, withdraw')) return [];
    // If the text names no bank, the command falls back on the NMB account in TZS.
    const out = containsAny(said, 'withdraw, toa, kutoa, debit')
      ? [`Cash withdraw ${readBankName(said) ?? 'NMB TZS'}`]
      : [];
    const isIn = containsAny(said, 'deposit, weka, credit, credited, kuweka');
    // Uploading the slip comes first. A text with words for both directions gets all three
    // commands.
    return ['Pakia slip', ...out, ...(isIn ? ['Supplier topup kutoka NMB TZS kwenda QIM'] : [])];
  },
  ({ typed, said }) => {
    const bank = containsAny(said, 'cash withdraw, toa benk, bank withdraw') && readBankName(said);
    // Commas are dropped, so "1,500,000" gives "1500000". Without a number the amount is empty,
    // and trim() removes the blank left at the end of the command.
    const amount = /\b[\d,]+/.exec(typed)?.[0].replaceAll(',', '') ?? '';
    return bank ? [`Cash withdraw ${bank} TZS ${amount}`.trim()] : [];
  },
  ({ typed, said }) => {
    const owner = containsAny(said, 'personal expense, personal revenue, gharama ya mmiliki') && OWNER_NAME.exec(typed);
    return owner ? [`Personal expense ${owner[1]?.trim()}`] : [];
  },
  ({ typed, said }) => {
    const isStatement = containsAny(said, 'supplier, wasambazaji') && containsAny(said, 'statement, taarifa');
    const supplier = isStatement && SUPPLIER_NAME.exec(typed);
    return supplier ? [`Supplier statement ${supplier[1]?.trim()}`] : [];
  },
];

/** The text and other wordings of it, with the most likely first. */
export function naturalLanguageVariants(text: string, memory?: ConversationMemory | null): readonly string[] {
  const typed = text.trim();
  if (!typed) return [];
  const canonical = normalizeNaturalLanguageInput(typed);
  // The standard form is examined separately only if it differs from the typed text. Candidates
  // under three characters are dropped.
  const explained = (canonical === typed ? [typed] : [typed, canonical]).flatMap((form) =>
    extractActionCandidatesFromExplanation(form, memory).filter(({ length }) => length >= 3),
  );
  const forms = { typed, canonical, said: normalizeAssistantText(canonical) };
  const variants = [
    typed,
    canonical,
    ...explained.flatMap((command) => [command, normalizeNaturalLanguageInput(command)]),
    ...RULES.flatMap((rule) => rule(forms)),
  ];
  // A Set keeps the first of equal entries in its place, so a repeated wording retains its most
  // likely position. A blank or one-letter wording is dropped.
  return [...new Set(variants)].filter(({ length }) => length >= 2);
}
