import { type BankStatementMetadata, buildBankQueryFromMetadata } from '@/records/documents/bankStatementHeader';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { ASSISTANT_EXAMPLE_SPEAKER_NAME } from '../help/capabilities';
import {
  collapseWhitespace,
  createPhraseRegex,
  createPoliteExactPhraseRegex,
  createStartPhraseRegex,
} from '../language/phrases';
import { isOnlyBookingRequest } from '../uploads/fileBookingRequest';

const STARTS = [
  /\b(?:bank reconcil|bank statement reconcil)\w*/,
  createPhraseRegex(
    'reconcile bank, linganisha benk, kagua statement ya benk, taarifa ya benk, statement ya benk, rekebisha benk, ' +
      'balance ya benk na mfumo',
  ),
];
const STATEMENT = createPhraseRegex('bank statement, benk statement');
const COMPARING = createPhraseRegex('reconcil, linganisha, kagua, verify, match');
const BARE =
  /^(?:(?:bank|bank statement) reconcil\w*|reconcile bank|linganisha benki?|benki? statement|bank statement)$/;

export function isBankReconciliationCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return STARTS.some((phrase) => phrase.test(said)) || (STATEMENT.test(said) && COMPARING.test(said));
}

/** The first pattern that matches decides. */
const NAMING = [
  /\b(?:bank reconcil\w*|reconcile bank|linganisha benki?|statement ya benki?)\s+(?:ya|for|of|kwa)\s+(.+)/i,
  /\b(?:linganisha benki?|bank reconcil\w*|reconcile bank)\s+([a-z0-9][a-z0-9\s-]{1,30})\s*$/i,
  /\b(?:benki?|bank|akaunti)\s+(.+?)\s+(?:statement|reconcil)/i,
];
const NO_NAME = /\b(?:excel|pdf|picha|upload|file|linganisha|reconcil\w*)\b/gi;

export function extractBankQueryFromReconCommand(text: string): string {
  const named = NAMING.map((pattern) => pattern.exec(text)?.[1]).find((name) => name !== undefined) ?? '';
  return collapseWhitespace(named.replace(NO_NAME, ' '));
}

function namesNoBank(text: string): boolean {
  if (!text.trim() || extractBankQueryFromReconCommand(text).length >= 2) return false;
  return isBankReconciliationCommand(text) || BARE.test(normalizeAssistantText(text));
}

/** File names that don't say which bank it is. */
const EXPORT_NAME =
  /\b(?:account\s*transaction|transaction\s*history|account\s*history|bank\s*statement|statement\s*of|export|download|history)\b|[a-z\d]\(\d+\)[a-z\d]/i;

export function bankQueryFromStatementFileName(fileName: string): string | undefined {
  const name = fileName
    .replace(/\.(?:xlsx?|pdf|csv)$/i, '')
    .replace(/[_-]/g, ' ')
    .trim();
  return name.length < 2 || EXPORT_NAME.test(name) || /^\d+$/.test(name) ? undefined : name;
}

/** Finds the bank in a command or short reply, at the top of the statement, or in the file's name. */
export function resolveBankQueryForRecon(
  text: string,
  fileName = '',
  metadata?: BankStatementMetadata,
): string | undefined {
  const named = extractBankQueryFromReconCommand(text);
  if (named.length >= 2) return named;
  const inHead = metadata && buildBankQueryFromMetadata(metadata);
  const reply = text.trim();
  const isStart = namesNoBank(text) || isBankReconciliationCommand(text);
  if (inHead && inHead.length >= 2 && (isStart || !reply)) return inHead;
  if (namesNoBank(text)) return inHead;
  if (reply.length >= 2 && !isStart) return reply;
  return bankQueryFromStatementFileName(fileName) ?? inHead;
}

/** People copy commands from the assistant's answers, with list marks and bold marks. */
function sanitizeBankReconCommandText(text: string): string {
  const lines = text.trim().toLowerCase().replaceAll('**', '').split(/\r?\n/);
  return collapseWhitespace(lines.map((line) => line.replace(/^[\s•\-–—*]+/, '')).join(' '));
}

