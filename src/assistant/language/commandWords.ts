import { collapseWhitespace, createExactPhraseRegex, createStartPhraseRegex } from './phrases';

/** Verbs that begin a request. The words after them name its object. */
const VERB = createStartPhraseRegex(
  'fungua, nifungue, nifungulie, onyesha, nionyeshe, nielekeze, niweke, nipeleke, peleka, nenda, tafuta, angalia, ' +
    'kagua, chunguza, linganisha, ilinganisha, safisha, toa, export, pakua, download, nipe, nipatie, nitumie, tuma, ' +
    'lipa, lipia, pay, hamisha, transfer, topup, withdraw, fanya, unda, create, tengeneza, ongeza, add, weka, post, rekodi, record, ' +
    'andika, badilisha, rekebisha, edit, update, change, futa, delete, remove, ondoa, iondoe, open, show, go to, list, ' +
    'find, search, check, view, load, display, send, email, share, save, pakia, upload, scan, chambua, call, mpigie, ' +
    'sasisha, hifadhi, clear, register, sajili, approve, idhinisha, reject, kataa',
);

/** Requests that need no verb. */
const REQUEST = createStartPhraseRegex(
  'safari zinaendelea, balance transfer, cash withdraw, supplier topup, personal expense, personal revenue, monthly expense, bank ' +
    'reconciliation, supplier statement, customer statement, statement ya invoice, truck owner report, salio, ' +
    'balance, muhtasari, help, msaada, unaweza nini, smart alerts, long due, payment advice, nisaidie, cargo delay, ' +
    'hati inaisha, gawa lori, order hazijalipwa, routes bila invoice, summary, hali ya, naweza kulipa, jumla ya, ' +
    'invoice hazijalipwa, invoice zisizolipwa, invoices unpaid, unpaid, ankara hazijalipwa, ankara zisizolipwa, ' +
    'matumizi ya, tumetumia, malipo leo, ripoti, report, ratiba, ukaguzi, shughuli za, audit trail, ruhusa yangu, ' +
    'niambie, eleza, karatasi ya malipo, bandika',
);

/** Words that name no object after a verb, so that "ndio lipa hiyo" (yes, pay that) is only a yes. */
const NOTHING_NEW = createExactPhraseRegex(
  'tafadhali, please, sasa, now, leo, hiyo, hii, hivyo, hilo, it, this, that, tu, basi, sasa hivi, sasa tafadhali',
);
/** Matches a name with "amri" (command) before a spoken request: "Asha amri — toa …". */
export const COMMAND_SENDER_PREFIX = /^.*\bamri\b\s*[–—-]*\s*/i;
const JOINING = /^(?:na|and|then|kisha|halafu|pia|also|basi|so)\s+/i;

/**
 * Whether the text begins with a request that needs no verb: "supplier statement QIM". "Supplier QIM" may only change
 * the open draft.
 */
export function beginsWithRequest(text: string): boolean {
  return REQUEST.test(collapseWhitespace(text));
}

export function beginsWithVerb(text: string): boolean {
  return VERB.test(collapseWhitespace(text));
}

/** Whether the text begins with a request that says what it is about. */
export function beginsWithCommand(text: string): boolean {
  const request = collapseWhitespace(text.replace(/[!?.,;:]+/g, ' '))
    .replace(COMMAND_SENDER_PREFIX, '')
    .replace(JOINING, '');
  if (REQUEST.test(request)) return true;
  const verb = VERB.exec(request);
  if (!verb) return false;
  const object = request.slice(verb[0].length).trim();
  return object !== '' && !NOTHING_NEW.test(object);
}
