import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';

import { moduleTitle } from '../actions/moduleAccess';
import { beginsWithCommand, beginsWithRequest } from '../language/commandWords';
import { atStart, literally, tidy, wholly } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { isNumber, moneyTokens } from '../reading/moneyTokens';
import { asMeant, withAmountLast } from '../reading/moneyWords';
import { isPolite, readAnswer, readOpening } from '../reading/readAnswer';
import { readReplyAmount } from '../reading/readReplyAmount';
import { afterNo } from '../reading/replyWords';
import { type LeftWords, namePlacesIn } from '../reading/wordAccount';
import type { Conversation } from '../turn/conversation';
import { askToConfirm, type DraftSlot, onlyOpenWork, openDraft } from '../turn/draftSlots';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../turn/turn';
import { changesAmount, isAddition, withoutChangeWord } from './corrections';
import { knownNames } from './knownNames';
import type { MoneyKind, Receipt } from './moneyKind';
import { asksWhich, type Reading, readingsOf } from './moneyReadings';
import { moneyRefusal } from './moneyRights';
import { orderPhrases, type PhrasedOrder } from './orderPhrases';
import { type Booked, mayBeBooked, type Posted, postOnce, readBooked } from './postOnce';
import { EDITS, replyReader } from './readReply';
import { mayBeThousands, namesShare, sharesOf } from './shareOfAmount';

/** A draft on its way through the talk. */
interface Open<Draft> {
  readonly draft: Draft;
  /** Names it to the memory of submissions. */
  readonly id: string;
  /** The field that was asked for last, or `A_NAME`. */
  readonly asked: string;
  /** Its summary was shown: a yes books it. */
  readonly isWaiting: boolean;
  /** Of a series that broke off, or of a turn that never ended. */
  readonly booked: readonly Booked[];
  /** The keys of those that are in it: none counts twice. */
  readonly slips: readonly string[];
}

const PART_IS_BOOKED = 'Sehemu imerekodiwa tayari. Andika ndio kuendelea na zilizobaki, au ghairi kuacha hapo.';
const TRY_MAY_BE_BOOKED =
  'Jaribio la awali huenda limerekodiwa: jibu la server halikufika. Andika ndio kulituma tena kama lilivyo, au ghairi kabla ya kuanza lingine.';

const UNCHANGED = 'Sikuona cha kubadilisha kwa';
const HOW_TO_CHANGE = 'Anza na unachobadilisha, mfano';
/** "Ndio, na 200000 …" asks for another record, "ndio na maelezo …" doesn't. */
const IN_ADDITION = /^(?:na|and|plus|pia|also|kisha|then|halafu)\b(?!\s+(?:maelezo|notes?|tarehe|date)\b)/i;
const SUMMARY_AGAIN = 'Andika ndio kuona muhtasari tena.';
const WHAT_IS_LEFT =
  'Sijui maneno hayo yanabadilisha nini, kwa hiyo bado hakuna cha kuthibitisha. Andika ndio kuona muhtasari bila hayo, au badilisha, mfano';
const ONLY_YES = 'Andika ndio pekee kuthibitisha.';
const WAITS = 'Sawa, nasubiri.';
const WHICH_ONE = 'Unamaanisha ipi?';

/** One that wasn't found: whatever changes the draft answers. */
const A_NAME = 'name';

/** To a summary. */
const ANSWERS = ['ndio', 'ghairi'];

const CHECKED = 'Imethibitishwa kwa Face ID / alama ya kidole.';
const TRY_AGAIN = 'Andika ndio kujaribu tena, au ghairi.';
const REPEATED = 'Ilikuwa imetumwa awali bila jibu: imerekodiwa mara moja tu.';
const NOT_KNOWN =
  'Haijulikani kama imerekodiwa: jibu la server halikufika. Andika ndio kuituma tena — itarekodiwa mara moja tu — au angalia kwanza kwenye';
const MAY_BE_BOOKED = 'Lakini huenda imerekodiwa tayari: jibu la server halikufika. Angalia kwenye';
const EARLIER_TRY = 'Vitabu vina jaribio lako la awali, ambalo halikuwa limepata jibu:';
const ANOTHER = 'Hii ya sasa haijarekodiwa. Je, ni nyingine?';