const GRANT = createPhraseRegex(
  'ruhusa yangu, na ruhusa yangu, kwa ruhusa yangu, nifanye bila kuuliza, post kwa ruhusa, weka kwa ruhusa, ' +
    'fanya na post, auto post, post moja kwa moja',
);

/** True if the user permits posting without a question about each line. */
export function isAutonomousPostGrant(text: string): boolean {
  const said = normalizeAssistantText(text);
  return GRANT.test(said) || /\bamri.*post\b/.test(said);
}

/** The order in "Ruhusa yangu na post zote" (my permission, and post all). */
export function readCommandAfterGrant(text: string): string {
  const rest = collapseWhitespace(normalizeAssistantText(text).replace(GRANT, ' ')).replace(
    /^(?:na|kisha|halafu|and|then)\s+/,
    '',
  );
  return isBankReconAutoPostCommand(rest) || isBankReconPostCommand(rest) ? rest : '';
}

const CHARGES = createPhraseRegex(
  'post bank charge, post bank charges, rekodi bank charge, rekodi bank charges, weka bank charge, weka bank charges, ' +
    'cash withdraw bank charge, cash withdraw bank charges, post charge, post charges, rekodi charge, rekodi charges, ' +
    'post the charges, post the bank charges, post fees, weka charges, weka tozo, weka makato, rekodi tozo, rekodi makato, post tozo',
);

export function isBankReconPostCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return CHARGES.test(said) || (/\b(?:ndio|yes)\b/.test(said) && /\b(?:bank charge|charges)\b/.test(said));
}

const ONLY_CHARGES = createPhraseRegex('bank charge, charges only, tozo tu');
const ALL_THE_SAME = createPhraseRegex('ilinganisha, linganisha, iliyokosekana, weka kila');
const LEVEL = createPhraseRegex(
  'linganisha salio, ilinganisha salio, balance zifanane, salio zifanane, linganisha balance, sync balance, ' +
    'match balance, ianze vizuri, weka zilizobaki, weka zilizobakia, post zilizobaki, weka iliyobaki, weka zote ili balance, weka yote ili balance, weka zote ilingane, weka kila mstari, ' +
    'weka kila kitu, weka yote, weka zote, post yote, post zote, iliyokosekana, mstari ya benk',
);

export function isBankReconSyncBalanceCommand(text: string): boolean {
  const said = sanitizeBankReconCommandText(text);
  if (ONLY_CHARGES.test(said) && !ALL_THE_SAME.test(said)) return false;
  return LEVEL.test(said) || /\bdeposits?\s*\+\s*withdraws?\b/i.test(text);
}

const ALL = createPoliteExactPhraseRegex(
  'zote, yote, zote tu, yote tu, zote mbili, all, all of them, all of both, both, everything, zote zilizobaki, weka tu zote, post, posti, post it, ipost, zipost, ziweke, ziingize, weka, ingiza, zote zilizobaki',
);
/** "Hiyo iweke" (enter that one) is about one line, "hiyo iliyobaki" (what is left) about all. */
const SOME =
  /\b(?:hiyo|hii|ile|this|that)\b(?!\s+(?:ili|zili|inayo|zinazo)\w*baki)|\b(?:yaliyotajwa|yaliyotambuliwa)\b/i;
const ALL_RIGHT =
  /\b(?:yote|zote|everything|all|it all|they|that)\s+(?:(?:ni|iko|ziko|yako|looks?|is|are|seems?)\s+)*(?:sawa|right|good|fine|ok|correct|sahihi)\b/i;
const COURTESY = /\b(?:sawa|basi|haya|ok|okay|ndiy?o|yes|poa|sasa|tafadhali|please|pls|now|then|so|vizuri)\b/gi;
const GOES_AHEAD = createPoliteExactPhraseRegex('go ahead, proceed, endelea, tuendelee, fanya hivyo, do it');
const WITH_ALL =
  /^(?:go ahead|proceed|continue|carry on|(?:tu)?endele[ae])\s+(?:with|na)\s+(?:all|everything|them|zote|yote|hizo)\b(?:\s+(?:of them|tu))?$/i;

