import { createTurn, type Turn } from '../turn/turn';
import { openStatement } from './statementDraft';
import { asksWhatTheyOwe } from './statementQuestions';

/** "Wamebaki na deni gani?", below a list that doesn't tell: the books do, of whoever has sent it. */
export function withDebtorNamed(turn: Turn): Turn {
  const { words, session, options } = turn;
  const open = openStatement(session);
  return open && asksWhatTheyOwe(words)
    ? createTurn(`${open.customerLabel} wanadaiwa kiasi gani?`, session, options)
    : turn;
}
