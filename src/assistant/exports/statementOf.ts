import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';

import { hasQuestionWord } from '../language/questionTests';
import { readMessage } from '../requests/readMessage';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { createTurn, type Turn } from '../turn/turn';

const STATEMENT = /(?<!\p{L})statements?(?!\p{L})(?!\s+(?:[yz]a(?:o|ke)|(?:for|of)\s+(?:them|him|her))(?!\p{L}))/iu;
const OF_BANK = /(?<!\p{L})(?:bank|benki?|akaunti|accounts?)(?!\p{L})/iu;
const HAVE_ONE: readonly string[] = ['customer', 'supplier', 'bank'];

/** "Andaa statement yetu niwatumie", "send me our list": what we have of them, and not what they have sent */
const OUR_LIST = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:statements?|list|orodha|taarifa|ledger) (?:y|z)etu|our (?:own )?(?:statements?|list|ledger)
    )(?!\p{L})
  `,
  'iu',
);

/** "Niwatumie", "to send them": what is sent is a file. */
const GOES_TO_THEM = /(?<!\p{L})(?:\p{L}*(?:wa|m)(?:tumi|peleke|rudishi)\p{L}+|send|share|forward)(?!\p{L})/iu;

/** What we have of whoever has sent the list that lies open */
function oursOfOpen({
  customerInvoiceStatementDraft: list,
  expenseImport: costs,
}: AssistantSession): string | undefined {
  const [customer, supplier] = [fieldText(list?.customerLabel), costs?.isStatement && fieldText(costs.supplierLabel)];
  return customer ? `list ya invoice hazijalipwa za ${customer}` : supplier ? `list ya ${supplier}` : undefined;
}

/** "Toa statement ya pdf" names nobody: it is that of the customer, supplier or account that was spoken of, and no other. */
export async function withStatementOfWhom(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const ours = OUR_LIST.test(words) && options.token ? oursOfOpen(session) : undefined;
  if (ours && (await readMessage(turn)).names.length === 0) {
    const form = STATEMENT.test(words) && GOES_TO_THEM.test(words) ? ' pdf' : '';
    return createTurn(words.replace(OUR_LIST, `${ours}${form}`), session, options);
  }
  const { lastAsked } = session.conversationMemory;
  if (!lastAsked || !options.token || !STATEMENT.test(words) || OF_BANK.test(words)) return turn;
  if (hasQuestionWord(words) || isAnythingOpen(session)) return turn;
  const known = lastAsked.names.length > 0 ? lastAsked.names : (lastAsked.told?.names ?? []);
  const [party, another] = known.filter(({ kind }) => HAVE_ONE.includes(kind));
  const { names, plates, numbers } = await readMessage(turn);
  if (!party || another || names.length + plates.length + numbers.length > 0) return turn;
  return createTurn(words.replace(STATEMENT, `$& ya ${party.name}`), session, options);
}
