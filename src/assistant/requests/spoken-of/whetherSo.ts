/** "Zote zimeshapakia?", "have they all loaded?", but "zilizopakia" and "zipi zimepakia?" choose some. */
const WHETHER_SO =
  /^\W*(?:(?:na|je|sasa|and|so|ok)\s+)*(?:(?:[zyw]ote\s+)?(?:ha)?(?:zi|ya|wa)(?:me|ko|po|na|ja)(?![yz]o)\p{L}+|(?:have|are|did|do|has|were)\s+(?:they|all|both|those|these)(?!\p{L}))/iu;
const CHOOSES = /(?<!\p{L})(?:\p{L}*ngapi|zipi|yapi|yupi|nani|gani|which|who|how many)(?!\p{L})/iu;

/** Whoever wants to know whether all are so keeps speaking of all of them. */
export const asksWhetherSo = (words: string): boolean => WHETHER_SO.test(words) && !CHOOSES.test(words);

/** "Wamelipa?", "wamelipa invoice yake": of one invoice or trip that was told, and not of all that somebody has paid. */
export const HAVE_PAID =
  /^\W*(?:(?:na|je|sasa|and)\s+)*(?:(?:wa|a)(?:me(?:sha)?|sha)lipa|have they paid|did they pay)(?:\s+(?:it|hiyo|yote|(?:(?:the|their)\s+)?(?:invoice|ankara|bili)(?:\s+(?:yake|hiyo))?))?\W*$/iu;
