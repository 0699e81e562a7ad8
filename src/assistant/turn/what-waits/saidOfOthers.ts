import { HAVE_NO_TRUCK } from '@/assistant/imports/cost-kinds/officeCosts';
import { importIn } from '@/assistant/imports/importState';
import { toldOfOthers, type WhatIsOpen } from '@/assistant/reading/left-out/toldOfOthers';
import { isWork, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { showAgain } from './openQuestion';

/** The days and figures of the payments and costs that are open; none where other lists are, whose lines are called by their days. */
function whatIsOpen(session: AssistantSession): WhatIsOpen {
  const slots = openDrafts(session);
  const files = (importIn(session)?.rows ?? []).map(({ file }) => file);
  // "Ile ya jana" may tell the day that nobody could read.
  const isUnclear =
    slots.some((slot) => isWork(slot) && slot !== 'expenseImport') || files.some(({ isUndated }) => isUndated);
  const drafts = JSON.stringify(slots.filter((slot) => !isWork(slot)).map((slot) => session[slot]));
  const written: readonly string[] = drafts.match(/\b20\d\d-\d\d-\d\d\b/g) ?? [];
  return {
    days: isUnclear ? [] : [...written, ...files.map(({ expenseDate }) => expenseDate)],
    figures: [
      ...(drafts.match(/(?<=:)\d+(?:\.\d+)?/g) ?? []).map(Number),
      ...files.flatMap(({ qty, unitPrice, total }) => [qty, unitPrice, total]),
    ],
    isSo: session.cashWithdrawDraft ? isOfOfficeAnyway : undefined,
  };
}

const IS_OF_OFFICE =
  /^(?:(?:hii|hiyo|it|this)\s+)?(?:ni|is|['’]s)\s+(?:[yzl]a\s+|for\s+|the\s+)*(?:ofisi|kampuni|office|company)(?:\s+tu)?$/i;

/** "Sio ya gari yoyote, ni ofisi", of what the office has cost */
const isOfOfficeAnyway = (clause: string) => {
  const said = clause.replace(/^\W+|\W+$/g, '');
  return said !== '' && (said.replace(HAVE_NO_TRUCK, '') === '' || IS_OF_OFFICE.test(said));
};

/**
 * "Hii ni nyingine, ile ya tarehe 25 ni tofauti": what is told of other payments and papers changes nothing of the open one, and
 * only the rest is heard.
 */
export async function answerBesideOthers(
  { words, session, options }: Turn,
  hear: (said: string, session: AssistantSession) => Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult | null> {
  const said = toldOfOthers(words, whatIsOpen(session));
  if (!said) return null;
  if (said.rest) return hear(said.rest, session);
  const again = await showAgain(createTurn(words, session, options));
  return again && { ...again, message: `Sawa, haibadilishi kitu hapa: "${said.told}".\n\n${again.message}` };
}
