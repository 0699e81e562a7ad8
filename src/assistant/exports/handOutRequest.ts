import { namesFileFormat, withoutUnwantedFormat } from '@/assistant/language/report-requests/reportFormats';
import { COURTESY, withoutPraise } from '@/assistant/reading/yes-no/readAnswer';
import { numberWord } from '@/core/money/numberWords';
import { anywhere, atStart, oneOf, tidy } from '../language/phrases';
import { verbForms } from '../reading/verbStems';
import { writtenOut } from '../requests/written-out/writtenOut';
import { withoutRecipient } from './forOthers';
import { CHOOSES, isRequest, onlyTells, TELLS, WHAT_FOR } from './useOfFile';

const HANDS_OUT = new RegExp(
  `\\b(?:${verbForms('to-, zito-, yato-, tol-, paku-, wek-, chapish-')}|${oneOf(
    'put, combine, merge, unganisha, wape, mpe, nipe, nipatie, export, download, share, save, get, give, print, hifadhi, nihifadhie',
  )}\\b)`,
  'i',
);
/** With a format or WhatsApp; alone they confirm, or ask for a mail. */
const SENDS = new RegExp(
  `\\b(?:${verbForms('tum-, zitum-, yatum-, pelek-, tengenez-, badilish-, geuz-, geuzi-, andali-')}|${oneOf('send, forward, fanya, make, turn, convert, create, prepare, have')}\\b)`,
  'gi',
);
const TARGET = anywhere('whatsapp, whats app, wa.me');
/** Words that name no list of their own. */
const SAME = anywhere(
  'nilimaanisha, namaanisha, i meant, nimesema, nilisema, i said, badala yake, badala, instead, pls, into, pdf, excel, xlsx, csv, picha, picture, photo, image, png, spreadsheet, karatasi, whatsapp, whats app, wa.me, hiyo, hizo, hii, ' +
    'hizi, hilo, hayo, haya, hao, yote, zote, wote, yake, zake, tena, again, same, kwa, kwenye, katika, kama, iwe, ya, za, la, na, ' +
    'vyote, both, all three, vyote viwili, vyote vitatu, zote mbili, zote tatu, yote mawili, yote matatu, sasa, now, lake, ziwe, yawe, as, in, to, on, via, by, it, that, this, them, all, the, a, an, me, mimi, i, nataka, ninataka, naitaka, nazitaka, naomba, nahitaji, want, need, ' +
    `nzuri, safi, vizuri, nice, good, clean, hapana, no, duh, dah, aisee, hapa, here, well, too, nzima, kamili, whole, full, ila, lakini, but, email, e-mail, mail, barua pepe, yangu, my, can, may, you, could, hebu, basi, pia, also, just, faili, file, data, orodha, list, jibu, document, format, ${COURTESY.replaceAll(/ (?=\w)/g, ', ')}`,
  'gi',
);

const BY_MAIL = anywhere('email, e-mail, mail, barua pepe');
const MAILS = atStart('email, e-mail, mail');

/** "Nitumie kwa email", and no "email yake?" */
export function asksForMail(words: string): boolean {
  const said = tidy(writtenOut(words));
  return (
    BY_MAIL.test(said) &&
    (new RegExp(SENDS, 'i').test(said) || (MAILS.test(said) && /\b(?:me|it|this|that|them)\b/i.test(said)))
  );
}

/** "Ndiyo, tuma pdf" */
const AGREES = /^\W*(?:ndi+y?o+|yes|sawa|ok(?:ay)?|haya|poa)\b[\s,.]+(?=\S)/i;

/** "Weka yote kwenye pdf moja": however many files, the rows stay the same. */
const ONE_FILE =
  /(?<=\b(?:pdf|excel|faili|file|document)\s+)moja\b|\b(?:one|a single)\s+(?=(?:pdf|excel|file|document)\b)/gi;

/** "Orodha nzima", "that list" */
const SHOWN_LIST =
  /\b(?:hiyo|hii|ile|that|this|the|whole|full)\s+(?:list|lista|orodha)\b|\b(?:list|lista|orodha)\s+(?:hiyo|hii|ile|nzima|yote|kamili)\b/i;

const ROWS =
  'invoices?|ankara|(?:ma)?(?:gari|lori)|trucks?|safari|trips?|wateja|customers?|suppliers?|gharama|expenses?|malipo|payments?|madeni|debts?|orders?|oda|(?:ma)?dereva|drivers?';
/** "Hizo invoice", "those trucks": the rows above */
const SHOWN_ROWS = new RegExp(
  `\\b(?:hizo|hizi|hao|hayo|those|these)\\s+(?:${ROWS})\\b|\\b(?:${ROWS})\\s+(?:hizo|hizi|hao|hayo)\\b`,
  'gi',
);

