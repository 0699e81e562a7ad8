import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { wantsPlan } from '@/assistant/reconciliation/answering/planBelow';
import { onlyNamesCustomer } from '@/assistant/statements/payments/claimedPayments';
import { SHOW_PAYMENTS } from '@/assistant/statements/payments/paidByCustomer';
import { complaintAbout } from '@/assistant/uploads/file-kinds/readableFiles';
import { ordersFile, ordersThis, POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import { saidOfPicture } from '@/assistant/uploads/said-beside/besidePicture';
import { withoutOthersOwn } from '@/assistant/uploads/said-beside/privatePayments';
import { linesTold } from '@/assistant/uploads/said-beside/saidBeside';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { pause } from '@/core/actions/abortableWait';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { PdfNotOpened } from '@/platform/pdfNotOpened';
import { importIn } from '../imports/importState';
import { isPostAllIntent } from '../imports/importWords';
import { isBankReconciliationCommand, SUM_UP } from '../reconciliation/reconciliationCommands';
import { isReconDraft } from '../reconciliation/reconciliationTypes';
import { openStatement } from '../statements/statementDraft';
import { afterReply, isAnythingOpen, waitingIn } from '../turn/draftSlots';
import { spokenOfAfter } from '../turn/spokenOf';
import { type AssistantTurnOptions, createTurn, type Turn } from '../turn/turn';
import {
  askedBehindName,
  askedOfPicture,
  asksPurpose,
  CHOOSE_ACTION,
  describesFile,
  type HandedOver,
  type HeldFiles,
  holdFiles,
  isBankStatement,
  knownOfFiles,
  leftOutOfHeld,
  replyToFiles,
  saidOfRead,
} from '../uploads/heldFiles';
import { runUpload } from '../uploads/runUpload';
import type { KnownOfFiles, UploadedFile, UploadIntent, UploadResult } from '../uploads/upload';
import { notOpened, pendingWebUploadMessage } from '../uploads/uploadTexts';
import { type AssistantMessage, newMessage } from './chatMessage';
import type { Talk } from './talk';

type Files = readonly UploadedFile[];

/** What is said of files in a talk: which wait for a word, which were just read, which are expected. */
export interface FileTalk {
  /** Asks what files are for; they take the place of earlier ones. */
  ask(files: Files, intent?: UploadIntent, known?: KnownOfFiles): void;
  /** Looks first what the records tell of them. `readsKnown`: one that says itself what it is for is read at once. */
  askKnowing(files: Files, token: string, readsKnown: boolean): Promise<void>;
  read(handed: HandedOver): Promise<void>;
  /** Answers what a message says of files; returns what is left to be answered, or null. */
  besides(turn: Turn): Promise<string | null>;
  /** What was said when a bank's statement was asked for; else empty. */
  statementCommand(): string;
  /** After an answer: a bank's statement may be expected from here on. */
  heed(words: string, answer: string): void;
  /** The talk begins anew. */
  forget(): void;
}

/** How long a file waits for what the records tell of it. */
const KNOWN_MS = 3000;

const namesOf = (files: Files) => files.map(({ name }) => name).join(', ');

export function createFileTalk(
  { store, say, remark, tell }: Talk,
  turnOptions: (earlier: readonly AssistantMessage[]) => Promise<AssistantTurnOptions>,
): FileTalk {
  /** The newest reply asks about the held files. */
  let asksAboutFiles = false;
  /** Read at once, right above: what is said next may be about it. */
  let justRead: HeldFiles | null = null;
  /** What the records tell of the held files, where that takes longer than their question could wait. */
  let late: { readonly known: Promise<KnownOfFiles>; readonly readsKnown: boolean } | null = null;
  let statementCommand = '';

  function ask(files: Files, intent?: UploadIntent, known?: KnownOfFiles): void {
    store.setState({ held: holdFiles(files, intent, known) });
    late = null;
    asksAboutFiles = true;
    remark(pendingWebUploadMessage(files, known));
  }

  async function read({ intent, files, ...said }: HandedOver): Promise<void> {
    justRead = null;
    const complaint = complaintAbout(intent, files);
    const [first, ...others] = files;
    if (complaint || !first) return remark(complaint ?? '');
    const { session, messages } = store.getState();
    const result = await runUpload(intent, {
      ...said,
      files: [first, ...others],
      session,
      options: await turnOptions(messages),
      onProgress: (progress) => store.setState({ progress }),
    }).catch((error) => {
      // No other name opens a file that can't be read; a line comes back.
      const isNoFile = error instanceof PdfNotOpened;
      const isRefused = error instanceof ApiRequestError && error.status === 403;
      if (isNoFile || isRefused || (said.name && !(error instanceof ApiRequestError))) store.setState({ held: null });
      if (isRefused) throw new Error(`Jukumu lako haliruhusu kuandika hii kwenye mfumo, nimeiacha: ${namesOf(files)}.`);
      throw isNoFile ? new Error(notOpened(files)) : error;
    });
    asksAboutFiles = result.asksForName === true;
    if (intent === 'bank_statement') statementCommand = '';
    store.setState(({ held }) => ({ session: result.session, held: heldAfter(result, intent, files, held) }));
    if (!(said.name ?? said.part)) say(newMessage('user', result.said));
    await tell(result);
  }

  /** A file that says itself what it is for is read at once, unless something else is open. */
  async function readKnown(files: Files, known: KnownOfFiles): Promise<boolean> {
    const isFree = !isAnythingOpen(store.getState().session) || isBankStatement(files, false);
    if (!known.holds || !isFree) return false;
    await read({ intent: known.holds, files, words: '' });
    // A file that waits for a name takes it itself.
    justRead = store.getState().held ? null : holdFiles(files, known.holds, known);
    return true;
  }

  /** Whatever is said of files that wait, they are looked into before. */
  async function lookLate({ words }: Turn): Promise<void> {
    const { held } = store.getState();
    const looking = late;
    late = null;
    if (!looking || !held || !asksAboutFiles || readAnswer(words) === 'no') return;
    const known = await looking.known;
    const isRead = looking.readsKnown && (await readKnown(held.files, known));
    // What was said before its summary came up is no yes to it.
    if (isRead) store.setState(({ session }) => ({ session: { ...session, isSummaryPast: true } }));
    else store.setState({ held: holdFiles(held.files, undefined, known) });
  }

  /** What was just read takes what is said of it; returns what is left to be answered, or null. */
  async function besidesRead(turn: Turn): Promise<string | null> {
    const just = justRead;
    justRead = null;
    if (!just) return turn.words;
    const { files } = just;
    const said = await saidOfRead(turn, just);
    if (said) {
      await read({ ...said, files });
      return null;
    }
    // "Mlima wamelipa, record" was written for the file: only a plain yes is for the summary that came up meanwhile.
    if (readAnswer(turn.words) !== 'yes' && !isPostAllIntent(turn.words)) {
      store.setState(({ session }) => ({ session: { ...session, isSummaryPast: true } }));
    }
    const statement = openStatement(store.getState().session);
    const areSummedUp = statement?.asks === 'payments' && statement.awaitingConfirmation === true;
    if (areSummedUp && (onlyNamesCustomer(turn.words, statement) || describesFile(turn, just))) return SHOW_PAYMENTS;
    // What was read may have left nothing that an order could book: its reply says where that is done.
    const isDone = ordersFile(turn.words) && !isAnythingOpen(store.getState().session);
    const asked = describesFile(turn, just) || isDone ? '' : askedBehindName(turn.words);
    if (asked === turn.words) return asked;
    const { messages, session } = store.getState();
    // "Hizi za Morogoro Diesel. Tuna salio gani kwao?": whose they are is heard before the question.
    const told = await linesTold(turn.words.replace(asked, '').trim(), session, turn.options);
    const isSummedUp = told !== null && waitingIn(told.session) !== null;
    if (told) {
      const after = afterReply(session, told.session, told.suggestions);
      store.setState({ session: { ...after, spokenOf: spokenOfAfter(session, after, turn.words, told) } });
      await tell(told);
    }
    if (asked) return asked;
    if (isReconDraft(session.bankReconDraft) && wantsPlan(turn.words)) return SUM_UP;
    if (ordersFile(turn.words) && !isSummedUp && !isDone) return POST_ALL;
    if (told) return null;
    // Whatever is said of a list brings what a yes would book.
    if (importIn(session)) return POST_ALL;
    // The chips of the last reply go on with what it has shown.
    const suggestions = messages.findLast(({ role }) => role === 'assistant')?.suggestions ?? [];
    await tell({ message: `Sawa: ${namesOf(files)} imesomwa, matokeo yako hapo juu.`, session, suggestions });
    return null;
  }

  /** The files that wait take what is said of them, and nothing else. */
  async function isAboutHeld(turn: Turn, held: HeldFiles): Promise<boolean> {
    const { files } = held;
    const leftOut = leftOutOfHeld(turn);
    if (leftOut) {
      store.setState({ held: { ...held, told: [held.told, leftOut].filter(Boolean).join('. ') } });
      remark(`Sawa. Hiyo haipo kwenye faili iliyo wazi: itaachwa ${namesOf(files)} ikisomwa.`);
      return true;
    }
    const isAsked = asksAboutFiles;
    asksAboutFiles = false;
    const meant = isAsked ? createTurn(withoutOthersOwn(turn.words), turn.session, turn.options) : turn;
    const said = await replyToFiles(meant, held, isAsked);
    if (said === 'let go') {
      store.setState({ held: null });
      remark(`Sawa, nimeiacha: ${namesOf(files)}.`);
    } else if (said === 'not named') {
      asksAboutFiles = true;
      store.setState({ held: { ...held, told: [held.told, withLineNumbers(turn.words)].filter(Boolean).join('. ') } });
      remark(`${namesOf(files)} bado haijasomwa: ni ya nani? Andika jina.`);
    } else if (said === 'not told') {
      asksAboutFiles = true;
      remark(CHOOSE_ACTION);
    } else if (said) {
      await read({ ...said, words: [held.told, said.words].filter(Boolean).join('. '), files });
      const { held: left } = store.getState();
      // What was no name of theirs told something of them.
      if (left?.awaitsName && left.files === files) {
        store.setState({
          held: { ...left, told: [held.told, withLineNumbers(turn.words)].filter(Boolean).join('. ') },
        });
      }
    }
    return said !== null;
  }

  /** Whatever is said right behind a picture: it is read first, and what is asked comes after that. */
  async function besidesPicture(turn: Turn, held: HeldFiles): Promise<string | null> {
    const said = await saidOfPicture(turn, held);
    if (!said) return turn.words;
    const { told, asked, isAskedOfOthers } = said;
    await read({ intent: 'slip', words: told, asked, files: held.files });
    // "Do we owe them this?": a bill that was read as costs answers as any list of them.
    const isOfCosts = store.getState().session.expenseImport !== turn.session.expenseImport;
    return (isAskedOfOthers || isOfCosts) && asked ? asked : null;
  }

  return {
    ask,
    async askKnowing(files, token, readsKnown) {
      const looking = knownOfFiles(files, token);
      const known = await Promise.race([looking, pause(KNOWN_MS).then(() => undefined)]);
      if (readsKnown && known && (await readKnown(files, known))) return;
      ask(files, undefined, known);
      late = known ? null : { known: looking, readsKnown };
    },
    read,
    async besides(asked) {
      await lookLate(asked);
      const { held, session } = store.getState();
      // A file that was read only now is open, as one that had been read before.
      const turn = session === asked.session ? asked : createTurn(asked.words, session, asked.options);
      const rest = await besidesRead(turn);
      if (rest === null || !held) return rest;
      // "Weka hii", after a question about something else: the picture still waits for it.
      const isOrdered = held.files.every(({ kind }) => kind === 'image') && ordersThis(turn.words) !== null;
      asksAboutFiles ||= isOrdered && !isAnythingOpen(session);
      const isAsked = asksAboutFiles;
      const ofPicture = isAsked ? await askedOfPicture(turn, held) : null;
      if (ofPicture) asksAboutFiles = false;
      if (ofPicture || (await isAboutHeld(turn, held))) return ofPicture;
      return isAsked ? besidesPicture(createTurn(rest, turn.session, turn.options), held) : rest;
    },
    statementCommand: () => statementCommand,
    heed(words, answer) {
      if (isBankReconciliationCommand(words) || /pakia bank statement/i.test(answer)) statementCommand = words;
    },
    forget() {
      justRead = null;
    },
  };
}

/** What still waits for a word: the files themselves, others of them, or those that waited already. */
function heldAfter(
  { asksForName: awaitsName, left, waiting }: UploadResult,
  intent: UploadIntent,
  files: Files,
  before: HeldFiles | null,
): HeldFiles | null {
  if (awaitsName || left) return { files, suggested: intent, awaitsName, left };
  if (waiting) return holdFiles(waiting, intent);
  return before && !asksPurpose(before) && before.files !== files ? before : null;
}
