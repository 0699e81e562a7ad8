import { hasQuestionWord } from '@/assistant/language/questionTests';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { confirmOrRun } from '@/assistant/requests/answerRequest';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

/** "Agiza matairi 6", "nataka kuagiza …", "order 6 tyres", but not "order 5 za mwisho" or "tumeagiza", which asks or tells it */
const ORDERS = new RegExp(
  wrapped`
    ^\W*(?:(?:naomba|nataka|tunataka|nahitaji|hebu|tafadhali|please|sasa|i want to|we need to)\s+)*(?:
      (?:ku|tu|u|ni|uni)?agiz(?:a|e|ie)|
      (?:place|make) an order|
      order(?=\s+(?:\d+|some|more|new)\s+(?!(?:z|amba|hazi|that|which|were|are|from|of)))
    )(?!\p{L})
  `,
  'iu',
);
const NOT_ORDERED = 'Sijaagiza kitu: order mpya unaiweka mwenyewe kwenye Stock orders.';

/** What is kept in the store, or somebody who sells it. */
const isOfStore = ({ says, names }: ReadRequest) =>
  says.has('tyres') ||
  says.has('spares') ||
  names.some(({ meant }) => meant.some(({ kind }) => kind === 'item' || kind === 'supplier'));

/** "Agiza matairi 6 kwa Kibaha Tyre Centre": orders are placed in their module, which is opened for it. */
export async function openToOrder(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isOrder = ORDERS.test(words) && !hasQuestionWord(words) && !hasMoney(words);
  if (!options.token || !isOrder || isAnythingOpen(session) || !isOfStore(await readMessage(turn))) return null;
  const opened = await confirmOrRun({ kind: 'navigate_module', moduleId: 'stock-orders', hint: 'create_row' }, turn);
  return { ...opened, message: `${NOT_ORDERED} ${opened.message}` };
}
