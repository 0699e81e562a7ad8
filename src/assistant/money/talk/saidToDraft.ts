import { asItShallBe } from '@/assistant/money/draft-changes/corrections';
import { withMillionsMeant, withoutAmountShown } from '@/assistant/money/draft-changes/shareOfAmount';
import { withoutSameAgain } from '@/assistant/money/talk/changes-nothing/asItIs';
import { withSomeHeldBack, withTrucksMeant } from '@/assistant/money/talk/names-notes/trucksMeant';
import { withoutTerm } from '@/assistant/reading/left-out/leavesOut';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import type { Turn } from '../../turn/turn';
import { withRateMeant } from '../slips/slipsOfDraft';
import type { Open } from './heldDrafts';

/** "Oh no, Kibaha Tyre" says no more than "no, …". */
const SIGHS = /^(?:(?:o+h+|a+h+|oops|a+i|eh|au)[\s,.!]+)+(?=(?:no|hapana)(?!\p{L}))/iu;

/** "Leave that one. Yes for 221": what was asked about in between */
const LEAVES_OTHER = new RegExp(
  wrapped`
    ^(?:(?:ok|okay|sawa)[\s,.]+)?(?:leave|skip|forget|acha|ruka|achana na)\s+(?:that|the other|hiyo|hilo|ile)
    (?:\s+(?:one|nyingine))?\s*[,.;]\s*(?=(?:yes|ndiy?o)(?!\p{L}))
  `,
  'iu',
);
/** "Yes, save the first one": what was summed up before */
const THE_FIRST =
  /(?<=(?:yes|ndiy?o)(?!\p{L}).*)\s+(?:(?:the )?(?:first|earlier) one|(?:ile )?ya (?:kwanza|awali))\W*$/iu;
/** Behind another answer, a yes only brings the summary back. */
const withoutOtherOne = (words: string) => words.replace(LEAVES_OTHER, '').replace(THE_FIRST, '');

export function reworded(turn: Turn, change: (words: string) => string): Turn {
  return { ...turn, words: change(turn.words), text: change(turn.text) };
}

/** A message as it was typed, with the trucks and the millions of the open draft that it only touches. */
export function saidToDraft(asked: Turn, open: Open<JsonRecord> | null): Turn {
  if (!open) return asked;
  const { draft, papers } = open;
  const left = withoutSameAgain(asked.words, open);
  const isSameAgain = left !== asked.words && readAnswer(left) !== 'yes';
  // Below what else was said, a yes brings the summary back.
  const turn = isSameAgain ? { ...asked, session: { ...asked.session, isSummaryPast: true } } : asked;
  return reworded(turn, (heard) => {
    const typed = withoutSameAgain(heard, open);
    const said = asItShallBe(typed.replace(SIGHS, ''));
    const words = asked.session.isSummaryPast ? withoutOtherOne(said) : said;
    const named = withTrucksMeant(withRateMeant(words, draft, papers), draft);
    const whole = withoutTerm(withSomeHeldBack(named, draft));
    return withoutAmountShown(withMillionsMeant(whole, draft), draft);
  });
}
