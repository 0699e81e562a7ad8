/*
 * Answers questions about truck documents and formats single documents as Swahili text. A query is
 * first stripped of filler words: if any words remain, they are searched for in plates, type names
 * and notes; if none remain, the answer lists expired documents and those that expire soon. The
 * expiry list leaves out trucks that are out of use and can fall back on a shorter server list,
 * while the search does neither. Both paths take the document's name from the same helper and show
 * a limited number of lines.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { documentTruckPlate, readTruckDocument, type TruckDocument } from '@/records/trucks/truckDocument';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { loadAllTruckDocuments, loadApiRows } from '../reading/companyLists';
import { normPlate, plateMatches } from '../reading/plates';

/**
 * Sets the expiry test, the days asked of the server and the number in the messages, so these stay
 * in step.
 */
const WINDOW_DAYS = 30;
const MOST = 6;

/**
 * A document with 0 days left isn't expired yet; it falls under expiresSoon, so no document is in
 * both groups.
 */
export function isExpired({ daysLeft }: TruckDocument): boolean {
  return daysLeft < 0;
}

/**
 * Both ends count: 0 and 30 days are soon, 31 isn't.
 */
export function expiresSoon({ daysLeft }: TruckDocument): boolean {
  return daysLeft >= 0 && daysLeft <= WINDOW_DAYS;
}

/** Trucks that are out of use don't need valid documents. */
function isOfRunningTruck({ truckIsActive }: TruckDocument): boolean {
  // Only an explicit false drops the document. One whose truck status is unknown stays in, so its
  // expiry is still reported.
  return truckIsActive !== false;
}

/**
 * Uses `||`, so empty texts also fall through: truck plate, then trailer plate, then the general
 * word "Lori".
 */
function subjectOf(paper: TruckDocument): string {
  return `${documentTruckPlate(paper) || paper.trailerPlate || 'Lori'} · ${paper.typeName || 'Document'}`;
}

export interface ExpiryLines {
  readonly expired: readonly string[];
  readonly soon: readonly string[];
}

/**
 * Keeps the order of the papers and returns full lists; answerDocumentExpiry shortens them.
 */
export function documentExpiryLines(papers: readonly TruckDocument[]): ExpiryLines {
  const running = papers.filter(isOfRunningTruck);
  return {
    expired: running.filter(isExpired).map((paper) => `• ${subjectOf(paper)} iliisha ${paper.expiryDate || 'tayari'}.`),
    soon: running
      .filter(expiresSoon)
      .map((paper) => `• ${subjectOf(paper)} · siku ${Math.round(paper.daysLeft)} zimebaki.`),
  };
}

export async function answerDocumentExpiry(token: string, query = ''): Promise<string> {
  const words = searchWords(query);
  // A search reads the documents without the source tracker, so a failed load rejects here and
  // doesn't become an unread line.
  if (words.length > 0) return answerSearch(await loadAllTruckDocuments(token), words);

  const sources = createAnswerSources();
  const papers = await sources.read(ANSWER_SOURCE_NAMES.papers, loadAllTruckDocuments(token));
  // If the full list can't be loaded, the server's short list still shows which documents expire soon.
  const { expired, soon } = documentExpiryLines(papers ?? (await readExpiring(token)));
  const lines = [
    ...(expired.length > 0 ? ['Zimeisha — omba hati mpya sasa:', ...expired.slice(0, MOST)] : []),
    ...(soon.length > 0
      ? [
          '',
          `Zinaisha ndani ya siku ${WINDOW_DAYS}:`,
          ...soon.slice(0, MOST),
          'Ushauri: anda hati kabla ya siku ya mwisho ili lori isikwame mpakani.',
        ]
      : []),
  ];
  // Said only when the full list was read. With the fallback list alone, an empty result doesn't
  // prove that nothing has expired.
  if (lines.length === 0 && papers) lines.push(`Hakuna hati iliyoisha au inayoisha ndani ya siku ${WINDOW_DAYS}.`);
  return ['Hati za lori:', '', ...lines, ...sources.unreadLines()].join('\n');
}

