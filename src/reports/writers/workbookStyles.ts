import { SPREADSHEET_NAMESPACES, XML_DECLARATION } from './workbookXml';

/** The looks that a cell can have, each the index of its format in the styles part. */
export const CELL_STYLES = {
  plain: 0,
  title: 1,
  subtitle: 2,
  header: 3,
  amount: 4,
  dollars: 5,
  day: 6,
  moment: 7,
} as const;

export type CellStyle = keyof typeof CELL_STYLES;

/** The format "#,##0" has this number in every spreadsheet program. */
const GROUPED_THOUSANDS = 3;
/** Of dollars, days and moments. Their numbers count from here. */
const OWN_FORMATS = ['&quot;USD &quot;#,##0.00', 'dd mmm yyyy', 'dd mmm yyyy hh:mm'];
const FIRST_OWN_FORMAT = 164;

const FONTS = [
  '<font><sz val="11"/><name val="Calibri"/></font>',
  '<font><b/><sz val="16"/><color rgb="FF0F172A"/><name val="Calibri"/></font>',
  '<font><sz val="10"/><color rgb="FF64748B"/><name val="Calibri"/></font>',
  '<font><b/><sz val="11"/><name val="Calibri"/></font>',
];

const FORMATS = [
  '<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>',
  '<xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/>',
  '<xf numFmtId="0" fontId="2" fillId="0" borderId="0" xfId="0" applyFont="1"/>',
  '<xf numFmtId="0" fontId="3" fillId="0" borderId="0" xfId="0" applyFont="1"/>',
  `<xf numFmtId="${GROUPED_THOUSANDS}" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>`,
  ...OWN_FORMATS.map(
    (_, index) =>
      `<xf numFmtId="${FIRST_OWN_FORMAT + index}" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>`,
  ),
];

export const STYLES_XML = [
  `${XML_DECLARATION}<styleSheet ${SPREADSHEET_NAMESPACES}>`,
  `<numFmts count="${OWN_FORMATS.length}">`,
  ...OWN_FORMATS.map((code, index) => `<numFmt numFmtId="${FIRST_OWN_FORMAT + index}" formatCode="${code}"/>`),
  '</numFmts>',
  `<fonts count="${FONTS.length}">${FONTS.join('')}</fonts>`,
  '<fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills>',
  '<borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders>',
  '<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>',
  `<cellXfs count="${FORMATS.length}">${FORMATS.join('')}</cellXfs>`,
  '<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>',
  '</styleSheet>',
].join('');
