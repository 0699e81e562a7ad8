import { normalizeAssistantText } from '@/records/matching/assistantText';
import { extractTruckPlateFromText } from '@/records/trucks/plates';

import { isAnyBalanceReportRequest } from '../../language/balanceReportRequest';
import { beginsWithCommand } from '../../language/commandWords';
import { createPhraseRegex, createStartPhraseRegex, phrasePattern } from '../../language/phrases';
import {
  cleanSupplierFragment,
  hasNameParticle,
  looksLikeKnownSupplierLabel,
  looksLikePersonNameLabel,
  mentionsKnownSupplier,
} from '../../language/supplierLabels';
import { isTruckLocationQuery } from '../../language/truckLocationRequest';
import { removeDates } from '../../reading/readReplyDate';
import { isCancelText, isConfirmText } from '../../reading/replyWords';

const START_PHRASE =
  /^transfer salio\b|\b(?:balance transfer|hamisha salio|hamisha pesa|tuma pesa|transfer balance|transfer pesa|salio la supplier|supplier balance transfer|fanya balance transfer|balance transfer ya|transfer kutoka|fanya transfer|hamisha kutoka|hamisha kwenda)\b/;
const BARE_START = new RegExp(
  `^(?:fanya )?${phrasePattern('balance transfer, hamisha salio, transfer salio, transfer, hamisha, hamisha pesa')}(?: ?${phrasePattern('tafadhali, please, sasa, now, leo, today')})?$`,
);
const MONEY = createPhraseRegex('supplier, wasambazaji, salio, balance, transfer, hamisha, pesa');
const OPENS = 'open, show, fungua, nenda, go to, list, angalia, view';
const [OPENS_FIRST, OPENS_ANYWHERE] = [
  createStartPhraseRegex(OPENS),
  createPhraseRegex('open, show, fungua, nenda, go to, list, view'),
];
const FROM = createPhraseRegex('kutoka, from');
const TO = createPhraseRegex('kwenda, to');
const OTHER_POSTING = createPhraseRegex('personal, expense, revenue, mmiliki, owner, gharama, mapato, invoice, ankara');
const RECONCILES =
  /\b(?:safisha\s+duplicate|linganisha\s+benk|bank\s+reconcil|linganisha\s+tena|ilinganisha\s+salio)\b/i;
const FROM_SUPPLIER = /\b(?:kutoka|from)\s+(?:supplier|wasambazaji)\b/i;

/** Who pays and who receives. Either may be missing or empty. */
export interface SupplierRoute {
  readonly from?: string;
  readonly to?: string;
}

const [KIASI, AMOUNT, MONEY_WORD] = ['kiasi|\\d', 'amount|kiasi|\\d', 'amount|kiasi|tsh|tzs|\\d'];

/** The first pattern that fits is used. */
const ROUTES: readonly RegExp[] = [
  route('balance\\s+transfer\\s+from\\s+(?:supplier\\s+)?', 'to\\s+(?:supplier\\s+)?', MONEY_WORD),
  route('kutoka\\s+(?:kwa\\s+)?(?:supplier\\s+)?', 'kwenda\\s+(?:kwa\\s+)?(?:supplier\\s+)?', MONEY_WORD),
  route('from\\s+(?:supplier\\s+)?', 'to\\s+(?:supplier\\s+)?', AMOUNT),
  // Also finds "fanya transfer kutoka …" (make a transfer from …).
  route(
    'transfer\\s+(?:kutoka|from)\\s+(?:kwa\\s+)?(?:supplier\\s+)?',
    '(?:kwenda|to)\\s+(?:kwa\\s+)?(?:supplier\\s+)?',
    AMOUNT,
  ),
  route('transfer\\s+(?:kutoka\\s+)?(?:kwa\\s+)?', '(?:kwenda|to)\\s+(?:kwa\\s+)?', AMOUNT),
  route('hamisha\\s+(?:salio\\s+)?(?:kutoka\\s+)?(?:kwa\\s+)?', 'kwenda\\s+(?:kwa\\s+)?', KIASI),
];

function route(giver: string, receiver: string, end: string): RegExp {
  return new RegExp(`\\b${giver}(.+?)\\s+${receiver}(.+?)(?=$|\\s+(?:${end}))`, 'i');
}

export function parseSupplierRoute(text: string): SupplierRoute {
  for (const shape of ROUTES) {
    const [, from, to] = shape.exec(text.trim()) ?? [];
    if (from !== undefined && to !== undefined) {
      return { from: cleanSupplierFragment(from), to: cleanSupplierFragment(to) };
    }
  }
  return {};
}

/** Also finds two names with only "to" or "kwenda" (to) between them. */
export function parseBareSupplierToRoute(text: string): SupplierRoute {
  const typed = text.trim();
  if (!typed || isAnyBalanceReportRequest(typed) || OTHER_POSTING.test(typed)) return {};
  const named = parseSupplierRoute(typed);
  if (named.from && named.to) return named;
  const [, from, to] = /^(.+?)\s+(?:kwenda|to)\s+(.+)$/i.exec(typed) ?? [];
  return from && to ? { from: cleanSupplierFragment(from), to: cleanSupplierFragment(to) } : {};
}

