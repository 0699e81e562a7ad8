import { leadElsewhere } from '@/assistant/money/orders/bookedElsewhere';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { createTurn } from '@/assistant/turn/turn';
import type { Upload, UploadResult } from '@/assistant/uploads/upload';
import { wrapped } from '@/core/text/wrapped';
import { isNumberedPaper } from '@/records/documents/payment-proof/paperTitle';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';
import { isSinglePaper } from './singlePapers';
import { textLinesOf } from './textLines';

/** "MISHAHARA DEC 2026", "NET PAY", "DEC SAL 2ND"; the account that salaries are paid from pays for other things, too. */
const OF_SALARIES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      mi?shahara|(?:ya|za) mishahara|salar(?:y|ies)(?! (?:account|acc|a\/c))|payroll|sal|net (?:pay|salary)|
      basic (?:pay|salary)|take ?home
    )(?!\p{L})
  `,
  'iu',
);
const SALARY_ACCOUNT = /akaunti ya mishahara/gi;
/** Who works for a day has no place in the payroll. */
const OF_LABOURERS = /(?<!\p{L})(?:vibarua|kibarua|casuals?|day ?workers?)(?!\p{L})/iu;

const saysSalaries = (text: string) => {
  const said = withoutDenied(text).replace(SALARY_ACCOUNT, ' ');
  return OF_SALARIES.test(said) && !OF_LABOURERS.test(said);
};

/** Neither a year nor the number of an account */
const AMOUNT = /(?<![\d,.])(?:\d{1,3}(?:,\d{3})+|\d{5,8})(?![\d,])/;
const LEAST_PEOPLE = 2;

/**
 * A list of what people earn: what stands above its lines says so, or most of them, or whoever has handed it over, unless
 * it is one of costs.
 */
function listsSalaries(name: string, lines: readonly string[], words: string): boolean {
  const entries = lines.filter((line) => AMOUNT.test(line));
  if (entries.length < LEAST_PEOPLE || entries.some((line) => plateNamedIn('', line))) return false;
  const heads = [name, ...lines.filter((line) => !entries.includes(line))];
  const isHeaded = heads.some(saysSalaries) || entries.filter(saysSalaries).length * 2 > entries.length;
  return isHeaded || (saysSalaries(words) && entries.every((line) => costKindIn(line) === null));
}

/** Salaries are paid where the payroll knows whom it still owes: here they would be paid without being settled. */
export async function ledToPayroll({ files, words, session, options }: Upload): Promise<UploadResult | null> {
  const [file, another] = files;
  const lines = another ? [] : await textLinesOf(file).catch(() => []);
  const text = lines.join('\n');
  // What one person was sent may be his advance: its slip knows. "Dar es Sal", on a shop's receipt, pays nobody.
  if (file.kind === 'image' && (isSinglePaper(text) || isNumberedPaper(text))) return null;
  if (!listsSalaries(file.name.replace(/[_-]/g, ' '), lines, words)) return null;
  const { message, suggestions } = leadElsewhere('hr', createTurn(words, session, options));
  return {
    said: `Mishahara: ${file.name}`,
    message: `${file.name} ni orodha ya mishahara. ${message}`,
    session,
    suggestions,
  };
}
