import { wrapped } from '@/core/text/wrapped';

const ORDINALS = ['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'];
const NAMED = new RegExp(
  wrapped`
    (?<=
      ^|[,;.]\s*|
      \b(?:na|mstari|mistari|line|ruka|acha|weka|puuza|post|rudisha|isipokuwa|kasoro|badilisha|rekebisha)\s+
    )(?:mstari\s+)?(?:ya|wa)\s+(${ORDINALS.join('|')}|\d{1,3}(?![.,]?\d))\b
  `,
  'gi',
);

/** "Tarehe ya mstari 3 ni 17 Okt" */
const FIELD_FIRST = new RegExp(
  wrapped`
    ^(?:(?:badilisha|rekebisha|weka|change|set)\s+)?(?:the\s+)?
    (tarehe|date|bei|price|lita|lit(?:re|er)s|idadi|jumla|total|kiasi|amount|maelezo)\s+(?:ya|za|of|for|on)\s+
    (?:the\s+)?((?:mstari|line)\s+\d+)\s+(?:i?iwe|yawe|kuwa|ni|is|to|as)\s+
  `,
  'i',
);

/** As files head their column of numbers: "S/N", "SN", "S/No.", "Sr No", "Item", "Pos", "#" */
const HEADING = String.raw`(?:s\s?[/.]\s?n(?:o|um)?\b\.?|s\.?no?\b\.?|(?:sr|ser|serial|item|pos)\b\.?(?:\s*(?:no|number)\b\.?)?|nambari|namba|number|n[ao]\.|nr\b\.?|#)`;

/** Behind these, a number is that of a line. That of a paper, an account or a phone has its name before it. */
export const BEFORE_NUMBER = wrapped`
  (?<=
    ^\W*|[,;.]\s+|
    \b(?:
      na|and|pia|also|ila|lakini|but|ile|hiyo|ya|wa|la|of|for|kwenye|usiweke|weka|toa|acha|ruka|puuza|ondoa|post|
      rudisha|isipokuwa|kasoro|except|skip|leave|leave out|drop|remove
    )\s+
  )
`;

/** However the number of a line is called. */
const CALLED = new RegExp(String.raw`${BEFORE_NUMBER}${HEADING}\s*(?=\d{1,3}(?!\d|[.,/-]\d))`, 'gi');

/** "Mstari wa 4", "mstari wa nne", "mstari namba 4", "line no. 4" */
const PLACED = new RegExp(
  String.raw`\b(mstari|line|row)\s+(?:(?:[yw]a\s+)?(?:${HEADING}|no)|[yw]a)\s*(${ORDINALS.join('|')}|\d{1,3}(?![.,/-]?\d))\b`,
  'gi',
);
const placeOf = (named: string) => Number(named) || ORDINALS.indexOf(named.toLowerCase()) + 1;

/** "Namba 4 ni 550", "S/N 6 usiweke", "#3 na #5 toa" */
export const withOwnPlaces = (words: string) =>
  words.replace(PLACED, (_, line: string, named: string) => `${line} ${placeOf(named)}`).replace(CALLED, 'mstari ');

/** "Ya pili iwe 30,000" is about "mstari 2". */
export function withLineNumbers(words: string): string {
  return withOwnPlaces(words)
    .replace(NAMED, (_, named: string) => `mstari ${placeOf(named)}`)
    .replace(/\b(mstari|line)\s+mstari\b/gi, '$1')
    .replace(FIELD_FIRST, '$2 $1 ');
}

const INSIDE =
  /^(\S.*?)[\s,]+(?:(?:ya|wa|kwenye|the|on|in)\s+)?(?:mstari|line|row)\s+(\d{1,5})(?!\d|[,.]\d)[\s:,–-]*(.*)$/i;

/** "Vocha na soda mstari 6 toa" is about "mstari 6". */
export function numberFirst(clause: string): string {
  return withLineNumbers(clause).replace(INSIDE, 'mstari $2 $1 $3').trim();
}

export const namesLineNumber = (words: string) =>
  /\b(?:mstari|mistari|lines?|rows?)\s*#?\d/i.test(withLineNumbers(words));
