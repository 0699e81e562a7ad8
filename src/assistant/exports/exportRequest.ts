import { collapseWhitespace, createPhraseRegex, createStartPhraseRegex, phrasePattern } from '../language/phrases';
import { mentionsFileFormat, removeUnwantedFormat } from '../language/reportFormats';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { POLITE_WORDS } from '../reading/readYesOrNo';
import { expandRequestAbbreviations } from '../requests/expandRequestAbbreviations';

const HANDS_OUT = new RegExp(
  `\\b(?:${buildVerbPattern('to-, zito-, yato-, tol-, paku-, wek-, chapish-')}|${phrasePattern(
    'put, nipe, nipatie, export, download, share, save, get, give, print, hifadhi, nihifadhie',
  )}\\b)`,
  'i',
);
/** These verbs only count together with a format or WhatsApp. Alone, they confirm something or ask for a mail. */
const SENDS = new RegExp(
  `\\b(?:${buildVerbPattern('tum-, zitum-, yatum-')}|${phrasePattern('send, forward, fanya, make')}\\b)`,
  'gi',
);
const TARGET = createPhraseRegex('whatsapp, whats app, wa.me');
/** Words that can't name another list. If a request contains only these, it is about the last answer. */
const SAME = createPhraseRegex(
  'badala yake, badala, instead, pls, into, pdf, excel, xlsx, csv, picha, picture, photo, image, png, spreadsheet, karatasi, whatsapp, whats app, wa.me, hiyo, hizo, hii, ' +
    'hizi, hilo, hayo, haya, hao, yote, zote, wote, yake, zake, tena, again, same, kwa, kwenye, katika, kama, iwe, ya, za, na, ' +
    'as, in, to, on, via, by, it, that, this, them, all, the, a, an, me, mimi, i, nataka, ninataka, naomba, nahitaji, want, need, ' +
    `hapana, no, ila, lakini, but, email, e-mail, mail, barua pepe, yangu, my, can, you, could, hebu, pia, also, just, faili, file, data, orodha, list, jibu, document, format, ${POLITE_WORDS.replaceAll(/ (?=\w)/g, ', ')}`,
  'gi',
);

const BY_MAIL = createPhraseRegex('email, e-mail, mail, barua pepe');
const MAILS = createStartPhraseRegex('email, e-mail, mail');

/** "Nitumie kwa email" (send it to me by email) asks for a mail, but "email yake?" (his email address?) doesn't. */
export function isMailRequest(words: string): boolean {
  const said = collapseWhitespace(words);
  return (
    BY_MAIL.test(said) &&
    (new RegExp(SENDS, 'i').test(said) || (MAILS.test(said) && /\b(?:me|it|this|that|them)\b/i.test(said)))
  );
}

/**
 * True if the user wants the last answer as a file: "toa Excel" (export to Excel), "naomba pdf yake" (the PDF of it,
 * please).
 */
export function isLastAnswerExportRequest(words: string): boolean {
  const said = collapseWhitespace(expandRequestAbbreviations(removeUnwantedFormat(words)));
  const namesWay = mentionsFileFormat(said) || TARGET.test(said) || isMailRequest(said);
  if (!namesWay && !HANDS_OUT.test(said)) return false;
  const others = said.replace(namesWay ? SENDS : /$^/, ' ').replace(new RegExp(HANDS_OUT, 'gi'), ' ');
  return others.replace(SAME, '').replace(/[\s.,!?'"]+/g, '') === '';
}
