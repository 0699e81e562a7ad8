import { textWords } from '@/records/matching/mentions';

import type { ReadRequest } from './readRequest';

const HEARD = 'Sawa. Ukihitaji kingine, sema tu.';
const WRONG = 'Samahani. Sema tena unachotaka, kwa jina la mteja, lori au benki.';
/** To "Eleza tu unachotaka", which the app itself proposes. */
export const LISTENS = 'Nasikiliza. Andika unachotaka kwa maneno yako, kwa jina la mteja, lori au benki.';
/** "Nimeipata", "umekosea": what I or you have done. */
const DONE = /^(?:(?:ni|tu)(?:me|mesha|li)[a-z]{3,}|(?:u|m)me[a-z]{3,}|got|seen)$/;
const NOT_SO = /^(?:sio|siyo|si|not|wrong|ume(?:kosea|elewa).*)$/;
const SO = /^(?:sahihi|kweli|vizuri|safi|poa|hivyo|yenyewe|right|correct|good)$/;

/** Somebody tells how it is, and wants nothing: never another mail, and no place of a truck. */
export function remarkIn({ words, says, names, periods, left }: ReadRequest): string | null {
  const isAbout = names.length + periods.length === 0 && [...says].every((said) => said === 'that');
  if (!isAbout || words.includes('?')) return null;
  const said = textWords(words).map(({ word }) => word);
  const isTold = left.every((word) => DONE.test(word) || NOT_SO.test(word) || SO.test(word));
  if (!isTold || !(left.length > 0 || said.some((word) => DONE.test(word)))) return null;
  return said.some((word) => NOT_SO.test(word)) ? WRONG : HEARD;
}
