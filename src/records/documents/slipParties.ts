import { joinWrappedName } from './joinWrappedName';
import { type SlipFields, slipFieldKey, splitNonEmptyLines } from './slipFields';

const LONGEST_NAME = 80;

/** The value after a label. If it is empty, the name is below the label. */
const VALUE = String.raw`\s*(?:[:-]\s*)?(.*)`;
const RECEIVER = new RegExp(
  String.raw`(?:\b(?:to (?:ac|account) name|beneficiary(?: name| customer)?(?!\s+(?:bank|account|a\/c))|pa(?:id|y) to(?=\s*:)|cr name|paid to|credit(?:ed)? to|credit(?:ed)? (?:account|a\/c)(?: name)?|to account(?! n)|mpokeaji|(?:ana|ali)yepokea|umelipa(?=\s*:)|titulaire du compte|kwa akaunti|(?:recipient|receiver|payee)(?:'?s)?(?: name)?|in favou?r of)\b|^pay to\b|^(?:to|kwa|kwenda)(?=\s*(?::|$)))${VALUE}`,
  'i',
);
const PAYER = new RegExp(
  String.raw`(?:\b(?:payer(?: name)?|remitter|applicant|ordering customer|paid by|received (?:with thanks )?from|paid in by|dr name|deposit(?:ed by|or)(?: name)?|from name|debit(?:ed)? from|debit(?:ed)? (?:account|a\/c)(?: name)?|from account|mlipaji|mwekaji|mtumaji|(?:ana|ali)yetuma|d[ée]posant|kutoka akaunti|sender(?:'?s)?(?: name)?)\b|^(?:from|kutoka)(?=\s*(?::|$)))${VALUE}`,
  'i',
);
/** A name in a sentence, as in "Sent TZS 50,000 to 0754123456 ABC SUPPLIES on 2026-03-04". */
const NAME = String.raw`([A-Z][A-Z&.'()-]*(?:\s+[A-Z&][A-Z&.'()-]*)+)(?![a-z/])`;
const NUMBER = String.raw`(?:[A-Z][A-Za-z-]+ (?:Money|Pesa) )?(?:(?:[Aa]\/?[Cc]{1,2}|[Aa]ccount)\s+)?(?:\+?[\dX*+•]{9,16}[\s,-]+)?`;
const SENT_TO = new RegExp(
  String.raw`(?:(?<!\bkutoka\s+)\b(?:[Tt]o|[Kk]wa|[Kk]wenda|[Pp]ay|PAY)|(?<=\b(?:USD|CDF|FC)\s+)[aà])\s+${NUMBER}${NAME}`,
);
/** The recipient on a cheque, in capitals or not. */
const PAY_TO = /^pay(?: to)?\s+(.+?)\s+or\s+(?:order|bearer)\b/im;
const SENT_BY = new RegExp(String.raw`\b(?:[Ff]rom|[Kk]utoka(?:\s+kwa)?|credited\b[^;]{0,80}\bby)\s+${NUMBER}${NAME}`);
/** A name on an app's screen, as in "To Mkuki Energies Chalinze". */
const NAME_IN_ROW = String.raw`\s+([A-Z][\w.']+(?:\s+[A-Z&(][\w.')]*)+)$`;
const ROW_TO = new RegExp(`^(?:To|Kwenda|Kwa)${NAME_IN_ROW}`, 'm');
const AGENT = /\bwith the agent\b\s*:?[ \t]*\n?[ \t]*([a-z][a-z \t]{2,60})/i;

/** The next label after a name, with its value, as in "GRACE LYIMO Tel: 0713". */
const NEXT_LABEL =
  /,\s+[a-z]+\s+\d.*|\s+(?:receiver|recipient|beneficiary|payee|mpokeaji)\b.*|(?:\s+\S+)?\s+(?:no|number|name|id|date)\s*\.?\s*:.*|\s+no\.\s+\S*\d.*|\s+\(?\d{6,}.*|\s+\S+\s*:.*|\s+\d{1,3}(?:,\d{3})+.*/i;
/** The international code of a bank, as in "PWANTZTZ DAR ES SALAAM". */
const CODE_OF_BANK = /^[A-Z]{4}(?:TZ|KE|UG|RW|BI|CD|ZM|MW|MZ|ZA|AE|CN|IN|GB|US|DE)[A-Z\d]{2}(?:[A-Z\d]{3})?(?!\S)/;
const NO_PARTY =
  /^(?:nbc|nmb|crdb|kcb|dtb|absa|swift|only)$|^(?:paid (?:by|to)|your|cash|the|above|amelipwa|namba|number|applicant|beneficiary|payer|payee|recipient|sender|bank transfer)\b|\b(?:total|amount|balance)\b|\bbank$|^(?:notes|coins|noti|sarafu)$/i;

function cleanPartyName(text: string | undefined): string | undefined {
  const [name = ''] = (text ?? '')
    // Removes an account number before the name, as in "06619236980 HARBO LOGISTICS".
    .replace(/^(?=[\d*+• ]{6})[\d*+• ]+[\s,-]+/, '')
    .replace(/^(?:m\/s|messrs|bw|bi|account|a\/c|name|jina)\b[\s.:]*(?=[a-z])/i, '')
    .replace(/(?:^|\s)(?:(?:on|tarehe|at)\s+\d|kwenda\s).*/i, '')
    .replace(NEXT_LABEL, '')
    // Removes currency and account after the name, as in "JENGO CEMENT WORKS — USD 4410".
    .replace(/\s+\W*\s*(?:usd|tzs|tshs?)\b.*/i, '')
    .split(/\b(?:date|tarehe|amount|kiasi|ref|reference|currency|branch|tawi)\b/i);
  const clean = name
    .replace(/\s+/g, ' ')
    .replace(/^\W+|[^\w)]+$/g, '')
    .replace(/^(?:name|jina)\s+(?=[a-z])/i, '')
    .slice(0, LONGEST_NAME)
    .trim();
  // "To account 0152300447710 TZS" and "benki ya mpokeaji haipatikani" (the recipient's bank isn't available) contain
  // no name.
  const isName = /^(?![a-z]{2})/.test(clean) && /[a-z]{3}/i.test(clean.replace(/\b(?:tzs|tsh|usd|zmw)\b/gi, ''));
  return isName && !NO_PARTY.test(clean) && !CODE_OF_BANK.test(clean) ? clean : undefined;
}

