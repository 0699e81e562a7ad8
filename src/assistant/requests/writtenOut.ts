/** What hurried people write short, and phrases that would name something else. */
const SHORT: readonly (readonly [written: RegExp, meant: string])[] = [
  [/\b(?:ngp|ngapp|ngpi|ngap)\b/gi, 'ngapi'],
  [/\b(?:gni|gn)\b/gi, 'gani'],
  [/\b(?:wki|wk)\b(?=\s+(?:hii|ili|iyo|ija|ya))/gi, 'wiki'],
  [/\b(?:mwz|mwzi)\b/gi, 'mwezi'],
  [/\b(?:kwann|kwnn)\b/gi, 'kwa nini'],
  [/\b(?:zko|ziok)\b/gi, 'ziko'],
  [/\bofisini\b/gi, 'ofisi'],
  [/\bordha\b/gi, 'orodha'],
  [/\b(?:octoba|oktba)\b/gi, 'oktoba'],
  // "2nadaiwa"
  [/\b2(?=(?:na|me|li)[a-z]{3})/gi, 'tu'],
  [/\b(?:picha nzima|full picture|big picture)\b/gi, 'hali nzima'],
  [/\b(?:milioni|laki|elfu)\s+(?=ngapi\b|gani\b)/gi, 'kiasi '],
  [/\btuli(?:yo|zo|cho|lo)\s+na(?:yo|zo|cho|lo)\b/gi, ''],
  [/\b(?:yame|zime|lime|ime)kaa\s+(?:tu\s+)?(?:kwenye\s+)?(?:yard|yadi)\b/gi, 'hayana safari'],
  [/\bmoro\b/gi, 'Morogoro'],
  [/\bsio\s+(?:shilingi|tsh|tzs)\b/gi, ''],
  // "Weka za zamani juu"
  [/^weka\s+(?=[ywzl]a\b|kwa\b)/i, ''],
  // Why somebody asks
  [/\b(?:wana|ana|ame|wame|kani)\w*pig\w*\s+simu(?:\s+kila\s+\w+)?/gi, ''],
  // What breaks down is a truck, and what is broken down a sum.
  [
    /\b(?:breakdown|mchanganuo)\s+(?=(?:[yzl]a|of)\s+(?:the\s+)?(?:gharama|matumizi|expenses?|costs?|madeni|deni)\b)/gi,
    'kwa aina ',
  ],
];

/** A message with its words written out. */
export function writtenOut(words: string): string {
  return SHORT.reduce((text, [written, meant]) => text.replace(written, meant), words);
}
