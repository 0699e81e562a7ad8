import { QUESTIONS } from './said-with/questions';
import { STATES } from './said-with/states';
import { SUBJECTS } from './said-with/subjects';

/** What the words of a question or an order say, whatever language they are in. */
export const SAID_WITH = { ...SUBJECTS, ...STATES, ...QUESTIONS } as const;

export type Meaning = keyof typeof SAID_WITH;

export function isMeaning(said: string): said is Meaning {
  return Object.hasOwn(SAID_WITH, said);
}