/** What one kind of money makes of an order. */
export interface ReadOrder {
  /** It lacks nothing, and each word of it is taken. */
  readonly isWhole: boolean;
  /** It can't be, or one of two names has to be chosen: no other kind is meant. */
  readonly isUnderstood: boolean;
  /** What is left, not found or not said: the fewer, the more it is meant. */
  readonly faults: number;
  answer(session: AssistantSession): Promise<AssistantTurnResult | null>;
}

export interface MoneyConversation<Draft> extends Conversation<unknown> {
  readonly slot: DraftSlot;
  /** Where such records are looked up. */
  readonly modules: readonly string[];
  /** The open draft, if there is one. */
  openIn(session: AssistantSession): Draft | null;
  /**
   * Lays a slip into the open draft, or into a new one. A turn without words then asks on, or sums up. The session stays
   * the same when the draft has that slip already, or may not change any more.
   */
  takeSlip?(turn: Turn, slip: SlipHints, uri: string, key?: string | null): AssistantSession;
  /** An order in the phrases of this kind, if its verb allows it: "toa 500000 NMB". */
  asOrders(words: string): readonly PhrasedOrder[];
  readOrder(turn: Turn): Promise<ReadOrder>;
  /** For a draft that was filled elsewhere, such as from a statement's line: asks on, or sums up. */
  goOn(draft: Draft, turn: Turn): Promise<AssistantTurnResult>;
}