/** "The truck breakdown", "that breakdown", "mchanganuo huo" below a sum: its parts */
const SHOWN_PARTS = new RegExp(
  `\\b(?:hiyo|hii|ile|that|this|the)\\s+(?:(?:${ROWS})\\s+)?(?:breakdown|mchanganuo)\\b|\\b(?:breakdown|mchanganuo)\\s+(?:hiyo|huo|huu|wake|yake)\\b`,
  'gi',
);
/** "Nishushie kwa excel", "throw it in excel": where a file is named, whatever is done for the user gives it to him. */
const DOES_FOR_ME = /\bu?ni\p{L}{2,}[ie]e\b|^\W*\p{L}+\s+(?=(?:it|that|this|these|those|them)\b)/giu;

/** "Toa Excel", "tuma kwa whatsapp" and "naomba pdf yake" name nothing but the answer above them. */
function namesOnlyTheWay(words: string): boolean {
  const said = tidy(withoutRecipient(writtenOut(withoutUnwantedFormat(words))).replace(AGREES, ''));
  const namesWay = namesFileFormat(said) || TARGET.test(said) || SHOWN_LIST.test(said) || asksForMail(said);
  if (!namesWay && !HANDS_OUT.test(said)) return false;
  const others = said
    .replace(namesWay ? SENDS : /$^/, ' ')
    .replace(namesFileFormat(said) ? DOES_FOR_ME : /$^/, ' ')
    .replace(new RegExp(HANDS_OUT, 'gi'), ' ')
    .replace(ONE_FILE, ' ')
    .replace(SHOWN_ROWS, ' ')
    .replace(namesFileFormat(said) ? SHOWN_PARTS : /$^/, ' ');
  return namesNothing(others);
}

const namesNothing = (words: string) => words.replace(SAME, '').replace(/[\s.,:!?'"]+/g, '') === '';

/** "In excel", "kwenye pdf moja", where it stands among what is asked for. */
const INTO_FILE =
  /[\s,]*\b(?:kwa|kwenye|katika|in|into|as|to)\s+(?:an?\s+|one\s+)?(?:pdf|excel|xlsx|csv)\b(?:\s+(?:file|moja))?/gi;
const PARTS_OF_LIST = /(?<=[,.;:])\s+|(?=\s(?:na|and)\s)/;

const isNumber = (word = '') => numberWord(word)?.kind === 'number';

/** "Mwezi wa kumi na mbili" is no list of two. */
function partsOfList(words: string): readonly string[] {
  const parts: string[] = [];
  for (const part of words.split(PARTS_OF_LIST)) {
    const [joined, before] = [/^\s(?:na|and)\s+(\p{L}+)/u.exec(part)?.[1], /\p{L}+$/u.exec(parts.at(-1) ?? '')?.[0]];
    parts.push(isNumber(joined) && isNumber(before) ? `${parts.pop()}${part}` : part);
  }
  return parts;
}

/** What shall stand in the file, without the words that only ask for one: "…, vyote kwa excel", "kwa pdf: …". */
export function withoutWay(words: string): string {
  const parts = partsOfList(words).filter((part) => !namesOnlyTheWay(part));
  const rest = tidy(parts.join(' ').replace(INTO_FILE, ''));
  const asked = partsOfList(rest).filter((part) => !namesNothing(part));
  return asked.join(' ').replace(/[\s,;:]+$/, '');
}

const CLAUSE_ENDS = /[,.;!]\s+/;

/** "Hiyo orodha ni nzuri" */
const PRAISES = /\b(?:ni|iko|is|looks?)\s+(?:nzuri|safi|sawa|vizuri|poa|good|fine|great|ok(?:ay)?)\W*$/i;

/**
 * What asks to have the last answer handed out, without what tells why: "naomba excel, pdf siwezi kuedit", "nipe pdf
 * nimuonyeshe mteja". Null where something else is asked for.
 */
export function handOutIn(typed: string): string | null {
  const words = withoutPraise(typed);
  if (namesOnlyTheWay(words)) return words;
  const clauses = words.split(CLAUSE_ENDS).filter((clause) => !PRAISES.test(clause));
  const parts = clauses.flatMap((clause) => {
    const [asked = '', ...reason] = clause.split(WHAT_FOR);
    return CHOOSES.test(reason.join(' ')) ? clause : asked;
  });
  const [asked, another] = parts.filter((part) => namesOnlyTheWay(part) && !TELLS.test(part));
  const namesFile = asked !== undefined && (namesFileFormat(asked) || TARGET.test(asked) || SHOWN_LIST.test(asked));
  return namesFile && !another && parts.every((part) => part === asked || (onlyTells(part) && !isRequest(part)))
    ? asked
    : null;
}

export const asksToHandOut = (words: string) => handOutIn(words) !== null;