/**
 * Runs only after the full list couldn't be read. If this request fails too, the error reaches the
 * caller of answerDocumentExpiry.
 */
async function readExpiring(token: string): Promise<readonly TruckDocument[]> {
  return (await loadApiRows(`/trucks/documents/expiring?days=${WINDOW_DAYS}`, token)).map(readTruckDocument);
}

/**
 * Words that say what is asked but don't identify a document. They must be in lower case without
 * punctuation, because searchWords compares them in that form.
 */
const NO_SEARCH = new Set(
  (
    'hati document documents expire expiry expired date remind inaisha omba lori truck permit insurance the for ask ' +
    'ya za wa la kwa na of nipe onyesha show gani zimeisha imeisha zinaisha zinazoisha zilizoisha inayoisha iliyoisha ' +
    'zote yote magari malori trucks all which expiring soon please tafadhali lini when does is itaisha gari ' +
    'export toa pdf excel csv picha'
  ).split(' '),
);

function searchWords(query: string): readonly string[] {
  // Punctuation inside a word is removed, not split on: "Hati ya T-123 ABC?" becomes "hati", "ya",
  // "t123", "abc", and the filter below leaves "t123" and "abc".
  const words = query
    .toLowerCase()
    .split(/\s+/)
    .map((word) => word.replace(/[^a-z0-9]/g, ''));
  // Single characters are dropped as well, so "T 123 ABC" is searched as "123" and "abc".
  return words.filter((word) => word.length >= 2 && !NO_SEARCH.has(word));
}

/** Finds plates with or without spaces: "T123ABC" also finds "T 123 ABC". */
function holdsAll(paper: TruckDocument, words: readonly string[]): boolean {
  const { truckPlate, trailerPlate, typeName, notes } = paper;
  const plates = [truckPlate, trailerPlate].map(normPlate);
  // The words are joined to form one possible plate, so "t123" and "abc" are compared as a whole.
  // Only if no plate matches does the text search below decide.
  const wanted = normPlate(words.join(''));
  if (plates.some((plate) => plateMatches(wanted, plate))) return true;
  const text = [...plates, truckPlate, trailerPlate, typeName, notes].map(fieldText).join(' ').toLowerCase();
  // Each word must occur, but they may come from different fields, such as a plate and a type
  // name. Parts of words count too.
  return words.every((word) => text.includes(word));
}

/** For example "inaisha 2026-10-22 (siku 2)" (expires on 22 October, in 2 days). */
export function formatDocumentExpiry(paper: TruckDocument): string {
  const { expiryDate, daysLeft } = paper;
  return isExpired(paper)
    ? `iliisha ${expiryDate || 'tayari'}`
    : `inaisha ${expiryDate || '—'} (siku ${Math.round(daysLeft)})`;
}

export function formatDocumentLine(paper: TruckDocument): string {
  const { fileLink } = paper;
  // An empty file link adds nothing after the full stop.
  return `• ${subjectOf(paper)} · ${formatDocumentExpiry(paper)}.${fileLink && ` Fungua: ${fileLink}`}`;
}

/**
 * Looks through all the papers it gets, including valid ones and those of trucks out of use, since
 * somebody asked for them by name.
 */
function answerSearch(papers: readonly TruckDocument[], words: readonly string[]): string {
  const found = papers.filter((paper) => holdsAll(paper, words));
  if (found.length === 0) {
    return `Sijapata hati ya "${words.join(' ')}". Andika namba ya lori, kwa mfano "hati ya T123 ABC", au sema "Hati inaisha" kuona zote zinazoisha.`;
  }
  return [
    'Hati uliyouliza:',
    '',
    ...found.slice(0, MOST).map(formatDocumentLine),
    'Ushauri: omba hati mpya kabla ya siku ya mwisho ili lori isikwame mpakani.',
  ].join('\n');
}
