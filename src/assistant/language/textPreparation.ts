/*
 * Rewrites a request in Swahili or English into a standard wording through a fixed chain of steps.
 * Spelling and typing errors are corrected first, then polite openings are cut off, a withdrawal
 * is recognised, phrases are replaced from a table, and a named account balance gets one form.
 * Each step works on the result of the one before, so both the order of the steps and the order
 * within the tables matter. Blank messages and small talk come back merely trimmed.
 */
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { isSmallTalk } from './greetings';
import { collapseWhitespace, createPhraseRegex } from './phrases';
import { withCorrectSpelling } from './spelling';

/** A message and its standard form, in which different wordings of a request read the same. */
export interface PreparedAssistantText {
  /**
   * Trimmed but otherwise as given. Null and undefined give an empty string.
   */
  readonly raw: string;
  /**
   * The same as `raw` for small talk, and when the replacements would leave nothing.
   */
  readonly normalized: string;
  readonly primary: string;
}

/**
 * The pattern needs the "g" flag, or just the first occurrence in a text is replaced.
 */
type Rewriting = readonly [written: RegExp, canonical: string];

/**
 * Sorted by length because a regex takes the first alternative that fits, so a longer phrase has
 * to be tried before a shorter one that it begins with.
 */
const OPENINGS = (
  'samahani, tafadhali, please, pls, kindly, naomba, nimeomba, nataka, ninataka, ningependa, nimependa, naweza, can you, ' +
  'could you, would you, will you, hebu, sasa, basically, just, tu, okay, ok, well, so, hey, hi, habari, nielewe, ' +
  'elewa, nisikilize, listen, inabidi, yabidi, niambie, nisaidie tu'
)
  .split(', ')
  .sort((a, b) => b.length - a.length);
/**
 * Matches a single opening at the start. The blank after it is required, so a message that is
 * nothing but "please" keeps its word.
 */
const OPENING = new RegExp(`^(?:${OPENINGS.join('|')})[,.!]?\\s+`, 'i');