/** The road that all money takes: it is filled in, named, checked, summed up, and booked after a yes. */
export function moneyConversation<Draft extends JsonRecord>(kind: MoneyKind<Draft>): MoneyConversation<Draft> {
  const { slot, modules } = kind;
  const changing = atStart(kind.changeWords.join(','));
  const alone = kind.loneWords && wholly(kind.loneWords.join(','));
  const { takeSlip, changeWords } = kind;
  const example = changeWords.includes('kiasi') ? '"kiasi 600000" au "tarehe jana"' : `"${changeWords[0]} …"`;
  const moduleFor = (draft: Draft) => moduleTitle(kind.moduleOf?.(draft) ?? modules[0]);
  const readings = readingsOf(kind);
  const readReply = replyReader(kind, readings);
  const textsFor = (draft: Draft | null) => (typeof kind.texts === 'function' ? kind.texts(draft) : kind.texts);

  const summaryOf = (draft: Draft | undefined) =>
    draft ? kind.summary({ draft, errors: [], names: [], notes: [] }) : '';

  function openIn(session: AssistantSession): Open<Draft> | null {
    const kept: unknown = session[slot];
    if (!isJsonRecord(kept)) return null;
    const stored = withTodayAnew(kept);
    return {
      draft: kind.read(stored),
      id: fieldText(stored.postingId) || newSubmissionId(),
      asked: fieldText(stored.asked),
      isWaiting: stored.awaitingConfirmation === true,
      booked: readBooked(stored.booked),
      slips: fieldText(stored.slips).split('\n').filter(Boolean),
    };
  }

  function holding(session: AssistantSession, open: Open<Draft>): AssistantSession {
    const { draft, id, asked, isWaiting, booked, slips } = open;
    const kept = slips.length > 0 ? { slips: slips.join('\n') } : {};
    const stored = {
      ...draft,
      postingId: id,
      asked,
      awaitingConfirmation: isWaiting,
      booked,
      heldOn: businessDay(),
      ...kept,
    };
    const held = openDraft(onlyOpenWork(session), slot, stored);
    return isWaiting ? askToConfirm(held, slot) : held;
  }

  /** An unclear try is known by its id; else a changed draft is another submission, also for a second tab. */
  function idOf(before: Open<Draft> | null, draft: Draft): string {
    if (before && (mayBeBooked(before.id) || isSameData(before.draft, draft))) return before.id;
    return newSubmissionId();
  }

  /** Is this another record than the one that may be in the books? */
  function isBeside({ draft, id }: Open<Draft>, changed: Draft): boolean {
    return mayBeBooked(id) && kind.isBeside?.(draft, changed) === true;
  }

  function cancel({ draft, id, booked }: Open<Draft>, { session }: Turn): AssistantTurnResult {
    const doubt = mayBeBooked(id) ? `${MAY_BE_BOOKED} ${moduleFor(draft)}.` : '';
    return {
      message: paragraphs(textsFor(draft).cancelled, doubt, whatIsBooked(booked)),
      session: onlyOpenWork(session),
      ended: { slot, draft, outcome: 'cancelled' },
    };
  }

  async function goOn(
    draft: Draft,
    turn: Turn,
    before: Open<Draft> | null,
    left: readonly LeftWords[] = [],
  ): Promise<AssistantTurnResult | null> {
    const untaken = draft.untaken ? `Sijachukua ${draft.untaken}.` : '';
    const reply = (message: string, filled: Draft, asked: string | null, names: readonly string[] = []) => ({
      message: paragraphs(untaken, beside(message, left, asked !== null)),
      suggestions: asked === null ? ANSWERS : names.slice(0, 4),
      session: holding(turn.session, {
        draft: filled,
        id: idOf(before, filled),
        asked: asked ?? '',
        isWaiting: asked === null,
        booked: [],
        slips: before?.slips ?? [],
      }),
    });
    try {
      const found = await kind.resolve(draft, turn);
      if (!found) return null;
      if (found.errors.length > 0) return reply(found.errors.join('\n'), found.draft, A_NAME, found.names);
      const field = kind.missing(found.draft);
      const isFirst = before === null || kind.isBareStart?.(turn) === true;
      if (field) return reply(kind.prompt(field, found, isFirst), found.draft, field, found.names);
      const checked = (await kind.lastCheck?.(found, turn)) ?? found;
      if (checked.errors.length > 0) {
        const asked = kind.missing(checked.draft) ?? A_NAME;
        return reply(checked.errors.join('\n'), checked.draft, asked, checked.names);
      }
      const isUnclear = untaken !== '' && (left.length > 0 || before?.isWaiting === true);
      if (isUnclear || left.some(({ isWeighty }) => isWeighty)) {
        const kept = kind.read(withNotesBefore(checked.draft, before?.draft, left));
        return { ...reply(`${WHAT_IS_LEFT} ${example}.`, kept, A_NAME), suggestions: ANSWERS };
      }
      return reply(kind.summary(checked), checked.draft, null);
    } catch (error) {
      // What was typed stays.
      const sentence = parseApiError(error, textsFor(draft).failed);
      return reply(paragraphs(sentence, TRY_AGAIN), draft, before?.asked || A_NAME, ANSWERS);
    }
  }

  async function book(open: Open<Draft>, turn: Turn): Promise<AssistantTurnResult> {
    const { session, options } = turn;
    const { draft, id, booked } = open;
    const posted = await postOnce(
      {
        token: options.token ?? '',
        id,
        booked,
        deviceCheck: kind.deviceCheck(draft),
        keep: async (now) => options.keepSession?.(holding(session, { ...open, booked: now })),
      },
      (sendOnce) => kind.post(draft, turn, sendOnce),
    );
    const result = afterPosting(posted, open, turn);
    const done = posted.booked.filter(({ isEarlier }) => !isEarlier);
    if (done.length === 0 || (posted.status !== 'done' && done.length === booked.length)) return result;
    const titles = done.map(({ title }) => title).join(', ');
    return { ...result, session: noteInTrail(result.session, titles || turn.words, kind.action, 'executed', options) };
  }

  function afterPosting(posted: Posted<Receipt<Draft>>, open: Open<Draft>, turn: Turn): AssistantTurnResult {
    const { draft } = open;
    const stay = (message: string, changed: Partial<Open<Draft>> = {}): AssistantTurnResult => ({
      message,
      suggestions: ANSWERS,
      session: holding(turn.session, { ...open, booked: posted.booked, ...changed }),
    });
    switch (posted.status) {
      case 'not confirmed':
        return stay(posted.message);
      case 'unknown':
        return {
          ...stay(paragraphs(`${NOT_KNOWN} ${moduleFor(draft)}.`, whatIsBooked(posted.booked))),
          suggestions: [...ANSWERS, `Fungua ${moduleFor(draft)}`],
        };
      case 'failed': {
        const { failed, refused } = textsFor(draft);
        const reason = parseApiError(posted.error, failed);
        const sentence = refused ? `${refused}\nSababu: ${reason}` : reason;
        return stay(paragraphs(sentence, whatIsBooked(posted.booked)), { id: newSubmissionId() });
      }
      case 'done':
        return afterReceipt(posted.done, open, turn, {
          isRepeat: posted.booked.some(({ isRepeat }) => isRepeat),
          wasChecked: posted.usedBiometric,
          outcome: posted.booked.length > 0 ? 'booked' : 'not needed',
        });
    }
  }

  function afterReceipt(
    receipt: Receipt<Draft>,
    open: Open<Draft>,
    { session }: Turn,
    {
      isRepeat,
      wasChecked,
      outcome,
    }: { readonly isRepeat: boolean; readonly wasChecked: boolean; readonly outcome: EndedDraft['outcome'] },
  ): AssistantTurnResult {
    const { message, suggestions, last, rest, isEarlier } = receipt;
    const { draft } = open;
    if (isEarlier || rest) {
      const next = { ...open, draft: rest ?? draft, id: newSubmissionId(), booked: [] };
      const summary = isEarlier ? summaryOf(next.draft) : '';
      return {
        message: isEarlier ? paragraphs(EARLIER_TRY, message, ANOTHER, summary) : message,
        session: { ...holding(session, next), ...last },
        suggestions: suggestions ?? ANSWERS,
      };
    }
    const checked = wasChecked && textsFor(draft).tellsDeviceCheck ? CHECKED : '';
    return {
      message: paragraphs(message, checked, isRepeat ? REPEATED : ''),
      session: { ...onlyOpenWork(session), ...last },
      suggestions,
      ended: { slot, draft, outcome },
    };
  }

  /** The turn as it starts a draft, if it does. A question starts nothing that posts, unless it names an amount. */
  function startOf(turn: Turn): Turn | null {
    if (hasQuestionWord(turn.words) && readReplyAmount(turn.words) === null) return null;
    return [turn, reworded(turn, withAmountLast)].find((each) => kind.starts(each)) ?? null;
  }

  /** Does the reply give what was asked for? */
  function answersQuestion({ draft, asked }: Open<Draft>, turn: Turn): boolean {
    if (!asked || hasQuestionWord(turn.words) || beginsWithCommand(turn.words)) return false;
    const merged = kind.merge(draft, turn);
    return asked === A_NAME ? !isSameData(merged, draft) : kind.missing(merged) !== asked;
  }

  function changes({ words, session }: Turn): boolean {
    const reply = tidy(withoutChangeWord(readOpening(words).rest));
    const open = kind.adjusts && openIn(session);
    if (open && kind.adjusts?.(open.draft, reply)) return true;
    const isChange = changing.test(reply) && !hasQuestionWord(reply) && !beginsWithRequest(reply);
    return isChange || changesAmount(words) || namesShare(reply) || alone?.test(reply.replace(/[.!]+$/, '')) === true;
  }

  /** What a reply says to the open draft, without the yes or no before it. */
  function restOf({ words }: Turn): string {
    return (readAnswer(words) === 'no' ? afterNo(words) : readOpening(words).rest).trim();
  }

  /** "Nusu yake" as the amount that it makes of the one that was shown; several where it may mean either. */
  function amountsIn(reply: string, { amount, amountUsd }: JsonRecord): readonly string[] {
    const isShown = typeof amount === 'number' && !amountUsd;
    return isShown ? sharesOf(amount, reply).map((each) => `kiasi ${each}`) : [];
  }

  /** "Ndio malizia" says no more than yes; "ndio ila PUMA isiwe" and "ndio tatu" do, in whatever words. */
  async function saysMore(words: string, { draft }: Open<Draft>, turn: Turn): Promise<boolean> {
    if (/\s/.test(words.trim()) || moneyTokens(words).some(isNumber)) return true;
    const isName = namePlacesIn(words, await knownNames(turn)).length > 0;
    return isName || readings.leaves(words, draft).some(({ isPlain }) => !isPlain);
  }

  /** Nothing of what was said is in the draft: a yes has to be said again, to a new summary. */
  function tellNotTaken(open: Open<Draft>, { session }: Turn, message: string): AssistantTurnResult {
    return { message, session: holding(session, { ...open, isWaiting: false }), suggestions: ANSWERS };
  }

  async function answer(asked: Turn): Promise<AssistantTurnResult | null> {
    const turn = reworded(asked, asMeant);
    const open = openIn(turn.session);
    const start = open ? null : startOf(turn);
    if (!open && !start) return null;
    const refusal = moneyRefusal(turn, modules, textsFor(open?.draft ?? null));
    if (refusal) return { message: refusal, session: onlyOpenWork(turn.session) };
    if (!open) return start && (await readOrder(start)).answer(start.session);
    return answerOpen(open, turn, asked.words);
  }

  /** What is left of an order is asked about, or named above the summary. */
  async function readOrder(start: Turn): Promise<ReadOrder> {
    const lacks = ({ found }: Reading<Draft>) => kind.missing(found.draft);
    // Other words may not say less than the user's.
    const isAsWhole = (reading: Reading<Draft>, first: Reading<Draft>) =>
      lacks(reading) === null || (first.found.errors.every(asksWhich) && lacks(reading) === lacks(first));
    const { first, good } = await readings.readWell(null, start, isAsWhole).catch(() => ({ first: null, good: [] }));
    const whole = good.find((each) => lacks(each) === null && each.found.errors.length === 0);
    const reading = whole ?? good[0] ?? first;
    return {
      isWhole: whole !== undefined,
      isUnderstood:
        good.length > 0 || (reading !== null && (readings.isRefused(reading) || reading.found.errors.some(asksWhich))),
      faults: reading ? readings.faultsOf(reading) + (lacks(reading) === null ? 0 : 2) : Number.POSITIVE_INFINITY,
      async answer(session) {
        const refusal = moneyRefusal(start, modules, textsFor(null));
        if (refusal) return { message: refusal, session: onlyOpenWork(session) };
        if (!reading) return goOn(kind.start(start), { ...start, session }, null);
        return goOn(reading.merged, { ...reading.turn, session }, null, reading.left);
      },
    };
  }

  /** `words` are the user's own: what was denied speaks against a yes. */
  async function answerOpen(open: Open<Draft>, turn: Turn, words: string): Promise<AssistantTurnResult | null> {
    const said = readAnswer(words);
    const { says, rest } = readOpening(words);
    const typedReply = restOf(turn);
    const amounts = said === 'yes' ? [] : amountsIn(typedReply, open.draft);
    const reply = amounts.length === 1 ? (amounts[0] ?? '') : isAddition(typedReply) ? '' : typedReply;
    if (said === 'no' && (!reply || readAnswer(reply) === 'no' || isPolite(reply))) return cancel(open, turn);
    const typed = said === 'yes' ? turn : { ...turn, words: reply, text: reply };
    const isPartBooked = open.booked.length > 0;
    const own = isPartBooked ? null : await kind.own?.(open.draft, typed);
    if (said === 'yes' && open.isWaiting && !own) return book(open, turn);

    const isAnother = says === 'yes' && IN_ADDITION.test(reply);
    const read = own || said === 'yes' || !reply || isAnother ? null : await readReply(open.draft, typed);
    const changed = own?.draft ?? read?.merged ?? open.draft;
    // What is in the books, or may be, must have its end before anything else is booked beside it.
    if (isPartBooked || isBeside(open, changed)) {
      const message = paragraphs(isPartBooked ? PART_IS_BOOKED : TRY_MAY_BE_BOOKED, whatIsBooked(open.booked));
      return { message, session: holding(turn.session, open), suggestions: ANSWERS };
    }
    if (own?.message) {
      const asking = { ...open, draft: changed, asked: A_NAME, isWaiting: false };
      return { message: own.message, session: holding(turn.session, asking) };
    }
    const thousands = mayBeThousands(open.draft.amount, changed.amount, reply).map((amount) => `kiasi ${amount}`);
    const ways =
      [amounts.slice(1).length > 0 ? amounts : [], thousands, read?.ways ?? []].find(({ length }) => length > 0) ?? [];
    if (ways.length > 0) {
      const message = `${WHICH_ONE} ${ways.map((way) => `"${way}"`).join(' · ')}`;
      return { ...tellNotTaken(open, turn, message), suggestions: ways.slice(0, 4) };
    }
    const isSilent = own || said === 'yes' || !words || (says === 'wait' && !reply);
    const isMissed = !isSilent && !read?.isTaken && (!read || read.isMissed || says !== null);
    if (open.isWaiting && isMissed && !says) {
      return tellNotTaken(open, turn, `${UNCHANGED} "${words}". ${HOW_TO_CHANGE} ${example}. ${SUMMARY_AGAIN}`);
    }
    const isKept = open.isWaiting && isMissed;
    if (isKept && says === 'yes' && (await saysMore(rest, open, turn))) {
      return tellNotTaken(open, turn, `Sijaelewa: ${rest}. ${WHAT_IS_LEFT} ${example}.`);
    }
    const next = await (isKept ? goOn(open.draft, turn, open) : goOn(changed, read?.turn ?? typed, open, read?.left));
    const unclear = isKept ? `Sijaelewa: ${rest}. ${ONLY_YES}` : '';
    const note = own?.note ?? (says === 'wait' && (isKept || !reply) ? WAITS : unclear);
    return next && { ...next, message: paragraphs(note, next.message) };
  }

  return {
    slot,
    modules,
    starts: (turn) => startOf(reworded(turn, asMeant)) !== null,
    changes: (_, turn) => changes(reworded(turn, asMeant)),
    continues(_, asked) {
      const turn = reworded(asked, asMeant);
      const open = openIn(turn.session);
      const { words } = turn;
      if (!open) return false;
      if (words === '' || readAnswer(words) !== null || changes(turn)) return true;
      const { says, rest } = readOpening(words);
      if (says && !beginsWithCommand(rest)) return true;
      return answersQuestion(open, turn);
    },
    async takes(asked) {
      const turn = reworded(asked, asMeant);
      const open = openIn(turn.session);
      const isOther = beginsWithCommand(turn.words) && !EDITS.test(turn.words) && !changes(turn);
      if (!open || hasQuestionWord(turn.words) || isOther) return null;
      const reply = restOf(turn);
      const isMeant =
        (await kind.own?.(open.draft, turn)) ||
        (await readReply(open.draft, { ...turn, words: reply, text: reply })).isTaken;
      return isMeant ? answer(asked) : null;
    },
    answer,
    openIn: (session) => openIn(session)?.draft ?? null,
    asOrders: orderPhrases(kind.orders),
    readOrder,
    takeSlip:
      takeSlip &&
      ((turn, slip, uri, key = slipKey(slip)) => {
        const open = openIn(turn.session);
        const slips = open?.slips ?? [];
        if (key && slips.includes(key)) return turn.session;
        const draft = takeSlip(open?.draft ?? kind.start(turn), slip, uri);
        if (open && (open.booked.length > 0 || isBeside(open, draft))) return turn.session;
        return holding(turn.session, {
          draft,
          id: idOf(open, draft),
          asked: '',
          isWaiting: false,
          booked: [],
          slips: key ? [...slips, key] : slips,
        });
      }),
    async goOn(draft, turn) {
      const result = await goOn(draft, turn, openIn(turn.session));
      return result ?? { message: textsFor(draft).failed, session: turn.session };
    },
  };
}

