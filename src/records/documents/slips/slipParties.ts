import { wrapped } from '@/core/text/wrapped';
import { wrappedName } from '@/records/documents/photo-text/wrappedName';
import { linesOf, type SlipFields, slipFieldKey } from './slipFields';

const LONGEST_NAME = 80;

/** A label alone on its line has its name below it. */
const VALUE = String.raw`\s*(?:[:-]\s*)?(.*)`;
const RECEIVER = new RegExp(
  wrapped`
    (?:
      \b(?:
        to (?:ac|account) name|beneficiary(?: name| customer)?(?!\s+(?:bank|account|a\/c))|pa(?:id|y) to(?=\s*:)|
        (?:received|paid|deposited) into|cr name|paid to|credit(?:ed)? to|credit(?:ed)? (?:account|a\/c)(?: name)?|
        to (?:account|a\/c)(?! n)|mpokeaji|(?:ana|ali)yepokea|umelipa(?=\s*:)|titulaire du compte|b[ée]n[ée]ficiaire|(?:kwa|kwenda) akaunti|
        (?:recipient|receiver|payee(?! only|s\b(?! name)))(?:'?s)?(?: name)?|in favou?r of
      )\b|^\W*59[AF]?:(?!\W*beneficiary)[\W\d]*(?=[a-z])|^pay to\b|^(?:supplier|vendor)(?: name)?(?=\s*:)|
      ^(?:to|kwa|kwenda)(?: supplier\b| [@\d]+\*+\d+(?=$)|(?=\s*(?::|$)))
    )${VALUE}
  `,
  'i',
);
const PAYER = new RegExp(
  wrapped`
    (?:
      \b(?:
        payer(?: name)?|remitter|applicant|ordering(?: cust(?:omer)?\b)?(?! (?:cust|institution|bank))|
        paid by|received (?:with thanks )?from|(?:tu|ni|i|zi|ya)me(?:pokea|pokelewa) (?:kutoka kwa|kutoka|kwa)|paid in by|
        dr name|deposit(?:ed by|or)(?: name)?|from name|debit(?:ed)? from|debit(?:ed)? (?:account|a\/c)(?: name)?|
        from (?:account|a\/c)|mlipaji|mweka(?:ji)?|mtumaji|(?:ana|ali)yetuma|d[ée]posant|kutoka akaunti|
        sender(?:'?s)?(?: name)?(?!\W*(?:chgs?|charges?|ref)\b)
      )\b|^\W*50[AFK]?:(?!\W*ordering)[\W\d]*(?=[a-z])|^(?:from|kutoka)(?: supplier\b|(?=\s*(?::|$)))
    )${VALUE}
  `,
  'i',
);
/** "Sent TZS 50,000 to 0754123456 ABC SUPPLIES on 2026-03-04", "imetumwa kwa JUMA HAMISI", wherever it wraps. */
const NAME = String.raw`([A-Z][A-Z&.'()-]*(?:\s+[A-Z&][A-Z&.'()-]*)+)(?![A-Za-z\d/])`;
/** "Kwenda PesaRahisi 0754***418 JACKSON MBILINYI" names a wallet in front of the telephone. */
const NUMBER = String.raw`(?:[A-Z][A-Za-z-]+ (?:(?:Money|Pesa) |(?=[\d*+])))?(?:(?:[Aa]\/?[Cc]{1,2}|[Aa]ccount)\s+)?(?:\+?[\dX*+•]{9,16}[\s,-]+)?`;
/** "PAY MODE ACCOUNT" tells how, and not to whom. */
const HOW_PAID = String.raw`(?!\s+(?:MODE|METHOD|TYPE|TERMS?|CODE|DATE|POINT|STATUS|BY|VIA|ON|CASH|CARD|CREDIT|ACC(?:OUNT|T)?(?!\W*\d))\b)`;
/** "Umepokea TZS 50,000 kwa GRACE LYIMO": she has sent it. */
const RECEIVED = String.raw`\b[Uu]mepokea\b[\s\S]{0,60}`;
const SENT_TO = new RegExp(
  String.raw`(?:(?<!\bkutoka\s+)\b(?:[Tt]o|(?<!${RECEIVED})[Kk]wa|[Kk]wenda|(?:[Pp]ay|PAY)${HOW_PAID})|(?<=\b(?:USD|CDF|FC)\s+)[aà])\s+${NUMBER}${NAME}`,
);
/** On a cheque, however it is written: "Pay/Mlipe Bima Salama Insurance or order" */
const PAY_TO = /\bpay(?: to|\W+m[a-z]*pe)?\s+(.+?)\s+or\s+(?:order|bearer)\b/im;
const SENT_BY = new RegExp(
  String.raw`\b(?:[Ff]rom:?|[Kk]utoka(?:\s+kwa)?:?|(?:FROM|KUTOKA):|credited\b[^;]{0,80}\bby|(?<=${RECEIVED})kwa)\s+${NUMBER}${NAME}`,
);
/** Whoever signs a cheque: "for TWIGA TILES LTD", above "Authorised signatories" */
const DRAWN_BY = /^\W*for(?: and on behalf of)?\s+([A-Z][A-Z&.'() -]{3,}(?:LTD|LIMITED|PLC|CO)\b)/m;
export const OF_CHEQUE = /\bor (?:order|bearer)\b/i;
/** A row of an app's screen: "To   Mkuki Energies Chalinze" */
const NAME_IN_ROW = String.raw`\s+([A-Z][\w.']+(?:\s+[A-Z&(][\w.')]*)+)$`;
const ROW_TO = new RegExp(`^(?:To|Kwenda|Kwa)${NAME_IN_ROW}`, 'm');
/** "From Mlima Steel & Pipes", on the slip of a deposit: on others, goods came from there. */
const ROW_FROM = new RegExp(`^(?:From|Kutoka)${NAME_IN_ROW}`, 'm');
const OF_DEPOSIT = /\b(?:deposit|kuweka (?:pesa|fedha)|credited|imewekewa)\b/i;
const AGENT = /\bwith the agent\b\s*:?[ \t]*\n?[ \t]*([a-z][a-z \t]{2,60})/i;

/** The next label on the line, and what it says: "GRACE LYIMO Tel: 0713", "HARBO CARRIERS PI No: 0881" */
const NEXT_LABEL = new RegExp(
  wrapped`
    ,\s+[a-z]+\s+\d.*|\s+(?:receiver|recipient|beneficiary|payee|mpokeaji)\b.*|
    (?:\s+\S+)?\s+(?:no|number|name|id)\s*\.?\s*:.*|(?:\s+(?:payment|value|advice|invoice))?\s+date\s*:.*|\s+no\.\s+\S*\d.*|\s+\(?[\d*•]{6,}.*|(?:\s+\d{3,}){2,}.*|
    \s+\S+\s*:.*|\s+\d{1,3}(?:,\d{3})+.*|\s+\d{1,2}[/.-]\d{1,2}[/.-]\d{2,4}.*|\s+(?:the\s+)?sum\s+of\b.*|\s+advice\s+\S*\d.*
  `,
  'i',
);
/** "PWANTZTZ DAR ES SALAAM": banks call each other so. */
const CODE_OF_BANK = /^[A-Z]{4}(?:TZ|KE|UG|RW|BI|CD|ZM|MW|MZ|ZA|AE|CN|IN|GB|US|DE)[A-Z\d]{2}(?:[A-Z\d]{3})?(?!\S)/;
const NO_PARTY = new RegExp(
  wrapped`
    ^(?:nbc|nmb|crdb|kcb|dtb|absa|swift|only|transfer)$|
    ^(?:
      paid (?:by|to)|your|cash|the|above|amelipwa|namba|number|applicant|beneficiary|payer|payee|recipient|sender|
      teller|bank transfer|simu|phone|tel
    )\b|\b(?:total|amount|balance)\b|\bbank$|^(?:notes|coins|noti|sarafu|(?:bank|account) (?:name|and account))$
  `,
  'i',
);

/** "Mwekaji / Deposited by Pwani Clearing": forms say their labels in both languages. */
const LABEL_AGAIN =
  /^\W*\/\s*(?:(?:a\/c|account)(?: name)?|name|deposited by|depositor|paid by|payer|sender|receiver|recipient|beneficiary|payee|mweka(?:ji)?|mlipaji|mtumaji|mpokeaji)\b[\s:]*/i;

function cleanPartyName(text: string | undefined): string | undefined {
  const [name = ''] = (text ?? '')
    .replace(LABEL_AGAIN, '')
    // "06619236980 HARBO LOGISTICS"
    .replace(/^(?=[\d*+• ]{6})[\d*+• ]+[\s,-]+/, '')
    .replace(/^(?:m\/s|messrs|bw|bi|account|a\/c|name|jina)\b[\s.:]*(?=[a-z])/i, '')
    .replace(/(?:^|\s)(?:(?:on|tarehe|at)\s+\d|kwenda\s).*/i, '')
    .replace(NEXT_LABEL, '')
    // "JENGO CEMENT WORKS — USD 4410"
    .replace(/\s+\W*\s*(?:usd|tzs|tshs?)\b.*/i, '')
    .split(/\b(?:date|tarehe|amount|kiasi|ref|reference|currency|branch|tawi|maelezo|details)\b/i);
  const clean = name
    .replace(/\s+/g, ' ')
    .replace(/^\W+|[^\w)]+$/g, '')
    .replace(/^(?:name|jina)\s+(?=[a-z])/i, '')
    // "i NYOTA FERTILISERS": the edge of a box
    .replace(/^[a-z] (?=[A-Z]{2})/, '')
    .slice(0, LONGEST_NAME)
    .trim();
  // "To account 0152300447710 TZS" and "benki ya mpokeaji haipatikani" name nobody.
  const isName = /^(?![a-z]{2})/.test(clean) && /[a-z]{3}/i.test(clean.replace(/\b(?:tzs|tsh|usd|zmw)\b/gi, ''));
  return isName && !NO_PARTY.test(clean) && !CODE_OF_BANK.test(clean) ? clean : undefined;
}

/** "ACCOUNT 0820 7719 3350", "NBC 05945582490" */
const NUMBERED_ACCOUNT = /^\W*(?:(?:acc(?:ount|t)?|a\/c|akaunti)\b[\s\d:.-]+|[a-z]{3,7} [\d ]{8,})$/i;

/** "From A/C", whose number nobody could read, and below it "To ULINZI ESCORT" */
const OTHER_SIDE = /^(?:to|from|kwenda|kutoka)\s/i;

/** The name stands behind its label, or below it: there, a number of the account may come first. */
function extractParty(lines: readonly string[], label: RegExp): string | undefined {
  return lines.flatMap((line, at) => {
    const named = label.exec(line);
    const beside = named?.[1]?.trim() ?? '';
    // "FROM A/C 06619236980", and below it whose that is. What a deposit was credited to is the company's own.
    const value = /^[\d*•x ]{8,}$/i.test(beside) && !/\bcredit/i.test(line) ? '' : beside;
    // "50K: Ordering Customer"
    const isAtStart = !/[a-z]{2}/i.test(line.slice(0, named?.index));
    if (!named || !(value || isAtStart)) return [];
    if (value) return cleanPartyName(wrappedName(lines, at, value)) ?? [];
    const below = [at + 1, at + 2].find((place) => /[a-z]/i.test((lines[place] ?? '').replace(NUMBERED_ACCOUNT, '')));
    const name = below ? (lines[below] ?? '') : '';
    const isLabel =
      slipFieldKey(name) || [RECEIVER, PAYER, OTHER_SIDE].some((other) => other.test(name)) || name.includes(':');
    return below && !isLabel ? (cleanPartyName(wrappedName(lines, below, name)) ?? []) : [];
  })[0];
}

const HOLDER = new RegExp(String.raw`\b(?:(?:account|a.c) name|jina la akaunti)\b${VALUE}`, 'i');

export function accountHolder(lines: readonly string[]): string | undefined {
  return extractParty(lines, HOLDER);
}

export interface SlipParties {
  readonly beneficiary?: string;
  readonly payer?: string;
}

const OF_ACCOUNT = /\b(?:agent|wakala|bank|benki|acc(?:ount|t)?|a\/c|akaunti|deposit|withdrawal)\b/i;

const TAKES_CASH = /\b(?:withdrawal?|kutoa (?:pesa|fedha))\b/i;
const FROM_ACCOUNT = /^\W*(?:from|kutoka|debit(?:ed)?)\s+(?:a\/c|acc(?:ount|t)?|akaunti)\b/i;
/** Between the head of an account and whose it is */
const NO_HEAD = /^(?:name|jina|[\d*• ]+)$/i;
const NUMBER_OF_ACCOUNT = /^\W*(?:a\/c|acc(?:ount|t)?|akaunti)\b/i;
const NAME_OF_ACCOUNT = /\b(?:a\/c|acc(?:ount|t)?) ?name\b|\bjina la akaunti\b/i;

/** It pays a bill, which names whom it was written for. */
const CONTROL_NUMBER = /\bcontrol (?:no|number)\b/i;

/** The name beside an agent's: whose it is depends on what was done. A shop names its customer so. */
function extractNamedParty(text: string, fields: SlipFields): SlipParties {
  const { name = '' } = fields;
  const lines = linesOf(text);
  const at = lines.findIndex((line) => line.endsWith(name));
  const beneficiary = cleanPartyName(name && wrappedName(lines, at, name));
  const above = lines.slice(0, Math.max(at, 0)).findLast((line) => !NO_HEAD.test(line)) ?? '';
  // "A/C 0820****411, JINA FUEL FLOAT": the cash came out of it.
  const isOfAccount = NUMBER_OF_ACCOUNT.test(above) || NAME_OF_ACCOUNT.test(lines[at] ?? '');
  const isPayer =
    FROM_ACCOUNT.test(above) || (TAKES_CASH.test(text) && isOfAccount) || (!isOfAccount && CONTROL_NUMBER.test(text));
  if (isPayer) return { payer: beneficiary };
  const payer = cleanPartyName(AGENT.exec(text)?.[1]);
  if (payer && (/\bwithdrawal\b/i.test(text) || !beneficiary)) return { payer };
  return OF_ACCOUNT.test(text) ? { beneficiary } : { payer: beneficiary };
}

const NO_SIDE = String.raw`(?!\W*(?:note|advice|card|sale|memo|limit|amount|tzs|tshs?|usd|\d{1,3},\d))`;
const HEADS: readonly (readonly [keyof SlipParties, RegExp])[] = [
  ['payer', new RegExp(String.raw`^\W*(?:dr|debit(?:ed)?)\b${NO_SIDE}`, 'i')],
  ['beneficiary', new RegExp(String.raw`^\W*(?:cr|credit(?:ed)?|beneficiary(?! cust))\b${NO_SIDE}`, 'i')],
];
/** "DEBIT / TOA KWENYE" says the same in both languages. */
const NAME_OF_SIDE =
  /^\W*(?:(?:dr|cr|debit(?:ed)?|credit(?:ed)?)\b(?!\W*[/|])\W*(?:a\/c|acc(?:ount|t)?)?|a\/c|acc(?:ount|t)?|name|jina)\b(?:\W+(?:no|name)\b)?\W*(.*[a-z]{3}.*)/i;

/** "DR A/C 0189…, NAME QIM TRANSPORT, CR A/C 0187…, NAME …": each side of a transfer has its name below its head. */
function partiesOfSides(lines: readonly string[]): SlipParties {
  if (!HEADS.every(([, head]) => lines.some((line) => head.test(line)))) return {};
  const parties: { -readonly [Side in keyof SlipParties]: string } = {};
  let side: keyof SlipParties | undefined;
  for (const [at, line] of lines.entries()) {
    side = HEADS.find(([, head]) => head.test(line))?.[0] ?? side;
    const [, name] = NAME_OF_SIDE.exec(line) ?? [];
    if (side && name) parties[side] ??= cleanPartyName(wrappedName(lines, at, name));
  }
  return parties;
}

const FIELD_OF_SWIFT = /^\W*(?:32A|33B|71[AF])(?!\w)/i;

/** "50K MLIMA STEEL", "59 /03481764389" and the name below: a copy of a bank's message may only have the numbers of its fields. */
function withFieldsNamed(lines: readonly string[]): readonly string[] {
  if (!lines.some((line) => FIELD_OF_SWIFT.test(line))) return lines;
  return lines.map((line) =>
    line
      .replace(/^\W*50[AFK](?![\w:]|\W*ordering)\W*/i, 'Ordering customer: ')
      .replace(/^\W*59[AF]?(?![\w:.,]|\W*beneficiary)\W*/i, 'Beneficiary customer: '),
  );
}

/** "CASH SALE", and below it "Kwa: Harbo": a shop writes down its customer, who got no money. */
const OF_SHOP =
  /^\W*(?:(?:cash|credit) (?:sale|invoice|memo|bill)|(?:tax|sales) (?:invoice|receipt)|risiti ya mauzo)\b/im;
const CUSTOMER = /^\W*(?:to|kwa)\s*:/i;

/** The bank of whoever got it may stand beside the second. */
const LONE_HEADS = [/^\W*(?:from|kutoka)\W*$/i, /^\W*(?:to|kwenda|kwa)\b(?:\W*$|.*\b(?:bank|benki)\b)/i];
/** "HARBO LOGISTICS", above "From operations" or "From": of a name on two lines, the label stands between them. */
const HEAD_BETWEEN = /^\W*(?:From|Kutoka)\b\W*((?:[a-z]+(?: [a-z]+)*)?)$/;
const NAME_ALONE = /^(?!.*\b(?:BANK|Bank|BENKI|Benki)\b)[A-Z&][\w.&'()-]*(?: [A-Z&][\w.&'()-]*)+$/;

