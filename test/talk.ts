import type { Faults } from '../review-service/faults';
import { accountWithRole } from '../review-service/records/accounts';
import { issueToken } from '../review-service/sessionTokens';
import { createSide, type Side } from '../review-service/side';
import { buildAssistantContext } from '../src/assistant/language/completion';
import { runAssistantTurn } from '../src/assistant/turn/runAssistantTurn';
import { type AssistantSession, emptyAssistantSession, readStoredSession } from '../src/assistant/turn/session';
import type { AssistantTurnOptions, AssistantTurnResult } from '../src/assistant/turn/turn';
import { buildAssistantUserContext } from '../src/assistant/turn/userContext';
import type { UploadedFile, UploadIntent, UploadResult } from '../src/assistant/uploads/upload';
import { uploadTable } from '../src/assistant/uploads/uploadTable';
import { sessionChanged } from '../src/core/http/sessionEpoch';
import { isPdfFile } from '../src/records/documents/pickedFile';
import { fastForward } from './fastForward';
import { answerFromReview } from './reviewAnswers';

type Handed = string | File;

/** Somebody who talks with the assistant, with the review service as its server, all in one process. */
export interface Talk {
  /** The reply with its chips. */
  says(words: string, more?: Pick<AssistantTurnOptions, 'isOverheard'>): Promise<AssistantTurnResult>;
  /**
   * Hands over files, and says something beside them. Of pictures and PDFs the name is enough: the stand-ins in
   * `test/platform/` know what they hold.
   */
  handsOver(files: readonly [Handed, ...Handed[]], words?: string, intent?: UploadIntent): Promise<UploadResult>;
  /** Closes the app and opens it again. */
  restart(): void;
  session(): AssistantSession;
  /** As after an upload: the next message has no words. */
  hold(session: AssistantSession): void;
  /** Modules and tabs that the assistant has opened, the first one first. */
  readonly opened: readonly string[];
  /** The books: `side.bookings` holds every write. */
  readonly side: Side;
  /** Loses answers, slows the server down or lets it fail. */
  readonly faults: Faults;
}

/** Needs Jest's fake timers: the talk lets their time pass. `live` is there for a second device on the same books. */
export function startTalk(role = 'Accountant', live = createSide('live')): Talk {
  // Nothing is left of whoever talked before.
  sessionChanged.tell();
  const faults = answerFromReview(live);
  const account = accountWithRole(live.records.accounts, role);
  const opened: string[] = [];
  const told: { id: string; role: 'user' | 'assistant'; text: string }[] = [];
  let session = emptyAssistantSession();

  const options = (): AssistantTurnOptions => ({
    token: issueToken(account, 'live', 'talk'),
    role: account.role_names,
    showAllModules: false,
    userId: account.id,
    userContext: buildAssistantUserContext({ ...account, role: account.role_name }, account.role_name),
    conversationContext: buildAssistantContext(told),
    keepSession: async (next) => {
      session = next;
    },
    navigation: {
      openTab: (tab) => opened.push(tab),
      openModule: (moduleId, { query }) => opened.push([moduleId, query].filter(Boolean).join(' ')),
    },
  });

  return {
    opened,
    side: live,
    faults,
    session: () => session,
    hold: (next) => {
      session = next;
    },
    restart() {
      session = readStoredSession(JSON.parse(JSON.stringify(session)));
    },
    async says(words, more) {
      const result = await fastForward(runAssistantTurn(words, session, { ...options(), ...more }));
      session = result.session;
      told.push({ id: 'asked', role: 'user', text: words }, { id: 'told', role: 'assistant', text: result.message });
      return result;
    },
    async handsOver([first, ...others], words = '', intent = 'slip') {
      const file = (handed: Handed): UploadedFile =>
        typeof handed === 'string'
          ? { uri: handed, name: handed, kind: isPdfFile({ uri: handed }) ? 'pdf' : 'image' }
          : { uri: '', name: handed.name, file: handed, kind: 'excel' };
      const files = [file(first), ...others.map(file)] as const;
      const result = await fastForward(uploadTable[intent].run({ files, words, session, options: options() }));
      session = result.session;
      return result;
    },
  };
}
