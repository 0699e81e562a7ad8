/** "Umeshindikana", "imekataliwa", "haikufanikiwa", "haujakamilika", "halitoshi" */
const FAILED =
  /\b(?:fail(?:ed|ure)|declined|rejected|reversed|unsuccessful|cancelled|insufficient\s+(?:funds|balance)|not\s+(?:been\s+)?(?:successful|completed|processed|approved))\b|\b\w+(?:shindikana|kataliwa)\b|\bha\w+(?:fanikiwa|kamilika|toshi)\b/gi;
/** The money came back, which went well. */
const REVERSED =
  /\b(?:been|was|successfully)\s+(?:reversed|refunded)\b|\brefund\s+(?:processed|completed|successful)\b|\breturned\s+to\s+your\b|\b[uiz]\w*me(?:rejeshwa|rudishwa|batilishwa)\b/i;
const PENDING =
  /\b(?:anaomba|anakuomba|is\s+requesting)\b|\b(?:scheduled|future)\s+payment\b|\bawaiting\s+execution\b|\bpending\s+(?:approval|authori[sz]ation)\b|\b(?:payment|transaction|transfer)\W+(?:is\s+)?(?:pending|processing|being\s+processed)\b|\b\w*shughulikiwa\b|\b(?:awaiting|waiting\s+for|inasubiri)\s+\w*(?:approval|authori[sz]ation|confirmation|idhini|uthibitisho)\b/i;
const SUCCEEDED = /\b(?:success(?:ful|fully)?|confirmed|completed|approved|imethibitishwa|\w+fanikiwa)\b/i;

/** Whether a paper is about a payment that never took place; `maybe` where it says both, or not yet. */
export function isPaymentFailed(text: string): boolean | 'maybe' {
  if (REVERSED.test(text)) return true;
  const rest = text.replace(FAILED, ' ');
  if (rest === text) return PENDING.test(text) && 'maybe';
  return SUCCEEDED.test(rest) ? 'maybe' : true;
}
