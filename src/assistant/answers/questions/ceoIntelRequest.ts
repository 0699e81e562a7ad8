/*
 * Recognises questions about trucks, money and customers by fixed Swahili and English phrases, and
 * turns them into a topic and a query. The text is first lowercased and freed of punctuation, then
 * tested against one phrase list after another. The first match wins, so the order of the tests is
 * part of the rules. A question that no fixed phrase settles goes to the looser checks for a
 * truck, for free trucks and finally for a customer. Null means that the text isn't such a
 * question.
 */
import { OPTIONAL_PLATE_SPACE } from '@/records/trucks/plates';

import { collapseWhitespace, createPhraseRegex, createStartPhraseRegex, phrasePattern } from '../../language/phrases';

export type CeoTopic =
  | 'operations'
  | 'free_trucks'
  | 'daily_summary'
  | 'smart_alerts'
  | 'trip_compare'
  | 'spent_today'
  | 'we_owe'
  | 'owed_to_us'
  | 'unpaid_invoices'
  | 'truck'
  | 'customer';

/** A short question about the company's trucks or money. */
export interface CeoIntelRequest {
  readonly topic: CeoTopic;
  /** A plate, a customer's name or a part of the command center. May be empty. */
  readonly query: string;
}

/**
 * The digits are enough, so "T 125" is a plate as well as "T 125 DEF". Without the global flag the
 * pattern keeps no position between calls and can be shared.
 */
const PLATE = new RegExp(String.raw`\bT\s*\d{3,4}(?:${OPTIONAL_PLATE_SPACE}[A-Z]{2,3}(?:\s*[A-Z])?)?\b`, 'i');

/** Returns the first plate in a text, in capitals. */
export function extractPlateQuery(text: string): string | null {
  const plate = PLATE.exec(text)?.[0];
  // Runs of spaces shrink to one but aren't removed: "t  125 def" gives "T 125 DEF", while
  // "t125def" gives "T125DEF".
  return plate === undefined ? null : collapseWhitespace(plate).toUpperCase();
}

/**
 * Words that ask for an action when they open the text. "Fungua trucks" is therefore no question,
 * although it mentions trucks.
 */
const COMMANDS = createStartPhraseRegex(
  'futa, delete, remove, ondoa, badilisha, change, edit, update, hariri, approve, idhinisha, kubali, lipa, pay, unda, ' +
    'create, add, ongeza, weka, post, tuma, send, email, export, pakua, download, fungua, open, nitumie',
);

/** Parts of the command center, with the phrases that ask for them. */
const OPERATIONS: readonly (readonly [query: string, words: RegExp])[] = [
  [
    'briefing',
    createPhraseRegex(
      "nipe ushauri, ushauri wa leo, give me today's briefing, give me todays briefing, today's briefing, " +
        "todays briefing, today's fleet, todays fleet, fleet operations, summary of today's fleet, summary of todays fleet",
    ),
  ],
  ['long_stops', createPhraseRegex('yamesimama, limesimama, muda mrefu, long stop, long stops, stopped too long')],
  ['offline', createPhraseRegex('offline gps, gps offline, gps is offline, which trucks have offline, gps imekatika')],
  ['delayed', createPhraseRegex('mizigo gani imechelewa, mizigo imechelewa, delayed cargo, which cargo')],
  [
    'documents',
    createPhraseRegex(
      'hati gani zimeisha, hati zimeisha, document expired, documents expired, expired documents, which documents',
    ),
  ],
];

/** Phrases that ask about a truck's driver. They count only if the question names a truck. */
const DRIVER: readonly (readonly [prefix: string, words: RegExp])[] = [
  ['call:', createPhraseRegex('call the driver, mpigie dereva, piga simu')],
  [
    'driver:',
    createPhraseRegex(
      'dereva wake, who is its driver, who is the driver, who is his driver, who is her driver, nipe dereva, dereva wa, ' +
        'driver of',
    ),
  ],
];

/**
 * Tested after the parts of the command center, so "summary of today's fleet" gives the briefing
 * and not the daily summary.
 */
const DAILY_SUMMARY = createPhraseRegex(
  'hali ya kampuni, hali ya biashara, kampuni inaendeleaje, biashara inaendeleaje, how is business, how is the company doing, summary ya leo, nipe summary, daily summary, ceo summary, summary ya ceo, today summary, summary for today, ' +
    'summary of today, hali ya leo, muhtasari wa leo, ripoti ya leo, leo kuna nini, what needs my attention, ' +
    'nini kinahitaji, mambo ya kuangalia leo, daily report ceo',
);
/**
 * These lead to the command center with the plate as the query, or with an empty one, instead of
 * the name of a part.
 */