function payerAbove(lines: readonly string[]): string | undefined {
  const at = lines.findIndex((line) => HEAD_BETWEEN.test(line));
  const [name = '', label = '', next = ''] = lines.slice(Math.max(at - 1, 0));
  const isToldApart = at > 0 && NAME_ALONE.test(name) && (ROW_TO.test(next) || RECEIVER.test(next));
  return isToldApart ? cleanPartyName([name, HEAD_BETWEEN.exec(label)?.[1]].filter(Boolean).join(' ')) : undefined;
}

/** "HARBO LOGISTICS, From, 0661****980, FUNDI TRUCK SPARES, To": both names may stand right above their labels. */
function partiesAbove(all: readonly string[]): SlipParties {
  const lines = all.filter((line) => /[a-z\d]/i.test(line));
  const sender = payerAbove(lines);
  if (sender) return { payer: sender };
  if (extractParty(all, RECEIVER)) return {};
  const [payer, beneficiary] = LONE_HEADS.map((head) => {
    const at = lines.findIndex((line) => head.test(line));
    return at > 0 ? cleanPartyName(lines[at - 1]) : undefined;
  });
  return payer && beneficiary ? { payer, beneficiary } : {};
}

/** Who got the money, and who gave it. */
export function extractParties(text: string, fields: SlipFields): SlipParties {
  const all = withFieldsNamed(linesOf(text));
  const lines = OF_SHOP.test(text) ? all.filter((line) => !CUSTOMER.test(line)) : all;
  const named = extractNamedParty(text, fields);
  const sides = { ...partiesOfSides(lines), ...partiesAbove(lines) };
  const sender =
    cleanPartyName(OF_CHEQUE.test(text) ? DRAWN_BY.exec(text)?.[1] : undefined) ??
    extractParty(lines, PAYER) ??
    cleanPartyName((SENT_BY.exec(text) ?? (OF_DEPOSIT.test(text) ? ROW_FROM.exec(text) : null))?.[1]) ??
    named.payer;
  const isOfReceiver = sides.beneficiary !== undefined && sender?.endsWith(sides.beneficiary);
  const payer = sides.payer ?? (isOfReceiver ? undefined : sender);
  return {
    beneficiary:
      // "A/C payee only" stands there, too.
      cleanPartyName(PAY_TO.exec(text)?.[1]) ??
      sides.beneficiary ??
      extractParty(lines, RECEIVER) ??
      cleanPartyName((SENT_TO.exec(text) ?? ROW_TO.exec(text))?.[1]) ??
      // On a form, each of the two has a "Name".
      (named.beneficiary === payer ? undefined : named.beneficiary),
    payer,
  };
}

