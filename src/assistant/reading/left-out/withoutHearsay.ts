import { wrapped } from '@/core/text/wrapped';

/** Whoever says how he knows of it: "nimeona kwenye sms kwamba …", "boss kasema …", "I saw on the statement that …". */
const SAYS_HOW = [
  "(?:i|we)(?:['’]ve| have)? (?:just )?(?:saw|seen|see|heard|hear|read|noticed|checked|confirmed|was told|were told|got word)",
  String.raw`\p{L}+(?: \p{L}+)? (?:told (?:me|us)|says|said|confirmed|informed (?:me|us))`,
  '(?:ni|tu)(?:me|li)(?:sha)?(?:ona|sikia|soma|hakikisha|thibitisha|ambiwa|julishwa|pata (?:taarifa|habari|ujumbe))',
  String.raw`\p{L}+(?: \p{L}+)? (?:ka|ame|wame|ana|wana|ali|wali)(?:sema|niambia|tuambia|thibitisha|nijulisha|tujulisha)`,
].join('|');
const THAT = '(?:that|kwamba|kuwa|ya kwamba)';
const HEARSAY = new RegExp(
  [
    // "I saw on the bank statement that Jengo Cement paid"
    String.raw`(?:${SAYS_HOW})(?:\s+[^\s\d,.;:]+){0,6}?\s+${THAT}\s+`,
    // "According to Grace, …", "as we agreed this morning, …", "kama tulivyoongea jana na bosi, …"
    wrapped`
      (?:
        according to|as per|kwa mujibu wa|kutokana na maelezo ya|
        as (?:we|you|i|agreed|discussed|requested|promised|usual)|kama \p{L}+vy?o\p{L}*
      )(?:\s+[^\s\d,.;:]+){0,7}\s*,\s+
    `,
  ].join('|'),
  'iu',
);
const BEGINS = new RegExp(String.raw`(?:^|(?<=[.;!]\s+))(?:${HEARSAY.source})`, 'giu');

/** How somebody knows of it changes nothing of what he orders. */
export const withoutHearsay = (words: string) => words.replace(BEGINS, '');