const OPERATIONAL_ALERTS = createPhraseRegex(
  'long stop, long stops, imesimama, amesimama, gps offline, gps silence, gps haifanyi, gps imekaa, hati inaisha, ' +
    'hati imeisha, document expir, mizigo imechelewa, mizigo iliyochelewa, delayed cargo, trip progress, ' +
    'safari imechelewa, safari inaendelea, customer cargo, mizigo ya wateja, overdue trip, overdue trips, ' +
    'operational alert, operational alerts',
);
const SMART_ALERTS = createPhraseRegex(
  'smart alert, smart alerts, unusual fuel, unusual diesel, unusual expense, unusual expenses, unusual cost, ' +
    'unusual costs, unusual trip cost, unusual trip costs, abnormal fuel, abnormal diesel, abnormal expense, ' +
    'abnormal expenses, abnormal cost, abnormal costs, duplicate expense, duplicate expenses, duplicate payment, ' +
    'duplicate payments, duplicate gharama, duplicate malipo, gharama mbili, gharama zilizorudiwa, gharama zimerudiwa, ' +
    'malipo mawili, malipo yaliyorudiwa, malipo yamerudiwa, mafuta mengi, diesel nyingi, matumizi ya mafuta, fuel usage, ' +
    'fuel anomal, missing expense, missing expenses, gharama zilizosahaulika, tahadhari za gharama, expense alert, ' +
    'expense alerts, check expenses',
);
/**
 * Too general to count alone; the question must also name a plate or one of the trip cost words.
 */
const COMPARE = createPhraseRegex(
  'compare, linganisha, similar trip, similar trips, safari zinazofanana, trip kama hii, trips kama hii, vs similar, ' +
    'against similar',
);
const TRIP_COSTS = createPhraseRegex('trip, safari, route, gharama, expense, expenses');
/**
 * The second alternative lets the words between "tumetumia" and "leo" vary, as in "tumetumia
 * shilingi ngapi leo".
 */
const SPENT_TODAY = new RegExp(
  `\\b(?:${phrasePattern(
    "what did we spend, spent today, spend today, spending today, expense today, expenses today, today's expenses, " +
      'todays expenses, matumizi ya leo, gharama za leo, tumetumia leo, tumelipa nini leo',
  )}|tumetumia (?:kiasi gani|nini|shilingi ngapi|ngapi) leo)\\b`,
);

/**
 * The two directions differ by little in Swahili: "nani anatudai" asks whom we owe, "nani
 * tunamdai" who owes us. A phrase added to the wrong list reverses the answer.
 */
const DEBTS: readonly (readonly [topic: CeoTopic, words: RegExp])[] = [
  [
    'we_owe',
    createPhraseRegex(
      'nani anatudai, wanaotudai, wanatudai, tunadaiwa, who do we owe, who we owe, we owe, what do we owe, madeni yetu, ' +
        'deni letu, payable, payables, supplier tunaowadai, suppliers tunaowadai',
    ),
  ],
  [
    'owed_to_us',
    createPhraseRegex(
      'who owes us, owes us, nani tunamdai, tunawadai, tunamdai, nani anadaiwa, wanaodaiwa, receivable, receivables, ' +
        'madeni ya wateja, tunadai kiasi gani, customer who owe, customers who owe',
    ),
  ],
];
const UNPAID_INVOICES = createPhraseRegex(
  'unpaid invoice, unpaid invoices, which invoices remain unpaid, invoices remain unpaid, invoice hazijalipwa, ' +
    'invoices hazijalipwa, invoice ambazo hazijalipwa, invoices ambazo hazijalipwa, ankara hazijalipwa, ' +
    'ankara ambazo hazijalipwa, invoice zisizolipwa, ankara zisizolipwa',
);
/**
 * Questions for a number aren't answered with the list of unpaid invoices.
 */
const COUNT = createPhraseRegex('ngapi, how many, count, idadi');

/**
 * Kept as plain phrase lists, because the pattern for free trucks joins them into one expression.
 */
const VEHICLE = 'gari, magari, lori, malori, truck, trucks';
const FREE =
  'free, available, idle, wazi, hazina kazi, halina kazi, bila kazi, haina kazi, ziko tayari, iko tayari, ' +
  'tayari kwa mzigo';
/**
 * The vehicle may come first with other words in between, as in "malori yaliyo wazi". In the other
 * order the two words must be neighbours, as in "free trucks".
 */
const FREE_TRUCKS = new RegExp(
  `\\b${phrasePattern(VEHICLE)}\\b.*\\b${phrasePattern(FREE)}\\b|\\b(?:free|available|idle) (?:trucks?|lorries|gari|magari)\\b`,
);

/**
 * Questions about a location aren't answered with general facts about the truck.
 */
const PLACE = createPhraseRegex('wapi, where, location, gps, gprs, position');
const STATUS = createPhraseRegex(
  'hali ya, status, detail, details, taarifa za, taarifa ya, habari za, kuhusu, about, info, intelligence, kila kitu, ' +
    'everything, full report, ripoti ya gari, truck report, summary ya, muhtasari wa, nipe hali, check, angalia',
);
/** A question this short is little more than a plate, so it asks about the truck in general. */
const PLATE_ALONE = 12;

/**
 * A customer question needs one of these words and one from the next list; a bare name isn't
 * recognised.
 */
