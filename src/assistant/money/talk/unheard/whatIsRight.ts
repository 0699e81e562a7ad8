/*
 * Answers a reply that calls part of a draft wrong. One wrong field is taken out and the
 * conversation goes on without it; otherwise the reply is stored with the draft and the user is
 * asked what is right.
 */
import { WHAT_IS_RIGHT } from '@/assistant/money/talk/heldDrafts';
import { AS_IT_WAS, exampleOf } from '@/assistant/money/talk/moneyTexts';
import { withoutField, wrongFieldChips, wrongFieldsIn } from '@/assistant/money/talk/names-notes/wrongFields';
import { type OpenReply, type ReplySteps, saying } from '@/assistant/money/talk/replySteps';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';

/** Of the one field that is called wrong, another value is asked for; else which field it is. */
export async function askWhatIsRight<Draft extends JsonRecord>(
  { open, turn, words: said }: OpenReply<Draft>,
  { kind, drafts, goOn }: ReplySteps<Draft>,
): Promise<AssistantTurnResult> {
  const [wrong, another] = wrongFieldsIn(said, open.draft);
  // Two wrong fields, or none, give null here: it would be unclear which value to ask for.
  const anew = wrong && !another ? await goOn(withoutField(open.draft, wrong), saying(turn), open) : null;
  if (anew && drafts.openIn(anew.session)?.isWaiting === false) return anew;
  // What was said moves to the end even if it was there before: `stillWrong` takes the last entry
  // for what was called wrong.
  const unheard = [...(open.unheard ?? []).filter((text) => text !== said), said];
  // Built on `open`, not on `anew`, so the draft keeps the field's old value.
  const asking = { ...open, asked: WHAT_IS_RIGHT, isWaiting: false, unheard };
  return {
    message: `Umesema "${said}", lakini sijui iwe nini badala yake. Taja kilicho sahihi, mfano ${exampleOf(kind)}, au gusa kisicho sahihi. Kama hakuna cha kubadilisha, andika "${AS_IT_WAS}".`,
    session: drafts.holding(turn.session, asking),
    suggestions: [AS_IT_WAS, ...wrongFieldChips(open.draft), 'ghairi'],
  };
}
