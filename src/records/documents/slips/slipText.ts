import { wrapped } from '@/core/text/wrapped';
import { withoutMenus } from '@/records/documents/payment-lists/screenMenus';
import { withoutEuros } from '@/records/documents/photo-text/spoiledWords';
import { withOnlyTicked } from '@/records/documents/photo-text/tickedBoxes';
import { withTornWords } from '@/records/documents/photo-text/tornWords';
import { withWholeDays } from '@/records/documents/photo-text/wholeDays';
import { withReadPlates } from '@/records/documents/truck-papers/fleetPlates';

/** "Kumb. Na", "KSB26122" and "900781A": its beginning alone is the bank and the day, which other payments share. */
const WRAPPED_REFERENCE = new RegExp(
  wrapped`
    (?<=
      ^\W*(?:[Rr]ef(?:erence)?|[Rr]ejea|[Kk]umb(?:ukumbu)?|REF(?:ERENCE)?|REJEA|KUMB(?:UKUMBU)?)\b[^\d\n]{0,10}[\n ]
      (?=\S*\d)[A-Z][A-Z\d]{4,9}
    )\n(?=(?=\S*[A-Z])(?=\S*\d)[A-Z\d]{3,9}(?: \d+)?(?:\f|$))
  `,
  'gm',
);
/** "Txn ID 2612 8844" and "1093": a number in groups of four goes on. */
const WRAPPED_GROUPS = /(?<=\b(?:id|no|namba|ref|muamala)\W{1,3}\d{4}(?: \d{4})+)\n(?=\d{4}(?!\d|[,.:/-]\d))/gi;
/** "AID TZ": of a stamp, a photo sees pieces. */
const TORN_STAMP = /^AID(?=\W+(?:TZS?|TSHS?|\d))/gm;
/** "T 952 DzZX": a photo has seen one letter twice. */
const SEEN_TWICE = /(?<=\bT ?\d{3} ?[A-Z]{0,3})([a-z])(?=([A-Z]))/g;
/** "Account name / Jina la akaunti": forms repeat their labels in a second language. */
const TRANSLATIONS = new RegExp(
  wrapped`
    (?<=[a-z.]) ?\/ ?(?:
      tawi|tarehe|kiasi|jumla|sarafu|simu|mwekaji|mlipw?aji|mnufaika|mtumaji|mpokeaji|kwa maneno|maelezo|kumbukumbu|
      (?:jina|namba) la akaunti|namba ya akaunti|kuweka fedha|kutoa fedha|received by|payer|payee|sender|receiver|
      recipient|beneficiary
    )\b
  `,
  'gi',
);

/** "Narration / Maelezo ya malipo", "Debit account / Akaunti": where several lines are a label and its translation, the first says it. */
const LABEL_TWICE = /^(\W*[A-Z][a-z]+(?: [a-z]+)*) ?\/ ?[A-Z][a-z]+(?: [a-z]+)*\W*$/gm;
const LEAST_LABELS = 3;
const withLabelsOnce = (text: string) =>
  (text.match(LABEL_TWICE)?.length ?? 0) < LEAST_LABELS ? text : text.replace(LABEL_TWICE, '$1');

/** "(D2629300418" and "1T2628911860": banks begin with two letters, the year and its day, and photos misread the first. */
const CODE_OF_BANK = /(?<![\w.,/-])[(1](?=[A-Z]2\d[0-3]\d{6,}(?![\w)]))/g;

/** "Debit 06619" above "account 236980": a narrow screen has broken the label and what stands beside it. */
const TORN_FIELD = new RegExp(
  wrapped`
    ^\W*(
      Beneficiary|Debit|Credit|Source|Sender|Receiver|Recipient|Payer|Payee|Transaction|Value|Reference|Receipt|
      Confirmation
    ) (\S.*)\n(name|account|date|number|id) (\S.*)$
  `,
  'gm',
);
const withWholeFields = (text: string) =>
  text.replace(TORN_FIELD, (_, label: string, begun: string, rest: string, end: string) => {
    const isCode = /\d$/.test(begun) && /^[A-Z]*\d/.test(end);
    return `${label} ${rest}: ${begun}${isCode ? '' : ' '}${end}`;
  });

/** The text of a slip with its days as they are printed elsewhere, and with each label once. */
export function plainSlipText(text: string): string {
  const read = withReadPlates(
    withoutEuros(
      withTornWords(withWholeFields(withOnlyTicked(withoutMenus(withLabelsOnce(text.replaceAll('\r\n', '\n')))))),
    ),
  );
  return withWholeDays(read.replace(WRAPPED_REFERENCE, '').replace(WRAPPED_GROUPS, ' '))
    .replace(CODE_OF_BANK, (sign) => (sign === '(' ? 'C' : 'I'))
    .replace(TORN_STAMP, 'PAID')
    .replace(SEEN_TWICE, (letter: string, _, next: string) => (letter.toUpperCase() === next ? '' : letter))
    .replace(TRANSLATIONS, '')
    .trim();
}