const ALL_OF = /^(?:zote|yote|all|everything)\b/i;
const LACKING =
  /\b(?:ha(?:zi|i|wa|tu|ya)(?:po|ja\w+)|ambazo hatuna|missing|not (?:in|there|booked|recorded|posted)|isn'?t in|aren'?t in|zilizobaki|zimebaki|(?:zi|i|ya)(?:na|li)(?:zo|yo)kos\w+)\b/i;

/** Recognises orders to post everything that is missing, such as "ziingize zote" (enter them all). */
export function isPostAllMissingCommand(text: string): boolean {
  const order = collapseWhitespace(
    text
      .replace(ALL_RIGHT, ' ')
      .replace(COURTESY, ' ')
      .replace(/[,.!;]+/g, ' '),
  );
  const isApproved = ALL_RIGHT.test(text) && GOES_AHEAD.test(order);
  // "Zote zinazokosa" (all that are missing) answers the report that lists them.
  const isAnswer = ALL_OF.test(order) && LACKING.test(order) && isOnlyBookingRequest(`weka ${order}`);
  return (
    isApproved ||
    ALL.test(order) ||
    WITH_ALL.test(order) ||
    isAnswer ||
    (isOnlyBookingRequest(text) && !SOME.test(text))
  );
}

const ALL_ACCOUNTS = createPoliteExactPhraseRegex(
  'zote, zote mbili, all, both, all of both, all of them, mbili, akaunti zote',
);
const OF_ACCOUNTS =
  /\b(?:both|two|all|each|zote)\s+(?:of\s+)?(?:the\s+)?(?:accounts?|akaunti|sheets?|banks?|statements?)\b|\b(?:akaunti|karatasi|sheets?|benki|statements?)\s+(?:zote|mbili)\b/i;

const TAKES_IN = /\b(?:weka|ingiza|soma|post|read|book|enter|anza na|start with)\b/gi;

/** True if a reply means all accounts in a file. */
export function mentionsAllAccounts(text: string): boolean {
  const said = collapseWhitespace(
    text
      .replace(COURTESY, ' ')
      .replace(TAKES_IN, ' ')
      .replace(/[,.!]+/g, ' '),
  );
  return ALL_ACCOUNTS.test(said) || OF_ACCOUNTS.test(text);
}

const SHOWS =
  /^(?:(?:ni)?onyesh\w*|nione\w*|show|list|orodhesha|nipe|zipi|bado|kuna|je|any(?:thing)?|is there|which|what'?s?|ipi|angalia|cheki|check)\b/i;
const OF_OTHERS = /\b(?:invoice|ankara|lori|gari|truck|safari|trip|customer|mteja|wateja)s?\b/i;

/** "Angalia kama zote zimeingia" (check whether all are in) */
const ALL_IN =
  /\b(?:zote|yote)\s+(?:(?:zime|yame|tumezi)\w+|zi[pkm]o|ya[pm]o)\b|\b(?:all|everything)\s+(?:(?:is|are|of them)\s+)*(?:in|there|booked|recorded|posted|entered)\b/i;

/** "Sina uhakika kama niliweka au bado" (I'm not sure whether I've entered it) asks what is in the books. */
const OR_NOT =
  /\b\w*(?:wek|ingi[za]|rekod|post|book|record|enter)\w*\b.*\b(?:au (?:bado|la|hapana)|or not)\b|\b(?:au (?:bado|la)|or not)\b.*\b(?:angalia|cheki|check)\b/i;

/** "Onyesha ambazo hazipo kwenye books" (show those that aren't in the books) */
export function isMissingLinesQuestion(text: string): boolean {
  if (OR_NOT.test(text) && !OF_OTHERS.test(text)) return true;
  return text.split(/(?<=\?)|[.;,]\s*/).some((clause) => {
    const asksForAll = ALL_IN.test(clause) && (SHOWS.test(clause) || clause.endsWith('?'));
    return (asksForAll || (SHOWS.test(clause) && LACKING.test(clause))) && !OF_OTHERS.test(clause);
  });
}

const OUT = createPhraseRegex('withdraw, withdraws, kutoa');
const DEPOSITS = createPhraseRegex(
  'weka deposit, weka deposits, post deposit, post deposits, weka mapokezi, deposit mteja, mapokezi ya wateja, ' +
    'malipo ya wateja, weka za wateja, post za wateja, ilinganisha na bank, ilinganisha na mfumo, ilinganisha na statement, linganisha na bank',
);

export function isBankReconDepositsOnlyCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (isBankReconSyncBalanceCommand(text) || OUT.test(said)) return false;
  const isAboutCharges = /\b(?:bank charge|charges|tozo)\b/.test(said);
  return DEPOSITS.test(said) && !(isAboutCharges && !/\b(?:deposit|mapokezi|mteja)\b/.test(said));
}

