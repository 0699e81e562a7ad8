import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import { isFirm, isStaff } from '../question-frame/namedInTale';
import { readPart } from '../readMessage';
import { any, WORD, whole } from './asking';

const TOLD_BY = new RegExp(
  String.raw`^\W*(?:${WORD}\s+){1,5}?(?:${whole(
    `${any('ame, ali, ana, ka, wame, wali, wana')}${any('ni, tu, ')}${any('ambia, sema, eleza, julisha, taarifu, kumbusha')}`,
    String.raw`${any('says?, said, tells, told, thinks?, reminded, mentioned')}(?:\s+${any('me, us')})?`,
  )})(?:\s+${any('kuwa, kwamba, eti, that')})?\s+`,
  'iu',
);

/** "Nilikuwa naongea na Elisha kuhusu …", "I was talking to Grace about …" */
const TALKED_WITH = new RegExp(
  wrapped`
    ^(\W*(?:(?:leo|jana|juzi|asubuhi|sasa hivi|today|yesterday|this morning)\s+)*(?:
      (?:(?:nili|tuli)kuwa\s+)?(?:ni|tu)?(?:li|me(?:toka ku)?|na)(?:ongea|zungumza|kutana|wasiliana)|
      (?:i|we)(?:\s+(?:was|were|have|had|just|been))*\s+(?:talk|spok|speak|met)\p{L}*
    ))\s+(?:na|to|with)\s+(?:${WORD}\s+){1,2}?(?=(?:kuhusu|juu\s+ya|about)\s)
  `,
  'iu',
);

/** "Tumempa ngapi?", "gari yake iko wapi?", "how much did he get?" */
const OF_THAT_ONE = new RegExp(
  whole(
    String.raw`h?a(?:na|me|li|ta|ja)\p{L}{2,}`,
    String.raw`tu(?:li|me(?:sha)?|na|ta)m(?:w|(?=[b-df-hj-np-tv-z]))\p{L}{3,}`,
    any('yake, wake, zake, lake, kwake, naye, he, his, him, she, her'),
  ),
  'iu',
);

/**
 * "Baraka ameniambia kuna maombi …, ni mangapi?": who has told it is none of those who are asked about. Null where nobody is
 * named for it, or a firm, which speaks of its own affairs.
 */
export async function withoutTeller(turn: Turn): Promise<string | null> {
  const [told] = TOLD_BY.exec(turn.words) ?? [];
  if (!told) return null;
  const { names, plates } = await readPart(turn, told);
  if (names.length === 0 || plates.length > 0 || names.some(isFirm)) return null;
  const rest = turn.words.slice(told.length);
  const other = await readPart(turn, rest);
  // "Fungo anasema hajalipwa posho, tumempa ngapi?" is about him.
  return OF_THAT_ONE.test(rest) && other.names.length + other.plates.length === 0 ? null : rest;
}

/** A colleague who has told it, or with whom somebody has talked about it, is none of those who are asked about. */
export async function withoutColleague(turn: Turn): Promise<string> {
  const { words } = turn;
  const isStaffAlone = async (part: string) => {
    const { names } = await readPart(turn, part);
    return names.length > 0 && names.every(isStaff);
  };
  const [talked] = TALKED_WITH.exec(words) ?? [];
  if (talked) return (await isStaffAlone(talked)) ? words.replace(TALKED_WITH, '$1 ') : words;
  const [told = ''] = TOLD_BY.exec(words) ?? [];
  const rest = words.slice(told.length);
  const isAskedOfOthers = told !== '' && hasQuestionWord(rest) && !OF_THAT_ONE.test(rest);
  return isAskedOfOthers && (await isStaffAlone(told)) ? rest : words;
}
