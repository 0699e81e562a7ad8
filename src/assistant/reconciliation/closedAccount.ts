import { fieldText } from '@/core/json/jsonRecord';

import { onlyRecord } from '../imports/told/partsOfLine';
import { loadBanks } from '../lists/moneyLists';
import { findAccount } from '../money/accounts';
import { readRecordNames } from '../money/order-frame/recordNames';
import { readAnswer } from '../reading/readAnswer';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { factsIn } from '../uploads/told/factsIn';
import { type Answering, holding } from './heard';
import { sumUpAgain, wantsLines } from './postMissing';
import { isBankReconPostCommand, isPostNamedCommand, ordersAll, SUM_UP } from './reconciliationCommands';
import { apart } from './reconciliationReport';
import { type BankReconDraft, type BankReconLineFix, findingKey } from './reconciliationTypes';

/** Money still reaches such an account, and the company books nothing there any more. */
export const CLOSED =
  '⚠️ Akaunti hii imefungwa kwenye vitabu, kwa hiyo siweki kitu humo. Mistari yake iwekwe kwenye akaunti gani? Sema mfano "weka kwenye operations".';

export async function isClosed(accountId: string, token: string): Promise<boolean> {
  const account = (await loadBanks(token)).find(({ id }) => fieldText(id) === accountId);
  return account?.status === 'inactive';
}

/** "Post zote", before anybody has said where. */
export const askWhereToBook: Answering = ({ command, draft, turn }) => {
  const isOrder =
    [wantsLines(command, draft), ordersAll(command), isBankReconPostCommand(command)].includes(true) ||
    isPostNamedCommand(turn.words) ||
    command === SUM_UP ||
    readAnswer(command) === 'yes';
  if (!draft.isClosed || !isOrder) return null;
  // Where its money went is the likeliest answer.
  const names = new Set(draft.findings.flatMap(({ transfer }) => transfer?.label.split(' · ').at(-1) ?? []));
  return {
    message: CLOSED,
    session: holding(turn, draft),
    suggestions: [...names].map((name) => `Weka kwenye ${name}`),
  };
};

/**
 * "Hela yote imehamia operations, weka huko": the lines of a closed account are booked on the one that is named, on the day on which
 * their money reached it. What has moved it there is no payment then.
 */
export async function bookElsewhere(turn: Turn, draft: BankReconDraft): Promise<AssistantTurnResult | null> {
  if (!draft.isClosed || turn.words.includes('?')) return null;
  const { facts } = factsIn(turn.words, await readRecordNames(turn), []);
  const named = facts.flatMap((fact) =>
    fact.is === 'party' && !fact.isDenied && fact.named.account ? [fact.named.account.records] : [],
  );
  const record = onlyRecord(named);
  const account = record && findAccount([record.row], '');
  if (!account || account.id === draft.accountId || account.currency !== draft.currency) return null;
  const moved = draft.findings.filter(({ transfer }) => transfer?.id === account.id);
  const day = moved.at(-1)?.bankLine?.date;
  const ignored = moved.map((finding): [string, BankReconLineFix] => [
    findingKey(finding),
    { lineIndex: finding.bankLine?.number ?? 0, kind: 'ignored' },
  ]);
  const { isClosed: _, ...open } = draft;
  const next: BankReconDraft = {
    ...open,
    ...{ accountId: account.id, accountLabel: account.label },
    uploadedLines: draft.uploadedLines.map((line) => ({ ...line, date: day ?? line.date })),
    said: { ...draft.said, ...Object.fromEntries(ignored) },
    leftOut: [...(draft.leftOut ?? []), ...moved],
  };
  const summary = await sumUpAgain(next, turn);
  return { ...summary, message: apart(`🏦 Mistari inawekwa kwenye ${account.label}.`, summary.message) };
}
