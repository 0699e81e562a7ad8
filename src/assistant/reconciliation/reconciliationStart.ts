import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { says, type Turn } from '../turn/turn';
import { isAutonomousPostGrant, isBankReconciliationCommand } from './reconciliationCommands';

/** Commands that people also use before they have uploaded a statement. */
const OF_A_STATEMENT = anywhere(
  'ilinganisha salio, linganisha salio, safisha duplicate, ruhusa yangu, post bank charge, post bank charges, ' +
    'karatasi ya malipo, mstari',
);

export function startsReconciliation(turn: Turn): boolean {
  const { words, text } = turn;
  if (hasQuestionWord(words)) return false;
  if ([words, text].some((said) => isBankReconciliationCommand(said) || isAutonomousPostGrant(said))) return true;
  return says(turn, OF_A_STATEMENT) && !asksForRecords(turn);
}
