import { hasQuestionWord } from '../language/questionTests';
import { readMessage } from '../requests/readMessage';
import { isAnythingOpen } from '../turn/draftSlots';
import { createTurn, type Turn } from '../turn/turn';

const STATEMENT = /(?<!\p{L})statements?(?!\p{L})(?!\s+(?:[yz]a(?:o|ke)|(?:for|of)\s+(?:them|him|her))(?!\p{L}))/iu;
const OF_BANK = /(?<!\p{L})(?:bank|benki?|akaunti|accounts?)(?!\p{L})/iu;
const HAVE_ONE: readonly string[] = ['customer', 'supplier', 'bank'];

/** "Toa statement ya pdf" names nobody: it is that of the customer, supplier or account that was spoken of, and no other. */
export async function withStatementOfWhom(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const { lastAsked } = session.conversationMemory;
  if (!lastAsked || !options.token || !STATEMENT.test(words) || OF_BANK.test(words)) return turn;
  if (hasQuestionWord(words) || isAnythingOpen(session)) return turn;
  const known = lastAsked.names.length > 0 ? lastAsked.names : (lastAsked.told?.names ?? []);
  const [party, another] = known.filter(({ kind }) => HAVE_ONE.includes(kind));
  const { names, plates, numbers } = await readMessage(turn);
  if (!party || another || names.length + plates.length + numbers.length > 0) return turn;
  return createTurn(words.replace(STATEMENT, `$& ya ${party.name}`), session, options);
}
