/** "Umeshindikana", "imekataliwa", "haikufanikiwa", "halitoshi" */
const FAILED =
  /\b(?:fail(?:ed|ure)|declined|rejected|reversed|unsuccessful|cancelled|insufficient\s+(?:funds|balance)|not\s+(?:been\s+)?(?:successful|completed|processed|approved))\b|\b\w+(?:shindikana|kataliwa)\b|\bha\w+(?:fanikiwa|toshi)\b/gi;
const SUCCEEDED = /\b(?:success(?:ful|fully)?|confirmed|completed|approved|imethibitishwa|\w+fanikiwa)\b/i;

/** Whether a paper is about a payment that never took place; `maybe` where it says both. */
export function isPaymentFailed(text: string): boolean | 'maybe' {
  const rest = text.replace(FAILED, ' ');
  if (rest === text) return false;
  return SUCCEEDED.test(rest) ? 'maybe' : true;
}
