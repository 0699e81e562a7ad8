import { wrapped } from '@/core/text/wrapped';

const IF_POSSIBLE = wrapped`
  (?:
    (?:kama|ikiwa)\s+(?:inawezekana|itawezekana|unaweza)|ikiwezekana|if\s+(?:it['’]?s\s+|at\s+all\s+)?possible|if\s+you\s+can
  )
`;
const IF_NOT = wrapped`
  (?:
    kama\s+(?:s[io]+yo|sio|si|hapana|haiwezekani|imeshindikana)|ikishindikana|isipowezekana|la\s+sivyo|vinginevyo|
    if\s+(?:not|you\s+can(?:no|['’]?)t|that['’]?s\s+not\s+possible|impossible)|otherwise
  )
`;
const LEAVE_IT = String.raw`(?:\p{L}{0,3}ach(?:a|e|ana|ane)|ruka|usi\p{L}{3,}|leave|skip|ignore|drop|forget|don['’]?t)`;

/** "Ada nayo iwekwe kama inawezekana, kama sio achana nayo": what is to be left otherwise takes nothing out. */
const CONDITIONS = new RegExp(
  [
    String.raw`(?<=\p{L})[\s,;.]+(?:(?:na|and|but|ila)\s+)?${IF_NOT}[\s,]+(?:(?:basi|then|just|tu)\s+)?${LEAVE_IT}(?!\p{L})[^,;.]*`,
    String.raw`\s*(?<!\p{L})${IF_POSSIBLE}(?=\W*(?:$|[,;.]))`,
  ].join('|'),
  'giu',
);

export const withoutIfPossible = (words: string) => words.replace(CONDITIONS, '');
