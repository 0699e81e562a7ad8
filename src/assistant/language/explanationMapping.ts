import { extractInvoiceRefsFromText } from '@/records/invoices/numbers/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { extractCustomerQueryFromStatementCommand } from '../statements/statementCommands';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { EarlierMessage } from '../turn/turn';
import { readBankName, readStatementBankName } from './bankWords';
import { isExplanatoryMessage } from './explanationTest';
import { collapseWhitespace, createPhraseRegex, phrasePattern } from './phrases';

type Memory = ConversationMemory | null | undefined;

/**
 * Introductory phrases, such as "let me explain". One of each list is removed from the beginning, until no more are
 * left.
 */
const FRAMES = [
  'samahani, please, naomba, ninaomba, ningependa, nataka, nimeomba, hebu, basically, kwa ufupi, kwa maneno mengine, ' +
    'simply, look, sasa, ok, well, so, habari',
  'ninachotaka ni, ninachotaka, nina maana, ninamaanisha, what i want is, what i need is, i want you to, i need you to, ' +
    'nielewe vizuri, elewa hivi, let me explain, nisaidie kufanya, msaidie kufanya, help me',
  'kwa hiyo, therefore, hivyo basi, basi',
].map((list) => new RegExp(`^${phrasePattern(list)}\\s+`, 'i'));

export function stripExplanationFraming(text: string): string {
  const typed = text.trim();
  const rest = FRAMES.reduce((left, frame) => left.replace(frame, '').trim(), typed);
  return rest === typed ? collapseWhitespace(typed) : stripExplanationFraming(rest);
}

const NO_CUSTOMER = createPhraseRegex('ninachotaka, statement, invoice, amenipa');
const CUSTOMER = [
  /\b(?:mteja|customer|wateja|client)\s+(?:(?:anaitwa|called|named|ni)\s*)?([a-z][a-z0-9\s&.-]{1,40})/i,
  /\b(?:kwa|for|from)\s+(?:mteja|customer)\s+([a-z][a-z0-9\s&.-]{1,40})/i,
];
const AFTER_CUSTOMER = createPhraseRegex('statement, invoice, ankara, amenipa, amenitumia, na, nao, ame, amekubali');

export function readCustomerNameFromText(text: string): string {
  const named = extractCustomerQueryFromStatementCommand(text);
  const isName =
    named !== '' && named.length <= 35 && !/^(?:na|and|kwa|for)\s/i.test(named) && !NO_CUSTOMER.test(named);
  if (isName) return named;
  const label = CUSTOMER.map((pattern) => pattern.exec(text)?.[1]).find((name) => name !== undefined) ?? '';
  return label.split(AFTER_CUSTOMER)[0]?.trim() ?? '';
}

const LIST = createPhraseRegex('statement, taarifa, orodha, list, excel, pdf');
const INVOICE = createPhraseRegex('invoice, ankara');
const POSTING = createPhraseRegex(
  'post, apost, tupost, weka, kuweka, ingiza, register, saini, missing, zilizokosekana, hazijapost, hazijawekwa, bado',
);
const AGREED = createPhraseRegex('kubali, kubaliana, agreed, amekubali, tumekubaliana, tumepatana');
const BANK = createPhraseRegex('benk, bank');
const COMPARING = createPhraseRegex(
  'statement, reconcil, linganisha, linganish, match, kulinganisha, nimeweka, nimepakia, account',
);
const LEVEL = /i?linganisha\s+salio|weka kila mstari|iliyokosekana/;
const BOTH_WAYS = /\bdeposits?\s*\+\s*withdraws?\b/i;
const DUPLICATES = createPhraseRegex('safisha duplicate, ondoa duplicate, futa duplicate');
const UNPAID = createPhraseRegex('hazijalipwa, zisizolipwa, deni, unpaid, salio');
const MISSING = createPhraseRegex('hazijapost, hazijawekwa, missing, zilizokosekana');
const TRANSFER = createPhraseRegex('hamisha, transfer, tuma pesa, balance transfer');
const ROUTE = /\b(?:from|kutoka|kwa)\s+(\w[\w\s]{1,24}?)\s+(?:\b(?:to|kwenda|mpaka)\b|→|->)\s+(\w[\w\s]{1,24})/i;
const PAID_INVOICE = /\b(?:lipa|malipo|pay)\b[\s\S]*?\b((?:\d{0,4}0+)?inv[\w-]*)/i;
const PAYING = createPhraseRegex('lipa, pay, clear, malipo');
const ALL = createPhraseRegex('zote, all, clear all invoice, clear all invoices');
const SOURCE =
  /\b(?:kutoka|from|kwa|to|via|kwenda|supplier|wasambazaji)\s+(?:(?:supplier|wasambazaji) )?([a-z][\w\s&.-]{1,30})/i;