/** Corrects misspellings, including those of speech recognition, in this order. */
const TYPOS: readonly Rewriting[] = [
  [/\b(?:track owners?|truk owners?|truck owener|track owener|trunk owner)\b/gi, 'truck owner'],
  [/\b(?:the\s+)?(?:(?:truck|track|truk|trunk)\s+)?owner\s+report\b/gi, 'truck owner report'],
  [/\bripoti\s+ya\s+track\b/gi, 'ripoti ya truck owner'],
  [/\bripoti\s+track\b/gi, 'ripoti truck owner'],
  [/\b(?:ripoti\s+mmiliki|mmiliki\s+ripoti)\b/gi, 'truck owner report'],
  [/\bin\s+voice\b/gi, 'invoice'],
  [/\binvoices?\s+hasn't\b/gi, 'invoice hazijalipwa'],
  [/\breconcil\w*/gi, 'reconciliation'],
  [/\blinganish\b/gi, 'linganisha'],
  [/\bhazijalipi(?:wa)?\b/gi, 'hazijalipwa'],
  [/\bun\s?paid\b/gi, 'unpaid'],
  [/\bsupplier\s+balance\b/gi, 'supplier balance'],
  [/\bbank\s+balance\b/gi, 'bank balance'],
  [/\binvoc(?:ie|e)\b/gi, 'invoice'],
  [/\b(?:suplier|supllier)\b/gi, 'supplier'],
  [/\b(?:withraw|withdrw|withdral)\b/gi, 'withdraw'],
  [/\b(?:depost|deposite)\b/gi, 'deposit'],
  [/\b(?:persnoal|personel)\b/gi, 'personal'],
  [/\btop(?:\s?|-)up\b/gi, 'topup'],
  [/\bscann\b/gi, 'scan'],
  [/\bsta(?:ment|tment)\b/gi, 'statement'],
  [/\baccout\b/gi, 'account'],
  [/\bakaunt\b/gi, 'akaunti'],
  [/\btransfer\s+mony\b/gi, 'transfer money'],
  [/\bcash\s+withdr\b/gi, 'cash withdraw'],
  [/\blong(?:\s+do|\s+dew|due)\b/gi, 'long due'],
  [/\b(?:instal+\s*ments?|in\s+stall\s*ments?)\b/gi, 'installment'],
];

/**
 * The lookahead requires a word for a bank, an account or cash somewhere later in the line, but
 * doesn't consume it. Removing the match therefore removes just the verb.
 */
const TAKES_FROM_ACCOUNT = /^(?:nime|tume)?toa (?=.*\b(?:benki?|bank|akaunti|account|cash)\b)/i;

/** "Toa 500000 kutoka benk NMB" is a withdrawal. Without an amount, "toa" asks for a file. */
function withWithdrawal(text: string): string {
  // Stays equal to `text` if the pattern doesn't match, which the next line uses as its test.
  const rest = text.replace(TAKES_FROM_ACCOUNT, '');
  // The amount must directly follow the verb. "toa 500000 kutoka benk NMB" leaves "500000 kutoka
  // benk NMB", whose amount starts at 0, and becomes "cash withdraw 500000 kutoka benk NMB". If
  // another word comes first, the text stays unchanged.
  return rest !== text && readMentionedAmounts(rest)[0]?.from === 0 ? `cash withdraw ${rest}` : text;
}

/** Replaces phrases with the standard words for them, in this order. An empty text removes the phrase. */
const PHRASINGS: readonly Rewriting[] = [
  many('zinazosubiri mzigo, yanayosubiri mzigo, linalosubiri mzigo', 'tayari kwa mzigo'),
  many('gharama zisizo za kawaida, matumizi yasiyo ya kawaida, gharama si za kawaida', 'abnormal expenses'),
  many(
    'nionyeshe, nionyeshe tu, nielekeze, nielekeze kwenye, niweke kwenye, peleka kwenye, peleka, leta, nifungulie, ' +
      'nifungue, nipeleke',
    'fungua',
  ),
  many(
    'nipe taarifa, niambie kuhusu, niambie, eleza, taarifa za, taarifa ya, check for me, check on, tell me about, ' +
      'tell me, show me, show us, let me see, i want to see, i need to see, want to see, need to see',
    '',
  ),
  many('zisizolipwa, bado hazijalipwa, bado hazijalipiwa, haijalipwi, deni la, deni', 'hazijalipwa'),
  many('zilizolipwa, tayari zimalipwa, zimeshalipwa', 'zilizolipwa'),
  many('hazijapost, hazijawekwa, bado hazijapost, zilizokosekana, missing invoice, missing invoices', 'hazijapost'),
  many('magari, magari yetu, magari yote', 'lori'),
  many('wasambazaji, msambazaji', 'supplier'),
  many('mteja, wateja', 'customer'),
  many('malipo, kulipa', 'payment'),
  many('ripoti ya, report ya, report for, report of', 'report'),
  many('kutuma, tuma kwenye barua, tuma barua, tuma email, email me, send me, nitumie', 'nitumie'),
  many('hamisha pesa, hamisha salio, tuma pesa', 'balance transfer'),
  many('gharama za, matumizi ya', 'expense'),
  many('ninachotaka ni, ninachotaka, nina maana, what i want is, what i need is, i want you to', ''),
  many('kubaliana, tumekubaliana, amekubali, customer agreed, tumepatana', 'tumekubaliana'),
  many('kuweka pamoja, weka zote, post zote, apost zote, register all, ingiza zote', 'post zisizokuwa'),
  many(
    'linganisha benk, linganisha na benk, bank vs system, benk na mfumo, nimeweka statement, nimepakia statement',
    'bank reconciliation',
  ),
  many('clear all invoice, clear all invoices, lipa invoice zote, pay all invoices', 'lipa invoice zote'),
  many('nisaidie leo, saidia leo, help me today, muhtasari wa leo', 'nisaidie leo'),
  many('invoice hazijalipwa, ankara hazijalipwa, invoice bado', 'kuna invoice ngapi hazijalipwa'),
  [/\b(?:naweza|ninaweza|(?:what )?can i)\s+(?:kulipa|pay)\b/gi, 'naweza kulipa'],
  [
    /\b(?:total|jumla)\s+(?:ya\s+)?installments?(?:\s+(?:mwezi\s+huu|this\s+month))?\b/gi,
    'jumla ya installment mwezi huu',
  ],
  [/\b(?:maagizo|orders?)\s+(?:za\s+)?kale\b/gi, 'long due orders'],
  many(
    'unpaid order, unpaid orders, order not paid, orders not paid, order hazijalipwa, orders hazijalipwa, ' +
      'oda hazijalipwa',
    'order hazijalipwa',
  ),
  many('routes bila invoice, safari bila ankara, bila invoice', 'routes bila invoice'),
  many('slip ya deposit, deposit slip, slip ya withdraw, withdrawal slip, slip ya kutoa, slip ya kuweka', 'pakia slip'),
  many('picha ya slip, chambua slip, scan slip, nisoma slip, nimepakia slip, nimepiga picha slip', 'pakia slip'),
  many('toa pesa benk, toa kutoka benk, toa pesa kutoka benk, toa fedha benk', 'cash withdraw'),
  many('weka pesa benk, deposit benk, kuweka benk', 'supplier topup'),
  many('gharama ya mmiliki, matumizi ya mmiliki, toa kwa mmiliki', 'personal expense'),
  many('mapato ya mmiliki, revenue ya mmiliki', 'personal revenue'),
  many('unda invoice, tengeneza invoice, create invoice', 'unda invoice'),
  many('scan invoice, scan ankara, chambua invoice', 'scan invoice'),
  many('ongeza salio supplier', 'supplier topup'),
  many('nani anaendesha, nani anamuendesha, who drives, who is driving', 'dereva wa'),
  many('nani hajalipa, nani hawajalipa, nani bado hajalipa, who has not paid', 'nani tunamdai'),
  many('bima', 'insurance'),
  many('nimepokea payment, tumepokea payment, received payment', 'rekodi malipo ya invoice'),
  many('kagua matumizi, check expenses, angalia gharama', 'kagua matumizi'),
];

/**
 * Excludes words that aren't an account's name: "salio QIM" asks for a balance, but "salio ngapi" (how much) doesn't
 * name one.
 */
const NO_ACCOUNT =
  '(?!(?:la|ya|of|transfers?|to|from|kutoka|kwenda|report)\\b)' +
  '(?!ngapi|nini|jumla|supplier|wasambazaji|msambazaji|benk|bank|invoice|ankara)';
/**
 * The name has 2 to 51 characters and is matched lazily, so it ends at the first question mark, at
 * the end of the text or before a word such as "kiasi": "salio QIM kiasi gani" becomes "salio la
 * QIM kiasi gani". Excluding "transfer" matters because "hamisha salio" has already become
 * "balance transfer", which would otherwise turn into "salio la transfer".
 */
const NAMED_BALANCE = new RegExp(
  `\\b(?:salio|balance)\\s+${NO_ACCOUNT}([a-z0-9][\\w\\s./&-]{1,50}?)(?=\\?|$|\\s+(?:kiasi|deposit|kuweka|summary|muhtasari))`,
  'gi',
);

/**
 * Matches "naweza kulipa" (can I pay). It's protected from the other replacements, which would remove "naweza" and
 * change "kulipa".
 */
const MAY_PAY = /\b(?:naweza|ninaweza)\s+kulipa\b/gi;
/**
 * A control character that neither trim() nor "\s" treats as blank and that none of the phrases
 * contains, so it survives until the words are put back.
 */
const PLACE_OF_MAY_PAY = '\u0001';

/**
 * Has to remain a function declaration: the table above calls it while the module loads, and only
 * hoisting makes it available there.
 */
function many(phrases: string, canonical: string): Rewriting {
  return [createPhraseRegex(phrases, 'gi'), canonical];
}

/**
 * Later pairs see what earlier ones produced: "invoice deni" first becomes "invoice hazijalipwa"
 * and then "kuna invoice ngapi hazijalipwa". Moving a pair can thus change results far down the
 * table. The replacement is passed as a function so that a "$" in it would be inserted literally.
 */
function rewrite(text: string, rewritings: readonly Rewriting[]): string {
  return rewritings.reduce((left, [written, canonical]) => left.replace(written, () => canonical), text);
}

/**
 * Calls itself until nothing more comes off: "Samahani, naomba ripoti" becomes "naomba ripoti",
 * then "ripoti". It ends because each removal shortens the text.
 */
function withoutOpenings(text: string): string {
  const rest = text.replace(OPENING, '').trim();
  return rest === text ? text : withoutOpenings(rest);
}

/**
 * Accepts any value and returns an empty string only for a blank one.
 */
export function normalizeNaturalLanguageInput(text: unknown): string {
  const typed = String(text ?? '').trim();
  // A greeting has no request to prepare.
  if (!typed || isSmallTalk(typed)) return typed;
  // "naweza kulipa" has to be hidden before the openings are removed, since "naweza" is itself an
  // opening.
  const known = withoutOpenings(rewrite(withCorrectSpelling(typed), TYPOS).replace(MAY_PAY, PLACE_OF_MAY_PAY).trim());
  // The withdrawal check looks for its verb at the very start, so it can run only after the
  // openings are gone: "naomba toa 500000 kutoka benk" would not match before.
  const canonical = rewrite(withWithdrawal(known), PHRASINGS).replace(
    NAMED_BALANCE,
    (_, name: string) => `salio la ${name}`,
  );
  // Some phrases are replaced by nothing, so a message like "show me" can end up empty. It then
  // comes back as typed.
  return collapseWhitespace(canonical.replaceAll(PLACE_OF_MAY_PAY, 'naweza kulipa')) || typed;
}

/** The name under which speech recognition uses this function. */
export const normalizeSpeechTranscript = normalizeNaturalLanguageInput;

/**
 * For a blank message all three fields are empty strings.
 */
export function prepareAssistantUserText(text: unknown): PreparedAssistantText {
  const raw = String(text ?? '').trim();
  const normalized = normalizeNaturalLanguageInput(raw);
  return { raw, normalized, primary: normalized || raw };
}
