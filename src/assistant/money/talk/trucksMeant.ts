import type { JsonRecord } from '@/core/json/jsonRecord';

import { withWholePlates } from '../../lists/wholePlates';
import { exceptionsFirst } from '../../reading/leavesOut';
import type { Turn } from '../../turn/turn';

const PLATE = String.raw`T ?\d{3} ?[A-Z]{3}`;
const NO_AMOUNT = String.raw`(?![\d.,]*\d|\s*(?:k|m|elfu|laki|mil\p{L}*|tzs|usd)\b)`;
/** "La pili si T 537 DPK. Ni T 632 DFU", "sio T 160 DXJ ni T 928 DVC" */
const NOT_THIS_BUT = new RegExp(
  String.raw`(?:(?<=^|[,.;]\s*)(?:\p{L}+\s+){1,5})?(?<!\p{L})(?:sio|siyo|si|not)\s+(${PLATE})[\s,.;]+(?:(?:ni|iwe|bali|but|it['’]?s|it is)\s+)+(?=(T)? ?\d{3}${NO_AMOUNT})`,
  'iu',
);
const withTrucksOut = exceptionsFirst(PLATE, 'ondoa');
/** "Sold T 783 DXA last month, take it out" */
const REASON_BEFORE = /(?<=^|[,.;]\s*)(?:[\p{L}’']+\s+){1,3}(?=ondoa T )/u;
/** "Toa 321", "aah 748 halijapita Rusumo", but not "321,000" or "kiasi 321" */
const ONLY_FIGURES = new RegExp(
  String.raw`(?<=(?:^|\s)(?:i?to[ae]|i?ondo[ae]|remove|drop|exclude|skip|(?:take|leave)\s+out|without|bila|isipokuwa|sio|siyo|not|for|kwa|(?:lori|gari|truck)(?:\s+la)?)\s+)\d{3}${NO_AMOUNT}|(?<![\p{L}\d.,]|(?:^|\s)(?:[a-z]|\d+|kiasi|amount|weka|iwe|fanya|ni|to|hadi|mpaka|elfu|laki|milioni|tzs|usd|invoice|no)\s)\d{3}(?=\s+(?!(?:tu|only|kila|each|per|kwa|badala)\b)\p{L}{2})${NO_AMOUNT}`,
  'giu',
);
/** "Only 403", "281 na 403 tu": of several trucks */
const ONLY_ONE = new RegExp(
  String.raw`(?<=(?:^|[\s,])(?:only|just)\s+)\d{3}(?!\d)${NO_AMOUNT}|(?<=^\W*(?:ni\s+)?)\d{3}(?=\s+(?:tu|only|pekee)(?!\p{L}))`,
  'giu',
);
const EACH_PLATE = /\bT (\d{3}) [A-Z]{3}\b/g;

/** A reply with the trucks of a draft as the records write them, and with one that takes the place of another. */
export function withTrucksMeant(reply: string, draft: JsonRecord): string {
  const plates = new Map([...JSON.stringify(draft).matchAll(EACH_PLATE)].map(([plate, figures]) => [figures, plate]));
  const plateOf = (figures: string) => plates.get(figures) ?? figures;
  return plates.size === 0
    ? reply
    : withTrucksOut(
        (plates.size > 1 ? reply.replace(ONLY_ONE, plateOf) : reply)
          .replace(ONLY_FIGURES, plateOf)
          .replace(
            NOT_THIS_BUT,
            (_, plate: string, letter?: string) => `badala ya ${plate} iwe ${letter ? '' : 'lori '}`,
          ),
      ).replace(REASON_BEFORE, '');
}

const OF_TRUCK = new RegExp(
  String.raw`(?<!\p{L})(?:[yl]a|gari|lori|truck)\s+\d{3}(?!\d)${NO_AMOUNT}(?:\s?\p{L}{3}(?!\p{L}))?`,
  'giu',
);

/** "Mafuta ya 403" is for that truck, where the company has one, and no amount. */
export async function withTruckNamed(turn: Turn): Promise<Turn> {
  const said = turn.words.match(OF_TRUCK) ?? [];
  const whole = await Promise.all(said.map((each) => withWholePlates(each, turn.options.token)));
  const named = (text: string) => said.reduce((words, each, at) => words.replace(each, whole[at] ?? each), text);
  return said.length > 0 ? { ...turn, words: named(turn.words), text: named(turn.text) } : turn;
}
