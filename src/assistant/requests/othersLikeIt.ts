/*
 * Turns a question for the others, asked below an answer with exactly one plate, into one about
 * all trucks in the named states; whatever does not fit gives undefined.
 */
import { choicesIn } from '../answers/records/tellRecords';
import { findAnswer } from './question-frame/findAnswer';
import { CHOOSES, type Step } from './talkBefore';

/** "Nyingine zisizo na dereva ni zipi?" below one truck: all that are so. */
export const othersLikeIt: Step = ({ read, before, subject, isNamed }) => {
  const states = subject.filter((said) => said !== 'others' && said !== 'trucks');
  const choices: readonly string[] = [...CHOOSES, ...choicesIn('trucks').flat()];
  // The length is checked too, since every() is true for an empty list.
  const areStates = states.length > 0 && states.every((said) => choices.includes(said));
  if (!subject.includes('others') || !areStates || isNamed || before.plates.length !== 1) return undefined;
  const whole = { ...read, pointsBack: false, says: new Set(['trucks', 'which', ...states] as const) };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};
