import type { TextMark } from '@/platform/pageMarks';
import type { PageFooter } from '../pageLayout';
import type { Paper } from './paper';
import type { TrueTypeFont } from './trueTypeFont';

const SIZE = 10;
const STYLE = { kind: 'text', size: SIZE, weight: 400, family: '', letterSpacing: 0, colour: [100, 116, 139] } as const;

/** The footer texts of page `number` of `count`. Positions are relative to the content of the page. */
export function buildFooterMarks(
  { left, right }: PageFooter,
  { height, content }: Paper,
  { widthOf, glyphOf }: TrueTypeFont,
  number: number,
  count: number,
): readonly TextMark[] {
  const lineOf = (text: string) => {
    const thousandths = [...text].reduce((sum, letter) => sum + widthOf(glyphOf(letter.codePointAt(0) ?? 0)), 0);
    const margin = height - content.top - content.height;
    return { ...STYLE, text, left: 0, top: content.height, width: (thousandths * SIZE) / 1000, height: margin };
  };
  const pageLine = lineOf(`${right}${number} of ${count}`);
  return [lineOf(left), { ...pageLine, left: content.width - pageLine.width }];
}
