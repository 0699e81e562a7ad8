import { readOpening } from '../../reading/readAnswer';

/** "Usiandike mpaka nipate risiti", "kiasi sina uhakika", "don't post it until …" */
const PUTS_OFF =
  /(?<!\p{L})(?:(?:usi(?!ku)\p{L}{3,}|(?:don['’]?t|do not)\s+\p{L}+(?:\s+(?:it|that|this))?)\s+(?:bado|kwanza|mpaka|hadi|kabla|until|till|before|yet)|(?:sina|hatuna)\s+(?:uhakika|hakika)|not sure|(?:nataka|lazima|(?:i|we) (?:want|need|have) to|ni(?!me|li|na)\p{L}{3,}e(?!\p{L}))\s[^\d,.;]*(?:kwanza|first)|(?:ni|tu)(?:po|ko) (?:kwenye|katika|kwa) (?:simu|kikao|mkutano)|(?:i['’]?m|i am) (?:on (?:a|the) (?:call|phone)|in a meeting)|^(?:dakika \p{L}+|(?:a|one|two|five|\d+) min(?:ute)?s?)$)(?!\p{L})/iu;
/** "Nitathibitisha kesho", "natafuta risiti", "let me find the slip": whoever does something first changes nothing yet. */
const DOES_FIRST =
  /(?<!\p{L})(?:(?:ni?ta|tuta|ni?na|na|tuna)(?:ku|m|wa|i|li)?(?:rudi|ambi|julish|thibitish|kuja|endele|tafut|angali|uliz|pigi|hakiki|kagu|fikiri)\p{L}*|(?:(?:(?:i|we)(?:['’]ll| will)|^will|let me)\s+(?:(?:just|first|quickly)\s+)?(?:be back|come back|get back|let you know|continue|confirm|check|ask|verify|see|call|find|look|search|think|talk)|^(?:checking|looking for|asking|calling|confirming)))(?!\p{L})/iu;
/** "Kesho nitaweka", "I'll do it tomorrow", but no "the rest I'll pay tomorrow" */
const LATER =
  '(?:kesho|baadaye|badae|jioni|asubuhi|mchana|tomorrow|later|tonight|in the (?:morning|evening|afternoon))';
const DOES_LATER = new RegExp(
  String.raw`^(?:${LATER}\s+)?(?:(?:ni?|tu)ta(?:i|li|zi|ya)?(?:fany|lip|wek|tum|rekod|andik|ingiz|maliz)(?!i?ia)\p{L}*|(?:i|we)(?:['’]ll| will) (?:do|pay|send|record|book|post|finish)(?: (?:it|this|that))?)(?:\s+${LATER})*\W*$`,
  'iu',
);

/** Does a clause wait, or tell what is done before or later? Its day is then none of the money's. */
export function putsOff(clause: string): boolean {
  const { says, rest } = readOpening(clause);
  return says === 'wait' || [PUTS_OFF, DOES_FIRST, DOES_LATER].some((test) => test.test(rest));
}
