import type { TextWord } from '@/records/matching/mentions';

const OF = '[ywzl]a|cha|vya|of|for';
const IS = '(?:yu|i|li|ya|zi|wa|a|ki|vi)[kp]o|(?:i|li|ya|zi|wa|a)li(?:yo|zo|lo|ye|o)(?:[kp]o)?|ni|are|is|was|were';
/** "Zilizoondoka", "waliokuja" */
const THAT_DID = '(?:i|li|ya|zi|wa|a)(?:li|me|na)(?:yo|zo|lo|ye|o)[a-z]{3,}';

export const TIME_OF_DAY = /^(?:asubuhi|mchana|jioni|usiku)$/;

/** Words that mostly say nothing of the records, and behind which others they choose among them. */
const CHOOSES: readonly (readonly [words: RegExp, behind: RegExp])[] = [
  // "Safari za nje", "trucks that are out", "wafanyakazi walio kazini", "gharama za siku hiyo"
  [/^(?:nje|out|back|hapa|here|kazini|siku)$/, new RegExp(`^(?:${OF}|${IS})$`)],
  // "Mshahara wa mkurugenzi", "safari kwa nchi", "malipo kupitia wallet"
  [
    /^(?:mkurugenzi|director|mwenyekiti|chairman|accountant|nchi|wallet)$/,
    new RegExp(`^(?:${OF}|the|kwa|by|per|kupitia|through)$`),
  ],
  // "Mafuta ya usiku", "magari yaliyoondoka asubuhi"
  [TIME_OF_DAY, new RegExp(`^(?:${OF}|${THAT_DID})$`)],
  // "Which drivers are good", "ipi nzuri", but "kazi nzuri" only thanks
  [/^(?:mzuri|nzuri|good)$/, new RegExp(`^(?:${OF}|${IS}|(?:yu|li|zi|ki|[iu])pi)$`)],
  [/^(?:fupi|present)$/, /./],
  // "Mwanzoni mwa Oktoba", but "tangu mwanzo wa Oktoba" is all of it.
  [/^(?:mwanzo|mwanzoni)$/, /^(?!(?:tangu|toka|kuanzia|kutoka|since|from)$)/],
];

/** Does a word choose where it stands, so that no answer may leave it out unseen? */
export function choosesThere(word: TextWord, before: TextWord | undefined): boolean {
  return (
    before !== undefined &&
    word.from - before.to === 1 &&
    CHOOSES.some(([words, behind]) => words.test(word.word) && behind.test(before.word))
  );
}
