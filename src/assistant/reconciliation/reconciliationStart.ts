import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { mentionsPhrase, type Turn } from '../turn/turn';
import { isAutonomousPostGrant, isBankReconciliationCommand } from './reconciliationCommands';

/** Commands that people also use before they have uploaded a statement. */
const OF_A_STATEMENT = createPhraseRegex(
  'ilinganisha salio, linganisha salio, safisha duplicate, ruhusa yangu, post bank charge, post bank charges, ' +
    'karatasi ya malipo, mstari',
);

export function isReconciliationStart(turn: Turn): boolean {
  const { typedText, normalizedText } = turn;
  if (isQuestionMessage(typedText)) return false;
  if ([typedText, normalizedText].some((said) => isBankReconciliationCommand(said) || isAutonomousPostGrant(said)))
    return true;
  return mentionsPhrase(turn, OF_A_STATEMENT) && !isRecordViewRequest(turn);
}
