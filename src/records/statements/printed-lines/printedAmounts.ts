import { wrapped } from '@/core/text/wrapped';
import { printedFigure } from '@/records/statements/printedFigure';

const MARK = String.raw`(?:/[=-]|\s?(?:[CD]R?\b\.?|(?:TZS|TSH|USD)\b))?`;

/** With groups or cents: a plain number may be a reference. */
export const AMOUNT = wrapped`
  (?<![\w.,/-])[(+-]?(?:TZS\s?|TSH\s?|USD\s?|\$)?(?:\d{1,3}(?:,\d{3})+(?:\.\d\d?)?|\d+\.\d\d)
  (?!(?!(?:[CD]R?\b|/[=-]))[\w/%]|,\d|\.\d)[+-]?\)?${MARK}
`;

const DASH = '[-–—]';
/** "-20,000  0  426,500": a column that a line leaves empty. */
const EMPTY = `(?:${DASH}|0)`;

const PLAIN = String.raw`(?<![\w.,/-])-?(?:0|[1-9]\d*)(?![\w/%.,-])${MARK}`;

/** How the amounts at the end of a line look. */
export interface Tail {
  readonly whole: RegExp;
  readonly each: RegExp;
}

function tailOf(figure: string, behind = ''): Tail {
  return {
    whole: new RegExp(String.raw`(?:^|\s)((?:(?:${figure}|${EMPTY})\s+)*(?:${figure}))${behind}\s*$`, 'i'),
    each: new RegExp(String.raw`${figure}|(?<=^|\s)${EMPTY}(?=\s|$)`, 'gi'),
  };
}

export const MONEY = tailOf(AMOUNT);

/** Groups and cents tell amounts from numbers. Some files have neither, and some a branch behind the balance. */
export const TAILS: readonly Tail[] = [
  MONEY,
  tailOf(AMOUNT, String.raw`\s+(?![CD]R?\b)[\w-]{1,12}`),
  tailOf(`(?:${AMOUNT}|${PLAIN})`),
];

export const ANYWHERE = new RegExp(AMOUNT, 'gi');

/** "300,000.00 -", "- 650,000.00": both sides, of which one is empty */
export const BETWEEN_WORDS = new RegExp(
  String.raw`(?<=^|\s)(?:${DASH}\s+)?${AMOUNT}(?:\s+(?:${AMOUNT}|${DASH}))*(?=\s|$)`,
  'i',
);

export const sizeOf = (text: string | undefined) => printedFigure(text)?.size ?? 0;

export const signed = (text: string) => {
  const { size, sign } = printedFigure(text) ?? { size: 0, sign: 0 };
  return sign < 0 ? -size : size;
};

export const figuresIn = (narration: string) => (narration.match(ANYWHERE) ?? []).map(sizeOf);
