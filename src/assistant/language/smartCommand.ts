import { normalizeAssistantText } from '@/records/matching/assistantText';

import { ASSISTANT_CAPABILITY_GROUPS } from '../help/capabilities';
import { resolveBankQueryForRecon } from '../reconciliation/reconciliationCommands';
import { type ConversationMemory, expandWithConversationMemory } from '../turn/conversationMemory';
import type { EarlierMessage } from '../turn/turn';
import { readBankName } from './bankWords';
import { expandUserMessageWithContext } from './completion';
import { extractActionCandidatesFromExplanation } from './explanationMapping';
import { createPhraseRegex, createStartPhraseRegex } from './phrases';
import { prepareAssistantUserText } from './textPreparation';
import { naturalLanguageVariants } from './textVariants';

/** The command that a text probably means, although it's worded differently. */
export interface SmartCommandMatch {
  readonly command: string;
  /** How well the command fits, from 0 to 1. */
  readonly score: number;
  readonly reason: 'nl-variant' | 'explanation' | 'memory' | 'catalog';
}

type Memory = ConversationMemory | null | undefined;

const EXTRA_COMMANDS: readonly string[] = [
  'Muhtasari wa mfumo',
  'Nisaidie leo — personal assistant',
  'Fungua ankara zisizolipwa',
  'Routes bila invoice',
  'Payment advice — malipo nifanye nini',
  'Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000',
  'Add balance to QIM 20000000',
  'Cash withdraw NMB TZS 500000',
  'Supplier topup kutoka NMB TZS kwenda QIM 500000',
  'Pakia slip — picha nyingi, jumla, kisha chagua aina',
  'Pakia slip ya withdraw CRDB',
  'Pakia slip ya deposit NMB',
  'Cash withdraw kutoka NMB TZS 500000',
  'Pakia invoice',
  'Unda invoice',
  'Lipa invoice INV-123 kiasi 500000 kutoka SELCOM',
  'Upload Excel/PDF — check & post expenses',
  'Supplier statement QIM',
  'Statement ya invoice KOPEL',
  'Ruhusa yangu — post kwa ruhusa yangu',
  'Export truck owner report ya Tuvi PDF',
  'Export bank balance report NMB TZS PDF',
  'Unaweza nini?',
  'Order hazijalipwa',
  'Lipa invoice zote za KOPEL kwa QIM',
  'Tumekubaliana',
];

/** All commands in the help text, followed by the extra ones. If two fit equally well, the first one wins. */
export function buildAssistantCommandCatalog(): readonly string[] {
  const taken = new Set<string>();
  const commands = [...ASSISTANT_CAPABILITY_GROUPS.flatMap(({ examples }) => examples), ...EXTRA_COMMANDS];
  return commands.filter((command) => {
    const key = command.toLowerCase();
    if (command.length < 4 || taken.has(key)) return false;
    taken.add(key);
    return true;
  });
}

export const ASSISTANT_COMMAND_CATALOG = buildAssistantCommandCatalog();

const ANCHORS: ReadonlySet<string> = new Set(
  (
    'invoice ankara hazijalipwa unpaid salio balance truck owner mmiliki report ripoti benk bank reconciliation ' +
    'linganisha supplier wasambazaji transfer hamisha expense statement post lipa pay route lori export nisaidie help ' +
    'kagua check slip customer mteja deposit withdraw topup pakia scan cash personal revenue mapato gharama matumizi ' +
    'unda create'
  ).split(' '),
);

function tokensOf(text: string): readonly string[] {
  return normalizeAssistantText(text)
    .split(' ')
    .filter(({ length }) => length >= 2);
}

export function tokenOverlapScore(text: string, phrase: string): number {
  const [said, meant] = [new Set(tokensOf(text)), new Set(tokensOf(phrase))];
  if (said.size === 0 || meant.size === 0) return 0;
  let hits = 0;
  for (const token of said) {
    if (meant.has(token)) hits += 1;
    else if (
      token.length >= 3 &&
      [...meant].some((other) => other.length >= 3 && other.startsWith(token.slice(0, 3)))
    ) {
      hits += 0.55;
    }
  }
  return hits / Math.max(said.size, meant.size);
}