const SUPPLIER = createPhraseRegex('supplier, wasambazaji, msambazaji');
const SUPPLIER_PAPER = createPhraseRegex('statement, taarifa, kagua, check');
const SUPPLIER_NAME = /\b(?:supplier|wasambazaji|msambazaji)\s+([a-z][a-z0-9\s&.-]{1,30})/i;
const SAME_CUSTOMER = /huyo mteja|kwa huyo|ile statement|kama nilivyosema|as i said/;
const HELP = /unaweza nini|what can you|nisaidie|help me understand|nielewe/;
const OWNER = createPhraseRegex('truck owner, track owner, mmiliki, mfanyakazi wa lori');
const REPORT = createPhraseRegex('report, ripoti');
const TODAY = /nisaidie leo|saidia leo|help me today|muhtasari wa leo/;
const SLIP = createPhraseRegex('slip, picha, receipt, risiti, scan');
const MONEY_OUT = createPhraseRegex('withdraw, toa, kutoa, debit, cash paid');
const MONEY_IN = createPhraseRegex('deposit, weka, credit, credited, kuweka');
const WITHDRAWAL = createPhraseRegex('toa pesa, toa fedha, cash withdraw, bank withdraw');
const PERSONAL = createPhraseRegex('personal expense, gharama ya mmiliki, matumizi ya mmiliki');
const PERSON = /\b(?:to|kwa|for|mpaka)\s+([a-z][\w\s'.-]{4,40})/i;

/**
 * Commands that match the key words of an explanation. If one key word allows several commands, the most likely comes
 * first.
 */
export function mapExplanationToCommands(text: string, memory?: Memory): readonly string[] {
  const said = normalizeAssistantText(text);
  const customer = readCustomerNameFromText(text) || memory?.lastCustomerLabel || '';
  const supplier = memory?.lastSupplierLabel || 'QIM';
  const [list, invoice, posting] = [LIST, INVOICE, POSTING].map((words) => words.test(text));
  const commands: string[] = [];

  if (customer && (list || (invoice && posting))) {
    commands.push(`Statement ya invoice ${customer}`);
    if (AGREED.test(text)) commands.push('Tumekubaliana');
    if (posting) commands.push('Post zisizokuwa');
  }
  if (BANK.test(text) && COMPARING.test(text)) commands.push(`Bank reconciliation ${statementBank(said, memory)}`);
  if (LEVEL.test(said) || BOTH_WAYS.test(text)) commands.push('Ilinganisha salio');
  if (DUPLICATES.test(said)) commands.push('Safisha duplicate');
  if (invoice && UNPAID.test(text)) commands.push('Kuna invoice ngapi hazijalipwa?');
  if (invoice && !customer && MISSING.test(text)) {
    const references = extractInvoiceRefsFromText(text);
    if (references.length >= 2) commands.push(`Kagua invoice ${references.slice(0, 10).join(' ')}`);
    if (posting) commands.push('Post zisizokuwa');
  }
  const [, from, to] = (TRANSFER.test(text) && ROUTE.exec(text)) || [];
  if (from && to) commands.push(`Balance transfer kutoka ${from.trim()} kwenda ${to.trim()}`);
  const paid = PAID_INVOICE.exec(text)?.[1];
  if (paid) commands.push(`Lipa invoice ${paid}`);
  if (customer && invoice && PAYING.test(text) && ALL.test(text)) {
    const source = SOURCE.exec(text)?.[1]?.trim() || supplier;
    commands.push(`Lipa invoice zote za ${customer} kwa ${source}`, `Clear all invoice of ${customer} to ${source}`);
  }
  if (SUPPLIER.test(text) && SUPPLIER_PAPER.test(text)) {
    commands.push(`Supplier statement ${SUPPLIER_NAME.exec(text)?.[1]?.trim() || supplier}`);
  }
  if (SAME_CUSTOMER.test(said) && memory?.lastCustomerLabel) {
    if (invoice || list) commands.push(`Statement ya invoice ${memory.lastCustomerLabel}`);
    if (posting) commands.push('Post zisizokuwa');
  }
  if (HELP.test(said)) commands.push('Unaweza nini?');
  const owner = OWNER.test(text) && REPORT.test(text) ? ownerAfterReport(text) : '';
  if (owner) commands.push(`TRUCK OWNER REPORT ${owner}`);
  if (TODAY.test(said)) commands.push('Nisaidie leo');
  if (SLIP.test(text)) commands.push(slipCommand(text, said, supplier));
  if (WITHDRAWAL.test(text)) commands.push(`Cash withdraw ${readBankName(said) ?? 'NMB'} TZS`);
  if (PERSONAL.test(text)) commands.push(`Personal expense ${PERSON.exec(text)?.[1]?.trim() ?? ''}`.trim());
  return [...new Set(commands)];
}

function statementBank(said: string, memory: Memory): string {
  const entity = memory?.lastEntityLabel ?? '';
  return readStatementBankName(said) ?? (BANK.test(entity) ? entity : 'NMB');
}

function slipCommand(text: string, said: string, supplier: string): string {
  const bank = readBankName(said) ?? 'NMB';
  if (MONEY_OUT.test(text)) return `Cash withdraw ${bank} TZS`;
  return MONEY_IN.test(text) ? `Supplier topup kutoka ${bank} TZS kwenda ${supplier}` : 'Pakia slip';
}

function ownerAfterReport(text: string): string {
  const after = text.replace(/^[\s\S]*\b(?:report|ripoti)\b\s*/i, '').replace(/^(?:ya|of|for|kwa)\b\s*/i, '');
  const name = after.split(/\b(?:kwenye barua|email|pdf|please|sasa|leo)/i)[0]?.trim() ?? '';
  return name.length >= 3 && name.split(/\s+/).length <= 6 ? name.toUpperCase() : '';
}

const BETWEEN_STEPS = /(?<=[.!?])\s+|\s*[;•]\s*|\s(?:kisha|halafu|then|baada ya hapo|pia|also)\s/i;

/** The steps of an explanation without introductory phrases, and then the commands that it may stand for. */
export function extractActionCandidatesFromExplanation(text: string, memory?: Memory): readonly string[] {
  const typed = text.trim();
  if (!typed) return [];
  const steps = typed
    .split(BETWEEN_STEPS)
    .map((step) => step.trim())
    .filter((step) => step.length >= 4)
    .map(stripExplanationFraming)
    .filter((step) => step.length >= 6);
  return [...new Set([...steps, ...mapExplanationToCommands(typed, memory)])].filter(({ length }) => length >= 4);
}

const ACTING = createPhraseRegex(
  'fungua, export, post, kagua, statement, transfer, lipa, reconciliation, tumekubaliana, supplier, balance',
);
const FRAMED = createPhraseRegex('ninachotaka, basically, nielewe, what i want');
const NAMED_STATEMENT = /^statement ya invoice [a-z]/i;

export function scoreActionCandidate(candidate: string, text: string): number {
  return (
    Math.min(candidate.length, 80) +
    (ACTING.test(candidate) ? 35 : 0) +
    (NAMED_STATEMENT.test(candidate) ? 45 : 0) +
    (/^lipa invoice zote za/i.test(candidate) ? 40 : 0) +
    (/^clear all invoice/i.test(candidate) ? 40 : 0) +
    (candidate === text ? 0 : 12) -
    (FRAMED.test(candidate) ? 20 : 0)
  );
}

const CANONICAL =
  /^(?:statement ya invoice [a-z][\w\s&.-]|lipa invoice zote za|clear all invoice|bank reconciliation|supplier statement|kagua invoice|post zisizokuwa|tumekubaliana|balance transfer|kuna invoice)/i;

export function isCanonicalCommand(candidate: string): boolean {
  return !FRAMED.test(candidate) && CANONICAL.test(candidate.trim());
}

/** The command that fits an explanation best, or the text itself if none does. */
export function expandUserExplanation(text: string, _context?: readonly EarlierMessage[], memory?: Memory): string {
  const typed = text.trim();
  if (!typed || !isExplanatoryMessage(typed)) return typed;
  const candidates = extractActionCandidatesFromExplanation(typed, memory);
  const canonical = candidates.filter(isCanonicalCommand);
  let best = { command: typed, score: 19 };
  for (const command of canonical.length > 0 ? canonical : candidates) {
    const score = scoreActionCandidate(command, typed);
    if (score > best.score) best = { command, score };
  }
  return best.command;
}

const INSTRUCTION =
  '[USER EXPLAINS IN NATURAL SWAHILI/ENGLISH — understand what they want, answer clearly, or give the exact next command]';

/** Adds likely commands and the last messages to an explanation, for the company's server. */
export function enrichAskQuestionFromExplanation(question: string, context: readonly EarlierMessage[] = []): string {
  const typed = question.trim();
  if (typed.startsWith(INSTRUCTION) || !isExplanatoryMessage(typed)) return typed;
  const candidates = extractActionCandidatesFromExplanation(typed).slice(0, 4);
  const talk = context.slice(-4).map(({ role, text }) => `${role}: ${text.slice(0, 220)}`);
  return [
    INSTRUCTION,
    typed,
    candidates.length > 0 && `Possible intents: ${candidates.join(' · ')}`,
    talk.length > 0 && ['Recent chat:', ...talk].join('\n'),
  ]
    .filter(Boolean)
    .join('\n\n');
}
