import { hasQuestionWord } from '../language/questionTests';
import { movesMoney } from '../reading/moneyVerbs';
import { asMeant } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readNote } from '../reading/readNote';
import { platesIn } from '../reading/readReplyPlate';
import { verbForms } from '../reading/verbStems';
import { wholeIn } from '../reading/wholeBalance';
import { namePlacesIn } from '../reading/wordAccount';
import type { PartyNames } from './knownNames';

const HAS_PAID = /\b(?:ka|(?:a|wa)me)lipa\b/i;
const PAYS = /lip|\bpa(?:y|id)|receiv|poke/i;
const NAMES_PART = /\b(?:nusu|robo|half|quarter)\b/i;
const NAMES_INVOICE = /\b[a-z]{1,6}-\d{2,}/i;

/** "HL-0382 imelipwa yote", "HL-0382 nusu NMB", "mteja amelipa HL-0382" */
export function paysWhole(words: string, names: PartyNames): boolean {
  const isPart = wholeIn(words) !== null || NAMES_PART.test(words);
  return (
    NAMES_INVOICE.test(words) &&
    (HAS_PAID.test(words) || (isPart && (PAYS.test(words) || namePlacesIn(words, names.account).length > 0)))
  );
}

const PAYS_FIRST = new RegExp(`^${verbForms('lip-, pay, hamish-, top.?up, withdraw')}\\s`, 'i');
/** "Lipa Gurudumu" lacks its amount: nobody wants to read a balance. */
export function paysSomebody(words: string, names: PartyNames): boolean {
  const isNamed = Object.values(names).some((each) => namePlacesIn(words, each).length > 0);
  return PAYS_FIRST.test(words) && (isNamed || platesIn(words).length > 0);
}

/** "Toa milioni CRDB" */
const NAMES_UNIT = /\b(?:elfu|laki|milioni)\b/i;

export function hasMoney(words: string): boolean {
  if (NAMES_UNIT.test(words) && movesMoney(words)) return true;
  return readNamedAmounts(words).some(({ value, isDoubtful }) => !isDoubtful && (value === null || value >= 100));
}

/** "Ongeza salio la PUMA kwa milioni nne …" asks for no balance. */
export function ordersMoney(words: string): boolean {
  const order = asMeant(words);
  const isMoved = movesMoney(order.split(/\s/)[0] ?? '') || (NAMES_INVOICE.test(order) && PAYS.test(order));
  return isMoved && !hasQuestionWord(order) && hasMoney(readNote(order).rest);
}
