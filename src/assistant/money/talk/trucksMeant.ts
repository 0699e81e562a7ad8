import type { JsonRecord } from '@/core/json/jsonRecord';

import { exceptionsFirst } from '../../reading/leavesOut';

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
const EACH_PLATE = /\bT (\d{3}) [A-Z]{3}\b/g;

/** A reply with the trucks of a draft as the records write them, and with one that takes the place of another. */
export function withTrucksMeant(reply: string, draft: JsonRecord): string {
  const plates = new Map([...JSON.stringify(draft).matchAll(EACH_PLATE)].map(([plate, figures]) => [figures, plate]));
  return plates.size === 0
    ? reply
    : withTrucksOut(
        reply
          .replace(ONLY_FIGURES, (figures) => plates.get(figures) ?? figures)
          .replace(
            NOT_THIS_BUT,
            (_, plate: string, letter?: string) => `badala ya ${plate} iwe ${letter ? '' : 'lori '}`,
          ),
      ).replace(REASON_BEFORE, '');
}
