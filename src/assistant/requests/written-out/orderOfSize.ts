import { wrapped } from '@/core/text/wrapped';
import type { OtherWords } from './otherWords';

const LARGE = 'kubwa|juu|sana|largest|biggest|highest|most|high|big|large';
const SMALL = 'ndogo|chini|kidogo|smallest|lowest|least|low|small';
const TO = '(?:kwenda|kuja|kushuka|kupanda|hadi|mpaka|to|down to|up to)';
/** "… awe juu", "… iwe ya kwanza", "… mwanzoni", "… on top" */
const STANDS_FIRST = wrapped`
  (?:(?:a|i|zi|wa|li|ya)we\s+)?(?:juu|mwanzoni|kwanza|[wyzl]a\s+(?:kwanza|juu)|(?:on|at the) top|first)
`;
const OF_THOSE = '(?:[ywzl]a\\s+|the\\s+)?';
const SORTED = wrapped`
  (?:(?:na|halafu|kisha|and|then)\s+)?
  (?:(?:(?:u|i|zi|wa|ya)?pang\p{L}*|wek[ae]|sort(?:ed)?|order(?:ed)?|arranged?|put|anza)\s+)?
  (?:(?:them|it|hizo|hiyo|upya|vizuri|na|kwa|kutoka|kuanzia|from|by|the)\s+)*
`;

const inOrder = (first: string, last: string) =>
  new RegExp(
    wrapped`
      (?<!\p{L})${SORTED}(?:
        ${OF_THOSE}(?:${first})\s+${TO}\s+${OF_THOSE}(?:${last})|
        ${OF_THOSE}(?:(?:ana|ina|wana|zina)ye\p{L}+\s+|mwenye\s+(?:deni|madeni|salio)\s+)?(?:${first})\s+${STANDS_FIRST}
      )(?!\p{L})
    `,
    'giu',
  );

/** "Panga kubwa kwenda ndogo", "mwenye deni kubwa awe wa kwanza": an order of sorting, whose ends are no places. */
export const ORDER_OF_SIZE: readonly OtherWords[] = [
  [inOrder(LARGE, SMALL), 'kubwa zaidi'],
  [inOrder(SMALL, LARGE), 'ndogo zaidi'],
];
