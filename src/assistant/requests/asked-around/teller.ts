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

/**
 * "Baraka ameniambia kuna maombi …, ni mangapi?": who has told it is none of those who are asked about. Null where nobody is
 * named for it, or a firm, which speaks of its own affairs.
 */
export async function withoutTeller(turn: Turn): Promise<string | null> {
  const [told = ''] = TOLD_BY.exec(turn.words) ?? [];
  const { names, plates } = await readPart(turn, told);
  return names.length > 0 && plates.length === 0 && !names.some(isFirm) ? turn.words.slice(told.length) : null;
}