/** Finds the name after a label or below it. An account number may stand between them. */
function extractParty(lines: readonly string[], label: RegExp): string | undefined {
  return lines.flatMap((line, at) => {
    const named = label.exec(line);
    const value = named?.[1]?.trim() ?? '';
    // A code may stand before the label, as in "50K: Ordering Customer".
    const isAtStart = !/[a-z]{2}/i.test(line.slice(0, named?.index));
    if (!named || !(value || isAtStart)) return [];
    if (value) return cleanPartyName(joinWrappedName(lines, at, value)) ?? [];
    const below = [at + 1, at + 2].find((place) => /[a-z]/i.test(lines[place] ?? ''));
    const name = below ? (lines[below] ?? '') : '';
    const isLabel = slipFieldKey(name) || [RECEIVER, PAYER].some((other) => other.test(name)) || name.includes(':');
    return below && !isLabel ? (cleanPartyName(joinWrappedName(lines, below, name)) ?? []) : [];
  })[0];
}

const HOLDER = new RegExp(String.raw`\b(?:(?:account|a.c) name|jina la akaunti)\b${VALUE}`, 'i');

export function extractAccountHolder(lines: readonly string[]): string | undefined {
  return extractParty(lines, HOLDER);
}

export interface SlipParties {
  readonly beneficiary?: string;
  readonly payer?: string;
}

const OF_ACCOUNT = /\b(?:agent|wakala|bank|benki|acc(?:ount|t)?|a\/c|akaunti|deposit|withdrawal)\b/i;

/** A plain "Name" is the recipient on a bank's slip, and the customer on a shop's receipt. */
function extractNamedParty(text: string, fields: SlipFields): SlipParties {
  const { name = '' } = fields;
  const lines = splitNonEmptyLines(text);
  const at = lines.findIndex((line) => line.endsWith(name));
  const beneficiary = cleanPartyName(name && joinWrappedName(lines, at, name));
  const payer = cleanPartyName(AGENT.exec(text)?.[1]);
  if (payer && (/\bwithdrawal\b/i.test(text) || !beneficiary)) return { payer };
  return OF_ACCOUNT.test(text) ? { beneficiary } : { payer: beneficiary };
}

export function extractSlipParties(text: string, fields: SlipFields): SlipParties {
  const lines = splitNonEmptyLines(text);
  const named = extractNamedParty(text, fields);
  const payer = extractParty(lines, PAYER) ?? cleanPartyName(SENT_BY.exec(text)?.[1]) ?? named.payer;
  return {
    beneficiary:
      extractParty(lines, RECEIVER) ??
      cleanPartyName((SENT_TO.exec(text) ?? PAY_TO.exec(text) ?? ROW_TO.exec(text))?.[1]) ??
      // A form may have a "Name" for both. Don't use the payer's as the recipient.
      (named.beneficiary === payer ? undefined : named.beneficiary),
    payer,
  };
}

const BANKS_AND_PHONES =
  /\b(?:nmb|crdb|equity|stanbic|exim|amana|selcom|puma|tigo|airtel|vodacom|mpesa|dtb|absa|kcb|ncb|nbc)\b/i;
const PHONE_MONEY = /\bmobile money\b/i;
const SUPPLIER = /\b(?:supplier|wasambazaji|qim|nuvik|mirlo|velmora)\b/i;
const SUPPLIER_NAME = /\b(?:supplier|wasambazaji|kutoka|from)\s+(?!\d+[/.-])([a-z\d][a-z\d\s./-]{1,40})/i;
const BANK_WORDS = /\b(?:bank|benk|account|akaunti|deposit|withdraw|cheque|check|slip)\b/i;

export interface SlipSource {
  readonly sourceKind?: 'bank' | 'supplier';
  readonly sourceLabel?: string;
}

export function detectSourceKind(text: string, bankName: string | undefined): SlipSource {
  if (bankName) return { sourceKind: 'bank', sourceLabel: bankName };
  const named = BANKS_AND_PHONES.exec(text)?.[0].toUpperCase();
  if (named || PHONE_MONEY.test(text)) return { sourceKind: 'bank', sourceLabel: named };
  if (SUPPLIER.test(text)) {
    return { sourceKind: 'supplier', sourceLabel: SUPPLIER_NAME.exec(text)?.[1]?.split('\n')[0]?.trim() };
  }
  return BANK_WORDS.test(text) ? { sourceKind: 'bank' } : {};
}