const CUSTOMER = createPhraseRegex('mteja, customer, client, wateja');
const ABOUT_CUSTOMER = createPhraseRegex(
  'hali ya, status, summary, muhtasari, taarifa, habari za, detail, details, kuhusu, about, intelligence, report, ripoti, ' +
    'balance, salio, deni, anadaiwa, owe, owes, invoice, invoices, cargo, mizigo, trip, trips, safari',
);
/**
 * Overrules the two lists above: "summary ya mteja kopel pdf" has a word from each, but "pdf"
 * makes it null.
 */
const NOT_ABOUT_CUSTOMER = createPhraseRegex(
  'statement, unda, create, weka, post, scan, pakia, tumekubaliana, export, email, pdf, excel, fungua, open, delay, ' +
    'chelewa, amechelewa, wamechelewa, best, bora',
);
/**
 * The global flag makes `replace` remove every match. It also makes `test` and `exec` remember a
 * position, so use this pattern only for replacing.
 */
const CUSTOMER_REQUEST = createPhraseRegex(
  'nipe, give me, show, onyesha, hali ya, status of, status, summary ya, summary of, summary for, summary, muhtasari wa, ' +
    'muhtasari, taarifa za, taarifa ya, taarifa, habari za, details of, details for, details, kuhusu, about, ' +
    'intelligence, report, ripoti ya, ripoti, mteja, customer, client, wa, ya, za, la, for, of, the, me, please, tafadhali',
  'gi',
);

/** Removes the words of the question, so that only the customer's name is left. */
export function stripCustomerQuery(text: string): string {
  // Puts a space in place of each phrase so that the remaining words don't run together. "hali ya
  // mteja kopel" becomes "kopel".
  return collapseWhitespace(text.replace(CUSTOMER_REQUEST, ' '));
}

/** Finds a question about the company's trucks or money. Returns null if the text isn't one. */
export function parseCeoIntelRequest(text: string): CeoIntelRequest | null {
  // Punctuation becomes a space, so "Nipe summary ya leo!" still matches. Apostrophes stay,
  // because phrases such as "today's briefing" contain them.
  const said = collapseWhitespace(text.toLowerCase().replace(/[?!.,]+/g, ' '));
  // "ok" is too short to be a question. Commands have to be ruled out first, as the tests below
  // look for phrases anywhere in the text.
  if (said.length < 3 || COMMANDS.test(said)) return null;
  // Comes before the search for a plate, so a plate in such a question is dropped.
  const part = OPERATIONS.find(([, words]) => words.test(said));
  if (part) return { topic: 'operations', query: part[0] };

  // An empty string serves both as the query without a plate and as a false value in the
  // conditions below.
  const plate = extractPlateQuery(text) ?? '';
  // "Mpigie dereva" names no truck, so it passes on and ends as null.
  const driver = plate && DRIVER.find(([, words]) => words.test(said));
  // The prefix and plate form one query, such as "driver:T125DEF". "Mpigie dereva wa T 125 DEF"
  // fits both lists of driver phrases, and "call:" wins because it comes first.
  if (driver) return { topic: 'operations', query: driver[0] + plate };
  if (DAILY_SUMMARY.test(said)) return { topic: 'daily_summary', query: '' };
  if (OPERATIONAL_ALERTS.test(said)) return { topic: 'operations', query: plate };
  if (SMART_ALERTS.test(said)) return { topic: 'smart_alerts', query: plate };
  // Without a plate the query is empty, and the trip cost word alone lets the comparison through.
  if (COMPARE.test(said) && (plate || TRIP_COSTS.test(said))) return { topic: 'trip_compare', query: plate };
  if (SPENT_TODAY.test(said)) return { topic: 'spent_today', query: '' };
  const debt = DEBTS.find(([, words]) => words.test(said));
  if (debt) return { topic: debt[0], query: '' };
  if (UNPAID_INVOICES.test(said) && !COUNT.test(said)) return { topic: 'unpaid_invoices', query: '' };
  // Only texts that no phrase list above has claimed get here.
  return plate ? aboutTruck(said, plate) : aboutFleetOrCustomer(said);
}

function aboutTruck(said: string, plate: string): CeoIntelRequest | null {
  // Counted without spaces: "t 125 def" has 7 characters and passes, while "is t 125 def free" has
  // 13 and would need a status word.
  const isAsked = STATUS.test(said) || said.replaceAll(' ', '').length <= PLATE_ALONE;
  // A question that names a plate may still be about a customer, so it gets that last check.
  return isAsked && !PLACE.test(said) ? { topic: 'truck', query: plate } : aboutCustomer(said);
}

function aboutFleetOrCustomer(said: string): CeoIntelRequest | null {
  return FREE_TRUCKS.test(said) ? { topic: 'free_trucks', query: '' } : aboutCustomer(said);
}

function aboutCustomer(said: string): CeoIntelRequest | null {
  if (!CUSTOMER.test(said) || !ABOUT_CUSTOMER.test(said) || NOT_ABOUT_CUSTOMER.test(said)) return null;
  // Works on the lowercased text, so KOPEL comes out as "kopel".
  const query = stripCustomerQuery(said);
  // "Hali ya mteja" leaves no name after stripping, so there is nobody to look up and the result
  // is null.
  return query.length >= 2 ? { topic: 'customer', query } : null;
}