const BANKS_AND_PHONES =
  /\b(?:nmb|crdb|equity|stanbic|exim|amana|selcom|puma|tigo|airtel|vodacom|mpesa|dtb|absa|kcb|ncb|nbc)\b/i;
const PHONE_MONEY = /\bmobile money\b/i;
const SUPPLIER = /\b(?:supplier|wasambazaji|qim|nuvik|mirlo|velmora)\b/i;
const SUPPLIER_NAME =
  /\b(?:supplier|wasambazaji|kutoka|from)\s+(?!\d+[/.-]|supplier\b|balance\b)([a-z\d][a-z\d\s./-]{1,40})/i;
const BANK_WORDS = /\b(?:bank|benk|account|akaunti|deposit|withdraw|cheque|check|slip)\b/i;

export interface SlipSource {
  readonly sourceKind?: 'bank' | 'supplier';
  readonly sourceLabel?: string;
}

/** Where the money came from or went through. */
export function detectSourceKind(text: string, bankName: string | undefined): SlipSource {
  if (bankName) return { sourceKind: 'bank', sourceLabel: bankName };
  const named = BANKS_AND_PHONES.exec(text)?.[0].toUpperCase();
  if (named || PHONE_MONEY.test(text)) return { sourceKind: 'bank', sourceLabel: named };
  if (SUPPLIER.test(text)) {
    return { sourceKind: 'supplier', sourceLabel: SUPPLIER_NAME.exec(text)?.[1]?.split('\n')[0]?.trim() };
  }
  return BANK_WORDS.test(text) ? { sourceKind: 'bank' } : {};
}
