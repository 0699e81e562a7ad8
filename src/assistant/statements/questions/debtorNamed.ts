import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Meaning } from '@/assistant/requests/meanings';
import { readMessage } from '@/assistant/requests/readMessage';
import { openStatement } from '@/assistant/statements/statementDraft';
import { createTurn, type Turn } from '@/assistant/turn/turn';
import { asksWhatTheyOwe } from './statementQuestions';

/** "Wamelipa ngapi mwezi huu?", "ipi haijalipwa?", "what have they paid" */
const OF_THEM =
  /(?<!\p{L})(?:wa(?:me|li|na|ta)\p{L}{3,}|wana|hawa(?:ja|ku)\p{L}{3,}|they|their|them|wao|[yz]ao|[iz]i?pi|which (?:ones?|of these))(?!\p{L})/iu;
/** "Malipo yao ya Novemba" asks for them without a question. */
const THEIRS = /(?<!\p{L})(?:[yz]ao|their)(?!\p{L})/iu;
const OF_MONEY: readonly Meaning[] = ['invoices', 'paid', 'received', 'payments', 'unpaid', 'owed', 'debt', 'noDebt'];
/** It asks for all customers, or for others than those. */
const OF_OTHERS: readonly Meaning[] = ['who', 'customers', 'suppliers', 'staff', 'drivers', 'owners', 'expenses'];

async function asksOfThem(turn: Turn): Promise<boolean> {
  const isAsked = hasQuestionWord(turn.words) || turn.words.includes('?') || THEIRS.test(turn.words);
  if (!OF_THEM.test(turn.words) || !isAsked) return false;
  const { says, names, plates, numbers, left } = await readMessage(turn);
  return (
    names.length + plates.length + numbers.length + left.length === 0 &&
    OF_MONEY.some((meaning) => says.has(meaning)) &&
    !OF_OTHERS.some((meaning) => says.has(meaning))
  );
}

/** "Wamebaki na deni gani?", below a list that doesn't tell: the books do, of whoever has sent it. */
export async function withDebtorNamed(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const open = openStatement(session);
  if (!open) return turn;
  if (asksWhatTheyOwe(words)) return createTurn(`${open.customerLabel} wanadaiwa kiasi gani?`, session, options);
  return (await asksOfThem(turn)) ? createTurn(`${open.customerLabel} ${words}`, session, options) : turn;
}
