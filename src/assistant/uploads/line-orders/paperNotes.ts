import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { wrapped } from '@/core/text/wrapped';
import { choosesLines, leaves } from './sortedLines';

/** "Note ya POD", "the footer", "maandishi ya chini": what a paper has beside its lines. */
const BEGINS_WITH_PART = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|h(?:ii|izi|iyo|izo|icho|aya|ayo|iki)|(?:i|zi|ya|ki)le|the|their|that|this|those|these)\s+)*
    (?:
      (?:foot)?notes?(?!\s*[:–-]|\s+(?:that|kwamba|kuwa)\b)|remarks?|comments?|footers?|headers?|headings?|kichwa|
      muhuri|stamps?(?!\s+duty)|signatures?|saini|sahihi\s+[yz]\p{L}+|logo|letterhead|disclaimer|
      adverts?|(?:ma)?tangazo|
      (?:ma(?:neno|andishi|elezo)|words?|text|wording)\s+(?:[yz]a|(?:[yz]a)?li[yz]o|at|on|in)\s+
      (?:the\s+)?(?:juu|chini|pembeni|mwisho|top|bottom|side|end)
    )(?!\p{L})
  `,
  'iu',
);
/** "The note says that we pay for parking" */
const TELLS_WHAT_IT_SAYS = /(?<!\p{L})(?:(?:i|zi|ya|ki)(?:na|me|li)sem\p{L}+|says?|said)(?!\p{L})/iu;

/**
 * A message without what it says of a paper's notes, headings and stamps: "note ya POD ni ya kwao, achana nayo" leaves out no
 * line. What names a line, or orders something else, is kept.
 */
export function withoutWhatIsBeside(words: string, namesLine: (clause: string) => boolean): string {
  const matters = (clause: string) => /\d/.test(clause) || TELLS_WHAT_IT_SAYS.test(clause) || namesLine(clause);
  const [first = '', ...others] = words.split(/(?<=[,.;])\s+/);
  if (!BEGINS_WITH_PART.test(first) || matters(first) || asksOfLines(words)) return words;
  const next = others.findIndex((clause) => matters(clause) || (choosesLines(clause) && !leaves(clause)));
  return next < 0 ? '' : others.slice(next).join(' ');
}