const AFTER_START = new RegExp(
  `\\b${phrasePattern('balance transfer, hamisha salio, transfer salio, fanya transfer, fanya balance transfer')}\\s+` +
    '(?:(?:kwenda|to)\\s+)?(?:supplier\\s+)?(.+?)(?=$|\\s+(?:kiasi|amount|tsh|tzs|\\d))',
  'i',
);

export function parseBalanceTransferDestination(text: string): string | null {
  if (FROM.test(text)) return null;
  const name = cleanSupplierFragment(AFTER_START.exec(text)?.[1] ?? '');
  return name.length < 2 || /^(?:kutoka|from|kwenda|to)$/i.test(name) ? null : name;
}

export function parseBareBalanceTransferDestination(text: string): string | null {
  const typed = text.trim();
  if (!typed || RECONCILES.test(typed) || isAnyBalanceReportRequest(typed) || isTruckLocationQuery(typed)) return null;
  if (extractTruckPlateFromText(typed) || OTHER_POSTING.test(typed) || FROM_SUPPLIER.test(typed)) return null;
  const named = parseBalanceTransferDestination(typed) || parseBareSupplierToRoute(typed).to;
  if (named) return named;
  const name = cleanSupplierFragment(typed);
  if (name.length < 2 || looksLikePersonNameLabel(name)) return null;
  if (looksLikeKnownSupplierLabel(name)) return name;
  const words = name.split(' ');
  const isShort = words.length <= 2 && words.every((word) => word.length <= 14);
  return isShort && !hasNameParticle(name) ? name : null;
}

export function isBareBalanceTransferStart(text: string): boolean {
  return BARE_START.test(
    normalizeAssistantText(text)
      .replace(/[.!?]+$/, '')
      .trim(),
  );
}

/** A loose test: two ordinary words may be a receiver. `isTransferRequest` is stricter. */
export function isBalanceTransferStart(text: string): boolean {
  if (isTruckLocationQuery(text) || isAnyBalanceReportRequest(text)) return false;
  const said = normalizeAssistantText(text);
  const [from, to] = [FROM.test(said), TO.test(said)];
  if (OPENS_FIRST.test(said)) return false;
  if (OPENS_ANYWHERE.test(said) && /\bbalance transfer/.test(said) && !from && !to) return false;
  if (START_PHRASE.test(said) || (from && to && MONEY.test(said))) return true;
  const route = parseBareSupplierToRoute(text);
  if (route.from && route.to) return true;
  return !isConfirmText(text) && !isCancelText(text) && parseBareBalanceTransferDestination(text) !== null;
}

/** Words beside "to" that aren't suppliers, as in "January to March". */
const NO_NAMES = createPhraseRegex(
  'january, february, march, april, may, june, july, august, september, october, november, december, januari, februari, ' +
    'machi, aprili, mei, juni, julai, agosti, septemba, oktoba, novemba, desemba, jan, feb, mar, apr, jun, jul, aug, sep, ' +
    'oct, nov, dec, leo, jana, kesho, today, yesterday, mwezi, month, pdf, excel, xlsx, csv, picha, picture, png, word, email',
);
const MOVES = createStartPhraseRegex('hamisha, transfer, tuma, fanya');
const ASKS_FOR_RECORDS = createStartPhraseRegex(
  'export, toa, nipe, nipatie, nitumie, download, pakua, ripoti, report, statement',
);

function isName(name: string | undefined): boolean {
  return name !== undefined && name.length >= 2 && !NO_NAMES.test(name) && !/^\d/.test(name);
}

/**
 * Does the message start a transfer? A phrase such as "balance transfer" is usually enough. Without one, the message
 * has to name suppliers.
 */
export function isTransferRequest(
  { normalizedText, typedText }: { readonly normalizedText: string; readonly typedText: string },
  hasAmount: boolean,
): boolean {
  const said = normalizeAssistantText(normalizedText);
  if (OPENS_FIRST.test(said) || ASKS_FOR_RECORDS.test(said)) return false;
  const request = removeDates(typedText);
  const named = parseSupplierRoute(request);
  const isWhole = isName(named.from) && isName(named.to);
  if (START_PHRASE.test(said) && isWhole) return true;
  if (OTHER_POSTING.test(said) || !isBalanceTransferStart(normalizedText)) return false;
  if (START_PHRASE.test(said)) return !named.to || isWhole;

  if (beginsWithCommand(typedText) && !MOVES.test(said)) return false;
  const { from, to } = parseBareSupplierToRoute(request);
  if (from || to) return isName(from) && isName(to) && (MONEY.test(said) || mentionsKnownSupplier(from ?? ''));
  return hasAmount && mentionsKnownSupplier(cleanSupplierFragment(request));
}
