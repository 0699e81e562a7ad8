import { partyNames } from '@/assistant/money/names/knownNames';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { tellTruckCost } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { amountChosen } from '@/assistant/money/slips/on-papers/slipDoubts';
import { readTwinAnswer } from '@/assistant/money/slips/on-papers/slipTwins';
import { recordTruckCost, saysWhoPaid } from '@/assistant/money/slips/paid-for/slipCosts';
import { orderedWith } from '@/assistant/money/slips/said-beside/orderOnSlips';
import { answersWhich, CHANGES, changes, choiceIn, openBatch } from '@/assistant/money/slips/which-slips/slipChoice';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { anywhere } from '../../language/phrases';
import { hasQuestionWord } from '../../language/questionTests';
import { withCorrectSpelling } from '../../language/spelling';
import type { Conversation } from '../../turn/conversation';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { answerFromWhere, answerSlips, payStandingCost } from './answerSlips';
import { saidOfSlips } from './saidOfSlips';
import type { SlipBatchItem } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import type { SlipBatchAction } from './slipFlows';
import { takeSlips } from './takeSlips';

const HANDS_OVER = anywhere('pakia slip');
const HOW_TO =
  'Gusa kitufe "Slip ya malipo" chini ya sehemu ya kuandika, kisha chagua picha au PDF — moja au nyingi. ' +
  'Kwenye kompyuta unaweza pia kuburuta faili hapa.';

/** "Cash wthdraw", "suplier topup": what chooses is misspelt as often as any other word. */
function wellSpelt(turn: Turn): Turn {
  const words = withCorrectSpelling(turn.words);
  return words === turn.words ? turn : createTurn(words, turn.session, turn.options);
}

export interface SlipConversation extends Conversation<unknown> {
  /**
   * Lays slips into the draft that is open, or into one that the user names beside them. Else a single one with a clear
   * purpose opens its draft, and all others wait for an answer what they were for.
   */
  takeSlips(
    slips: readonly SlipBatchItem[],
    turn: Turn,
    chosen?: SlipBatchAction | 'truck_cost',
  ): Promise<AssistantTurnResult>;
  /** "Hapana, ni cash withdraw": what is said of the slips that lie open; null for any other text. */
  chooseAgain(turn: Turn): Promise<AssistantTurnResult | null>;
}

export function slipConversation(drafts: SlipDrafts): SlipConversation {
  return {
    slot: 'slipBatchDraft',
    starts: ({ text }) => HANDS_OVER.test(text),
    changes: (_, turn) => choiceIn(drafts, turn) !== null || CHANGES.test(turn.words),
    continues(_, typed) {
      const turn = wellSpelt(typed);
      const { words, session } = turn;
      const batch = openBatch(session);
      return (
        words === '' ||
        readAnswer(words) !== null ||
        choiceIn(drafts, turn) !== null ||
        changes(turn) ||
        (batch !== null && (answersWhich(batch, turn) || amountChosen(batch, words) !== null)) ||
        tellTruckCost(batch?.items ?? [], turn, batch?.said) !== null ||
        (batch?.items.some(({ like }) => like) === true && readTwinAnswer(words) !== null)
      );
    },
    async answer(turn) {
      const batch = openBatch(turn.session);
      if (batch) return answerSlips(drafts, batch, wellSpelt(turn));
      return HANDS_OVER.test(turn.text) ? { message: HOW_TO, session: turn.session } : null;
    },
    /** "Lipa Ulinzi kutoka NMB", "kodi ya Esther Luhende", "toa kwenye salio lao" */
    async takes(turn) {
      const batch = openBatch(turn.session);
      if (!batch) return null;
      const names = await partyNames(turn);
      const fromWhere = await answerFromWhere(drafts, batch, turn);
      if (fromWhere) return fromWhere;
      if (saysWhoPaid(turn.words, batch.items, names)) return recordTruckCost(batch, turn);
      const standing = hasQuestionWord(turn.words) ? null : await payStandingCost(drafts, batch, turn);
      if (standing) return standing;
      const isOfOwner = namePlacesIn(turn.words, names.owner).length > 0;
      return movesOrPays(turn.words) || isOfOwner ? orderedWith(drafts, batch, turn) : null;
    },
    chooseAgain: (turn) => saidOfSlips(drafts, turn),
    takeSlips: (slips, turn, chosen) => takeSlips(drafts, slips, wellSpelt(turn), chosen),
  };
}
