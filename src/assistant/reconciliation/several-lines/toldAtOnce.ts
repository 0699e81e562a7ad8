import { truckCorrected } from '@/assistant/reconciliation/line-fixes/ownSheet';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { driversTold } from './driversTold';
import { amountsListed } from './toldOfEach';

/** What one message tells of several lines, or puts right on one, as commands with the numbers of their lines. */
export function toldAtOnce(words: string, draft: BankReconDraft): readonly string[] {
  const truck = truckCorrected(words, draft);
  if (truck) return [truck];
  const ofDrivers = driversTold(words, draft);
  if (ofDrivers) return [...ofDrivers.commands, ...(ofDrivers.rest ? [ofDrivers.rest] : [])];
  return amountsListed(words, openLines(draft), draft);
}
