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
import { uploadHandlers } from '../src/assistant/uploads/uploadHandlers';
import { sessionChangeListeners } from '../src/core/http/sessionEpoch';
import { isPdfFile } from '../src/records/documents/pickedFile';
import { fastForward } from './fastForward';
import { answerFromReview } from './reviewAnswers';

type Handed = string | File;

/** A conversation with the assistant, connected to the review service without a network. */
export interface Talk {
  /** Sends a message and returns the assistant's reply. */
  says(words: string, more?: Pick<AssistantTurnOptions, 'isHandsFree'>): Promise<AssistantTurnResult>;
  /**
   * Uploads files, with or without a message. For pictures and PDFs, a name is enough, because their content comes from
   * `test/platform/`.
   */
  handsOver(files: readonly [Handed, ...Handed[]], words?: string, intent?: UploadIntent): Promise<UploadResult>;
  restart(): void;
  session(): AssistantSession;
  /** Replaces the assistant's session. Use this to start from the state after an upload. */
  hold(session: AssistantSession): void;
  /** Modules and tabs opened by the assistant, oldest first. */
  readonly opened: readonly string[];
  /** The review service's records. `side.bookings` contains every write. */
  readonly side: Side;
  /** Makes requests fail, or slows them down. */
  readonly faults: Faults;
}

/**
 * Starts a conversation. Needs Jest's fake timers. To talk from a second device, pass the first one's `side` as `live`.
 */
export function startTalk(role = 'Accountant', live = createSide('live')): Talk {
  // Clears what is left of the last user's session.
  sessionChangeListeners.tell();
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
    saveSession: async (next) => {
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
      const result = await fastForward(uploadHandlers[intent].run({ files, words, session, options: options() }));
      session = result.session;
      return result;
    },
  };
}
