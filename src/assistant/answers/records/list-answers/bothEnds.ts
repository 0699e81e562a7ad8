import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';

const saysAll = ({ says }: AskedRecords, ...words: readonly string[]) =>
  words.every((word) => says.some((said) => said === word));

/** "Tano za juu na tano za mwisho", "which made us most, and which lost?": the top of a ranking, and its other end. */
export function tellBothEnds(tell: TellRecords): TellRecords {
  return async (token, asked) => {
    if (!saysAll(asked, 'most', 'least') && !saysAll(asked, 'most', 'profit', 'loss')) return tell(token, asked);
    const says = asked.says.filter((said) => said !== 'least' && said !== 'loss');
    const top = await tell(token, { ...asked, says });
    const end = await tell(token, { ...asked, says: says.map((said) => (said === 'most' ? 'least' : said)) });
    return {
      ...top,
      message: `${top.message}\n\n${end.message}`,
      beside: [...(top.beside ?? []), ...(end.behind ? [end.behind] : [])],
      told: undefined,
    };
  };
}