const WITHDRAWALS = createPhraseRegex('weka withdraw, weka withdraws, post withdrawal, post withdrawals, weka kutoa');

export function isBankReconWithdrawsOnlyCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  return WITHDRAWALS.test(said) && !/\b(?:deposits?|mapokezi|mteja)\b/.test(said);
}

const GO_ON = createStartPhraseRegex('endelea, next, ijayo, fanya sasa, proceed');
const GO_ON_ANYWHERE = createPhraseRegex('endelea na deposits, weka sasa, fanya sasa deposits');

export function isBankReconContinueDepositsCommand(text: string): boolean {
  const said = normalizeAssistantText(text);
  const isOther = [isBankReconPostCommand, isBankReconDepositsOnlyCommand, isBankReconWithdrawsOnlyCommand];
  return !isOther.some((test) => test(text)) && (GO_ON.test(said) || GO_ON_ANYWHERE.test(said));
}

const POST_LINES = createPhraseRegex(
  'post deposits and withdrawals, weka deposits na withdraws, weka kwenye mfumo, linganisha na post, ' +
    'auto post statement, weka mapokezi na withdraws, post unmatched lines',
);

export function isBankReconAutoPostCommand(text: string): boolean {
  const tests = [isBankReconSyncBalanceCommand, isBankReconDepositsOnlyCommand, isBankReconWithdrawsOnlyCommand];
  return tests.some((test) => test(text)) || POST_LINES.test(normalizeAssistantText(text));
}

export const POST_IDENTIFIED_COMMAND = 'Weka malipo yaliyotajwa';
const POSTS_NAMED =
  /^(?:(?:ndio|sawa|ok)[,\s]+)?(?:lipa|weka|rekodi|post|pay|record)\s+(?:the\s+)?(?:(?:malipo|payments?)\s+(?:ya\s+|of\s+|for\s+)?(?:yaliyotajwa|yaliyotambuliwa|zote|yote|named|invoices?|suppliers?|ankara)|invoices?|ankara|top-?ups?)\b(?!.*\d)/i;

/**
 * Asks to post the payments for invoices and suppliers that lines name. With a number, the text is about a single
 * payment.
 */
export function isPostIdentifiedCommand(text: string): boolean {
  return POSTS_NAMED.test(text.trim());
}

const AGAIN = createPhraseRegex('linganisha tena, reconcile again, run reconciliation again, angalia tena, match tena');

export function isBankReconRerunCommand(text: string): boolean {
  return AGAIN.test(normalizeAssistantText(text));
}

const CLEAN = createPhraseRegex(
  'safisha duplicate, safisha duplicates, ondoa duplicate, futa duplicate, clean duplicate, dedupe, duplicate kwenye mfumo',
);

export function isBankReconDedupeCommand(text: string): boolean {
  return CLEAN.test(sanitizeBankReconCommandText(text));
}