export function anchorHitScore(text: string, phrase: string): number {
  const said = [...new Set(tokensOf(text))];
  const anchors = tokensOf(phrase).filter((token) => token.length >= 5 || ANCHORS.has(token));
  if (anchors.length === 0) return 0;
  const hits = anchors.map((anchor) => {
    if (said.includes(anchor)) return 1;
    return said.some((token) => token.includes(anchor) || anchor.includes(token)) ? 0.6 : 0;
  });
  return hits.reduce<number>((sum, hit) => sum + hit, 0) / anchors.length;
}

export function scorePhraseMatch(text: string, phrase: string): number {
  const [said, meant] = [normalizeAssistantText(text), normalizeAssistantText(phrase)];
  const overlap = tokenOverlapScore(text, phrase);
  const contained = said.includes(meant) || meant.includes(said) ? 0.25 : 0;
  const bothLong = said.length >= 8 && meant.length >= 8 && overlap >= 0.35 ? 0.15 : 0;
  return Math.min(1, 0.55 * overlap + 0.45 * anchorHitScore(text, phrase) + contained + bothLong);
}

export interface CommandEntities {
  readonly bank?: string;
  readonly personName?: string;
  readonly customer?: string;
  readonly supplier?: string;
  readonly invoiceRefs: readonly string[];
}

