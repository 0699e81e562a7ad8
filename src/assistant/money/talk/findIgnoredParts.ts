import type { JsonRecord } from '@/core/json/jsonRecord';
import { findNameRanges, type UnexplainedText } from '../../reading/findUnexplainedWords';
import { removePoliteWords } from '../../reading/removePoliteWords';
import type { Turn } from '../../turn/turn';
import { knownNames, loadPartyNames } from '../knownNames';
import type { MoneyTextReader } from '../moneyTextReader';

interface OfOrder<Draft> {
  readonly turn: Turn;
  readonly draft: Draft;
}

/** The parts of a message that its order has ignored. */
export async function findIgnoredParts<Draft extends JsonRecord>(
  readings: MoneyTextReader<Draft>,
  message: string,
  { turn, draft }: OfOrder<Draft>,
): Promise<readonly UnexplainedText[]> {
  const clauses = readings.passesOver(removePoliteWords(message), turn.typedText, draft);
  const order = turn.typedText.toLowerCase();
  const isWhole = (message.toLowerCase().match(/\p{L}{3,}/gu) ?? []).every((word) => order.includes(word));
  if (isWhole) return clauses;
  const { account, supplier } = await loadPartyNames(turn);
  // In "Kibaha wana 4m, hamishia Gurudumu 1.5m" (Kibaha have 4m, transfer 1.5m to Gurudumu), Kibaha may have to pay.
  const parties = [account, supplier].flatMap((known) =>
    findNameRanges(message, known).map(({ from, to }) => message.slice(from, to)),
  );
  const isMissing = (name: string) =>
    ![turn.typedText, ...clauses.map(({ text }) => text)].some((text) =>
      text.toLowerCase().includes(name.toLowerCase()),
    ) && readings.leaves(name, draft).length > 0;
  const missing = [...new Set(parties.filter(isMissing))].map((text) => ({
    text,
    mayChangeMeaning: true,
    canBeNote: false,
  }));
  return [...(await markImportantNames(readings, clauses, { turn, draft })), ...missing];
}

/**
 * Ignored words are important if they name somebody who isn't in the draft. An account or a supplier is never just a
 * remark.
 */
export async function markImportantNames<Draft extends JsonRecord>(
  readings: MoneyTextReader<Draft>,
  left: readonly UnexplainedText[],
  { turn, draft }: OfOrder<Draft>,
): Promise<readonly UnexplainedText[]> {
  if (left.length === 0) return left;
  const [names, { account, supplier }] = await Promise.all([knownNames(turn), loadPartyNames(turn)]);
  const namesOther = ({ text }: UnexplainedText, known: ReadonlySet<string>) =>
    findNameRanges(text, known).some(({ from, to }) => readings.leaves(text.slice(from, to), draft).length > 0);
  return left.map((each) => {
    if (!namesOther(each, names)) return each;
    const isParty = [account, supplier].some((known) => namesOther(each, known));
    return { ...each, mayChangeMeaning: true, isTold: isParty ? undefined : each.isTold };
  });
}
