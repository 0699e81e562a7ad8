import { changesAmount, clearsNote, withoutChangeWord } from '@/assistant/money/draft-changes/corrections';
import { namesShare } from '@/assistant/money/draft-changes/shareOfAmount';
import { asksOfPaid } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { asksToNote } from '@/assistant/money/talk/names-notes/notedReply';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { beginsWithCommand, beginsWithRequest } from '../../language/commandWords';
import { atStart, tidy, wholly } from '../../language/phrases';
import { hasQuestionWord, namesSeveral } from '../../language/questionTests';
import { withAmountLast } from '../../reading/moneyWords';
import { verbForms } from '../../reading/verbStems';
import type { Turn } from '../../turn/turn';
import type { MoneyKind } from '../moneyKind';
import { A_NAME, type Open, WHAT_IS_RIGHT } from './heldDrafts';
import { reworded } from './saidToDraft';

/** Tells by its words alone what a message is to a kind of money. */
export interface MessageTests<Draft> {
  /** The turn as it starts a draft, if it does. */
  startOf(turn: Turn): Turn | null;
  /** Does it begin like a change of the open draft? */
  changes(open: Open<Draft> | null, turn: Turn): boolean;
  /** Is it a reply to the open draft? */
  replies(open: Open<Draft>, turn: Turn): boolean;
  /** "Lipa nusu NMB" goes on with the payment that is open: without an amount, it is no order of its own. */
  withoutOwnVerb(turn: Turn): string;
}

export function messageTests<Draft extends JsonRecord>(kind: MoneyKind<Draft>): MessageTests<Draft> {
  const changing = atStart(kind.changeWords.join(','));
  const alone = kind.loneWords && wholly(kind.loneWords.join(','));
  const ownVerb = kind.verbs ? new RegExp(`^${verbForms(kind.verbs)}\\s+`, 'i') : null;

  function changes(open: Open<Draft> | null, { words }: Turn): boolean {
    const { rest } = readOpening(words);
    const reply = tidy(withoutChangeWord(rest));
    const [first = rest] = clausesOf(rest);
    if (open && [reply, rest, first].some((each) => kind.adjusts?.(open.draft, each))) return true;
    const isChange = changing.test(reply) && !hasQuestionWord(reply) && !beginsWithRequest(reply);
    return (
      isChange ||
      clearsNote(reply) ||
      asksToNote(reply) ||
      // "Weka 4,850, benki imekata 50"
      changesAmount(clausesOf(words)[0] ?? words) ||
      namesShare(reply) ||
      alone?.test(reply.replace(/[.!]+$/, '')) === true
    );
  }

  /** Does the reply give what was asked for? */
  function answersQuestion({ draft, asked }: Open<Draft>, turn: Turn): boolean {
    if (!asked || hasQuestionWord(turn.words) || beginsWithCommand(turn.words)) return false;
    const merged = kind.merge(draft, turn);
    return [A_NAME, WHAT_IS_RIGHT].includes(asked) ? !isSameData(merged, draft) : kind.missing(merged) !== asked;
  }

  return {
    startOf(turn) {
      const asks = hasQuestionWord(turn.words) || namesSeveral(turn.words);
      // A question starts nothing that posts, unless it names an amount: "je ile transfer ya 500000 iliingia?" orders none.
      if (asks && (readReplyAmount(turn.words) === null || !beginsWithCommand(turn.words))) return null;
      return [turn, reworded(turn, withAmountLast)].find((each) => kind.starts(each)) ?? null;
    },
    changes,
    replies(open, turn) {
      const { words } = turn;
      if (words === '' || readAnswer(words) !== null || changes(open, turn)) return true;
      const { says, rest } = readOpening(words);
      if (says && !beginsWithCommand(rest)) return !asksOfPaid(words);
      return answersQuestion(open, turn);
    },
    withoutOwnVerb(turn) {
      const rest = ownVerb ? turn.words.replace(ownVerb, '') : turn.words;
      return rest !== turn.words && !kind.starts(turn) && readNamedAmounts(rest).length === 0 ? rest : '';
    },
  };
}
