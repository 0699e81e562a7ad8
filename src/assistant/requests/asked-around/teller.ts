import type { Turn } from '../../turn/turn';
import { isFirm } from '../question-frame/namedInTale';
import { readPart } from '../readMessage';
import { any, WORD, whole } from './asking';

const TOLD_BY = new RegExp(
  String.raw`^\W*(?:${WORD}\s+){1,5}?(?:${whole(
    `${any('ame, ali, ana, ka, wame, wali, wana')}${any('ni, tu, ')}${any('ambia, sema, eleza, julisha, taarifu, kumbusha')}`,
    String.raw`${any('says?, said, tells, told, thinks?, reminded, mentioned')}(?:\s+${any('me, us')})?`,
  )})(?:\s+${any('kuwa, kwamba, eti, that')})?\s+`,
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
  const [told = ''] = TOLD_BY.exec(turn.words) ?? [];
  const { names, plates } = await readPart(turn, told);
  if (names.length === 0 || plates.length > 0 || names.some(isFirm)) return null;
  const rest = turn.words.slice(told.length);
  const other = await readPart(turn, rest);
  // "Fungo anasema hajalipwa posho, tumempa ngapi?" is about him.
  return OF_THAT_ONE.test(rest) && other.names.length + other.plates.length === 0 ? null : rest;
}