const CUSTOMER = /\b(?:mteja|customer|wateja|za|of)\s+([a-z][a-z0-9\s&.-]{2,30})/i;
const SUPPLIER = /\b(?:supplier|wasambazaji|msambazaji|kwa|from|to)\s+(?:supplier )?([a-z][\w\s&.-]{2,24})/i;
const PERSON = /\b(?:report|ripoti)\s+(?:(?:ya|of|for|kwa)\s*)?([a-z][\w\s'.-]{4,50})/i;
const AFTER_PARTY = /\b(?:invoice|statement|kwa|to|from)\b/i;
const AFTER_PERSON = /\b(?:kwenye|email|pdf|please|sasa|leo)\b/i;

function nameBefore(found: string | undefined, end: RegExp): string | undefined {
  return found?.split(end)[0]?.trim() || undefined;
}

export function extractEntities(text: string): CommandEntities {
  return {
    bank: readBankName(text),
    invoiceRefs: (text.match(/\b(?:\d{0,4}0+)?INV[\w-]+/gi) ?? []).map((reference) => reference.toUpperCase()),
    customer: nameBefore(CUSTOMER.exec(text)?.[1] ?? /KOPEL|Velmora/i.exec(text)?.[0], AFTER_PARTY),
    supplier: nameBefore(SUPPLIER.exec(text)?.[1] ?? /QIM|SELCOM|PUMA|Velmora/i.exec(text)?.[0], AFTER_PARTY),
    personName: nameBefore(PERSON.exec(text)?.[1], AFTER_PERSON),
  };
}

const REMEMBERED_BANK = createPhraseRegex('nmb, crdb, dtb, stanbic, equity');

/** Replaces the names in an example command with those from the user's text. */
export function adaptCatalogPhrase(phrase: string, text: string, memory?: Memory): string {
  const { customer, supplier, personName, invoiceRefs, ...named } = extractEntities(text);
  const bank = named.bank ?? REMEMBERED_BANK.exec(memory?.lastEntityLabel ?? '')?.[0].toUpperCase();
  const anySupplier = supplier ?? (memory?.lastSupplierLabel || 'QIM');
  const anyCustomer = customer ?? memory?.lastCustomerLabel;
  const has = (words: string) => phrase.toLowerCase().includes(words);

  if (has('truck owner report') && personName) return `TRUCK OWNER REPORT ${personName.toUpperCase()}`;
  if (has('bank reconciliation') && bank) return `Bank reconciliation ${bank}`;
  if (has('statement ya invoice') && anyCustomer) return `Statement ya invoice ${anyCustomer}`;
  if (has('supplier statement')) return `Supplier statement ${anySupplier}`;
  if (has('lipa invoice zote') && customer && supplier) return `Lipa invoice zote za ${customer} kwa ${supplier}`;
  if (has('kagua invoice') && invoiceRefs.length > 0) return `Kagua invoice ${invoiceRefs.slice(0, 10).join(' ')}`;
  if (has('cash withdraw') && bank) {
    const amount = /\b\d[\d,]*\b/.exec(text)?.[0].replaceAll(',', '') ?? '';
    return `Cash withdraw ${bank} TZS ${amount}`.trim();
  }
  if (has('supplier topup')) return `Supplier topup kutoka ${named.bank ?? 'NMB'} TZS kwenda ${anySupplier}`;
  return has('pakia slip') ? 'Pakia slip' : phrase;
}

const RECONCILING = createPhraseRegex('linganisha, reconcil, statement, benk, bank, ndio, sawa, fanya');
const AGREEING = createPhraseRegex('post, weka, apost, tumekubaliana, kubaliana, ndio');
const CHECKING = createPhraseRegex('statement, taarifa, kagua, check');
const OWNER_REPORT = /^(?=.*\b(?:ripoti|report)\b)(?=.*\b(?:mmiliki|owner|truck)\b)/;
const SLIPS = createPhraseRegex('slip, withdraw, toa, deposit, weka');

/** Commands that are likely after the last messages. */
export function synthesizeFromContext(text: string, memory?: Memory): readonly string[] {
  if (!memory) return [];
  const said = normalizeAssistantText(text);
  const { lastEntityLabel, lastCustomerLabel, lastSupplierLabel } = memory;
  const isReconciling = memory.lastTopic === 'bank_reconciliation';
  const commands: string[] = [];
  if (isReconciling && RECONCILING.test(said)) {
    const bank = resolveBankQueryForRecon(text) ?? (lastEntityLabel || 'NMB');
    if (bank.length <= 30) commands.push(`Bank reconciliation ${bank}`);
  }
  if (lastCustomerLabel && AGREEING.test(said)) {
    commands.push('Tumekubaliana', 'Post zisizokuwa', `Statement ya invoice ${lastCustomerLabel}`);
  }
  if (lastSupplierLabel && CHECKING.test(said)) commands.push(`Supplier statement ${lastSupplierLabel}`);
  if (lastEntityLabel && OWNER_REPORT.test(said)) commands.push(`TRUCK OWNER REPORT ${lastEntityLabel.toUpperCase()}`);
  if (isReconciling && SLIPS.test(said)) commands.push('Pakia slip');
  return commands;
}

const COMMAND_HEAD = createStartPhraseRegex(
  'truck owner report, bank reconciliation, statement ya invoice, lipa invoice zote, kuna invoice, nisaidie leo, ' +
    'supplier statement, post zisizokuwa, tumekubaliana, kagua invoice, fungua invoice, salio la, cash withdraw, ' +
    'pakia slip, supplier topup, personal expense',
);
const NEAR_ENOUGH = 0.48;

/** Finds the command that a text probably means, from its wording, the last messages and all example commands. */
export function smartMatchAssistantCommand(
  text: string,
  context?: readonly EarlierMessage[],
  memory?: Memory,
): SmartCommandMatch | null {
  const { raw, primary } = prepareAssistantUserText(text);
  if (primary.length < 2) return null;
  const variant = naturalLanguageVariants(primary, memory).find((each) => each !== primary && COMMAND_HEAD.test(each));
  if (variant) return { command: variant, score: 0.88, reason: 'nl-variant' };
  const explained = extractActionCandidatesFromExplanation(raw, memory)[0];
  if (explained) return { command: explained, score: 0.8, reason: 'explanation' };
  const remembered = synthesizeFromContext(primary, memory)[0];
  if (remembered) return { command: remembered, score: 0.78, reason: 'memory' };

  const expanded = expandWithConversationMemory(expandUserMessageWithContext(primary, context, memory), memory);
  let best = { phrase: '', score: 0 };
  for (const phrase of ASSISTANT_COMMAND_CATALOG) {
    const score = Math.max(scorePhraseMatch(primary, phrase), 0.92 * scorePhraseMatch(expanded, phrase));
    if (score > best.score) best = { phrase, score };
  }
  if (best.score < NEAR_ENOUGH) return null;
  return { command: adaptCatalogPhrase(best.phrase, primary, memory), score: best.score, reason: 'catalog' };
}