/** Lists again what a yes would post. */
export const SHOW_PROPOSAL_COMMAND = 'Onyesha zitakazowekwa';

const LINES = createPhraseRegex('onyesha mistari, mistari ya ukaguzi, ripoti tena, show lines');

export function bankReconWantsShowLines(text: string): boolean {
  return LINES.test(sanitizeBankReconCommandText(text));
}

/** The owner gives orders with their name and "amri" (order). */
export const OWNER_COMMAND_PHRASE = `${ASSISTANT_EXAMPLE_SPEAKER_NAME.toLowerCase()} amri`;

const CANCEL = createPhraseRegex('ghairi, cancel, acha');

/** If a message has several commands, the first one in this order counts. */
const BY_STRENGTH: readonly ((line: string) => boolean)[] = [
  isBankReconDedupeCommand,
  (line) => CANCEL.test(sanitizeBankReconCommandText(line)),
  (line) => ['ruhusa yangu', OWNER_COMMAND_PHRASE].some((sign) => sanitizeBankReconCommandText(line).includes(sign)),
  isBankReconPostCommand,
  isBankReconSyncBalanceCommand,
  isBankReconContinueDepositsCommand,
  isBankReconAutoPostCommand,
  isBankReconRerunCommand,
  bankReconWantsShowLines,
];

export function resolvePrimaryBankReconCommand(text: string): string {
  const lines = text.split(/\r?\n/).flatMap((line) => line.trim() || []);
  if (lines.length < 2) return text.trim();
  for (const isCommand of BY_STRENGTH) {
    const line = lines.find(isCommand);
    if (line) return line;
  }
  return lines[0] ?? '';
}

const SHORT_FIX =
  /\b(?:mi?stari|lines?|rows?|namba)\s*#?\s*(\d{1,3}(?:(?:\s*(?:,|&|\bna\b|\band\b)\s*)+\d{1,3}(?![\d,.]*\d))*)\b(?:\s*(?:ni\b|is\b|[=:-]))?\s*(.*)/i;

interface LineFix {
  readonly lineIndex: number;
  /** Further lines, such as 6 in "mstari 5 na 6" (lines 5 and 6). */
  readonly others: readonly number[];
  readonly detail: string;
}

export function splitLineFix(text: string): LineFix | null {
  const [, numbers = '', detail = ''] = SHORT_FIX.exec(text.trim()) ?? [];
  const [lineIndex = 0, ...others] = numbers.match(/\d+/g)?.map(Number) ?? [];
  return lineIndex > 0 ? { lineIndex, others, detail: detail.trim() } : null;
}

const TAKE_IN = /\b(?:rudisha|restore|take back)\b.*?\b(?:mstari|line|row)\s*#?\s*(\d{1,3})\b/i;

/** The number of a left-out line that the user wants back. */
export function readLineToRestore(text: string): number | null {
  return Number(TAKE_IN.exec(text)?.[1]) || null;
}

const PAPER = createPhraseRegex(
  'karatasi ya malipo, payment advice, payment voucher, malipo slip, voucher ya malipo, chambua malipo, payment paper',
);

export function isPaymentPaperCommand(text: string): boolean {
  const looksInto = /\b(?:chambua|analyze|kagua)\b/i.test(text);
  return PAPER.test(text) || (looksInto && /\b(?:malipo|payment|voucher|advice)\b/i.test(text));
}

export function isReconciliationFollowUp(text: string): boolean {
  const command = resolvePrimaryBankReconCommand(text);
  const tests = [isAutonomousPostGrant, isBankReconDedupeCommand, isBankReconRerunCommand, isBankReconAutoPostCommand];
  const others = [
    isBankReconContinueDepositsCommand,
    bankReconWantsShowLines,
    isBankReconPostCommand,
    isPostIdentifiedCommand,
    (text: string) => text === SHOW_PROPOSAL_COMMAND,
  ];
  return (
    [...tests, ...others].some((test) => test(command)) || splitLineFix(text) !== null || isPaymentPaperCommand(text)
  );
}