/** A draft that was begun yesterday is of today, unless its summary or a slip says which day it is of. */
function withTodayAnew(stored: JsonRecord): JsonRecord {
  const { heldOn, awaitingConfirmation, slips, slipUri, fromScan } = stored;
  const today = businessDay();
  if (!heldOn || heldOn === today || awaitingConfirmation === true || slips || slipUri || fromScan === true)
    return stored;
  return Object.fromEntries(Object.entries(stored).map(([name, value]) => [name, value === heldOn ? today : value]));
}

const NOTES: readonly string[] = ['description', 'notes'];

/** What is said not to be taken stands in no note either: the next summary comes without it. */
function withNotesBefore(draft: JsonRecord, before: JsonRecord | undefined, left: readonly LeftWords[]): JsonRecord {
  const fields = Object.entries(draft).map(([field, value]) => {
    const isNewNote = NOTES.includes(field) && value !== before?.[field];
    if (!isNewNote || typeof value !== 'string') return [field, value];
    const without = (note: string, { text }: LeftWords) =>
      note.replace(new RegExp(`(?:\\b(?:[ywlz]a|cha|kwa|na|for|to|of)\\s+)?${literally(text)}`), ' ');
    const rest = tidy(left.reduce(without, value));
    return [field, rest || before?.[field]];
  });
  return Object.fromEntries(fields);
}

function reworded(turn: Turn, change: (words: string) => string): Turn {
  return { ...turn, words: change(turn.words), text: change(turn.text) };
}

/** A summary stands below what it lacks. After a question, only what may change the draft is named. */
function beside(message: string, left: readonly LeftWords[], isQuestion: boolean): string {
  const isAboutThem = !isQuestion || message.startsWith(WHAT_IS_LEFT);
  const told = left.filter(({ text, isWeighty }) => isAboutThem || (isWeighty && !message.includes(text)));
  const note = told.length > 0 ? `Sijachukua: ${told.map(({ text }) => `"${text}"`).join(', ')}.` : '';
  return isAboutThem ? paragraphs(note, message) : paragraphs(message, note);
}

function paragraphs(...texts: readonly string[]): string {
  return texts.filter(Boolean).join('\n\n');
}

function whatIsBooked(booked: readonly Booked[]): string {
  const titles = booked.map(({ title }) => title).filter(Boolean);
  return titles.length > 0 ? `Zilizorekodiwa: ${titles.join(', ')}.` : '';
}
