import { type Dispatch, type SetStateAction, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DropOverlay } from '@/assistant/uploads/file-picker/DropOverlay';
import { UploadPanel } from '@/assistant/uploads/file-picker/UploadPanel';
import { UploadToolbar } from '@/assistant/uploads/file-picker/UploadToolbar';
import { useFileDrop } from '@/assistant/uploads/file-picker/useFileDrop';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { BankAccountDetailSnapHost } from '@/reports/bank/BankAccountDetailSnapHost';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';
import { TurnPage } from '@/ui/pages/TurnPage';
import { bankDetailPictures } from '../exports/bankDetailsExport';
import { buildAssistantUserContext } from '../turn/userContext';
import { asksPurpose } from '../uploads/heldFiles';
import type { UploadIntent } from '../uploads/upload';
import { intentOfPrompt } from '../uploads/uploadTexts';
import { ListeningBanner } from '../voice/ListeningBanner';
import { MicrophoneButton } from '../voice/MicrophoneButton';
import { isListening, useVoiceState } from '../voice/voiceState';
import { ChatHeader } from './ChatHeader';
import { ChatMessages } from './ChatMessages';
import type { ChatUser } from './chat';
import { initialsOf } from './chatTexts';
import { exchangesOf } from './exchanges';
import { MessageComposer } from './MessageComposer';
import { QuickPrompts } from './QuickPrompts';
import { useChat } from './useChat';
import { useTalking } from './useTalking';
import { useTalkRoom } from './useTalkRoom';
import { useTypedText } from './useTypedText';
import { VoucherPictures } from './VoucherPictures';

/** The chat of the signed-in user; another role has another one. */
export function AssistantScreen() {
  const { token, user, currentRole, currentRoles } = useAuth();
  const context = buildAssistantUserContext(user, currentRole);
  const [typed, setTyped] = useTypedText(`${context.userId} ${currentRole}`);
  if (!token) return null;
  return (
    <ChatPage
      key={`${token} ${context.userId} ${currentRole}`}
      user={{ token, roles: currentRoles, context }}
      role={currentRole}
      initials={initialsOf(user)}
      typed={typed}
      onType={setTyped}
    />
  );
}

interface ChatPageProps {
  readonly user: ChatUser;
  readonly role: string;
  readonly initials: string;
  readonly typed: string;
  readonly onType: Dispatch<SetStateAction<string>>;
}

function ChatPage({ user, role, initials, typed, onType }: ChatPageProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const keyboard = useKeyboardCoveredInset();
  const room = useTalkRoom();
  const [isTyping, setIsTyping] = useState(false);
  const [showsTools, setShowsTools] = useState(false);
  const { context, roles } = user;
  const [chat, { messages, isBusy, progress, held, voice, names }] = useChat(user, role);
  const isAsking = held !== null && asksPurpose(held);
  const speech = useVoiceState(voice);
  const isHearing = isListening(speech);
  const { field, search, setSearch, send, listen, handOver, chooseFilesFor, help, clear } = useTalking(chat, voice, {
    typed,
    onType,
  });
  const dragged = useFileDrop(chat.drop, isBusy);

  function chooseFor(intent: UploadIntent): void {
    setShowsTools(false);
    void chooseFilesFor(intent);
  }

  const prompts = (
    <QuickPrompts
      role={roles}
      names={names}
      disabled={isBusy}
      onChoose={({ label, example }) => {
        const intent = intentOfPrompt(label);
        if (intent) chooseFor(intent);
        // A chip of the last reply may be called the same: it does the same.
        else send(messages.at(-1)?.suggestions?.includes(label) ? label : example);
      }}
    />
  );
  const isAnswered = exchangesOf(messages).at(-1)?.messages[0]?.role === 'user';
  const inTalk = isAnswered || room !== 'enough';
  const hasTools = keyboard === 0 && !isAsking;
  const header = (
    <ChatHeader
      context={context}
      hasSearch={messages.length > 6}
      search={search}
      onSearch={setSearch}
      disabled={isBusy}
      voice={voice}
      onListen={listen}
      onHelp={help}
      onClear={clear}
    />
  );
  return (
    <View style={[styles.screen, { paddingBottom: keyboard }]}>
      <View style={styles.talk}>
        {room !== 'none' && header}
        <ChatMessages
          head={room === 'none' && header}
          messages={messages}
          search={search}
          isBusy={isBusy}
          progress={progress}
          initials={initials}
          role={roles}
          voice={voice}
          onSend={send}
          // Above the composer they would cover the chips that go on from a reply.
          proposals={!isWide && inTalk && prompts}
        />
        {!isWide && !inTalk && !isTyping && !isAsking && !isHearing && prompts}
        <MessageComposer
          ref={field}
          text={typed}
          onType={onType}
          isBusy={isBusy}
          hasMicrophone={speech.support.speechInput}
          onSend={() => {
            if (send(typed)) onType('');
          }}
          onFocusChange={setIsTyping}
          above={
            <>
              {held && (
                // While it asks, the buttons that chose the files are away.
                <TurnPage style={null}>
                  <UploadPanel
                    {...held}
                    disabled={isBusy}
                    onChoose={(intent) => handOver(intent, held.files)}
                    onCancel={chat.letGo}
                  />
                </TurnPage>
              )}
              {!isHearing && <ListeningBanner voice={voice} />}
            </>
          }
          inPlace={isHearing && <ListeningBanner voice={voice} />}
          beside={
            hasTools &&
            room === 'none' && (
              <ChromeIconButton
                icon="attach-outline"
                label="Faili na sauti"
                expanded={showsTools}
                onPress={() => setShowsTools(!showsTools)}
              />
            )
          }
          // Not by the focus: the send button would move away under the finger.
          below={
            hasTools &&
            (room !== 'none' || showsTools) && (
              <UploadToolbar disabled={isBusy} onChoose={chooseFor}>
                <MicrophoneButton voice={voice} isBusy={isBusy} onListen={listen} />
              </UploadToolbar>
            )
          }
        />
      </View>
      {isWide && <View style={styles.side}>{prompts}</View>}
      <VoucherPictures />
      <BankAccountDetailSnapHost ref={bankDetailPictures} />
      {dragged !== null && <DropOverlay fileCount={dragged} />}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, flexDirection: 'row', justifyContent: 'center', backgroundColor: palette.canvas },
    talk: { flex: 1, minWidth: 0 },
    side: {
      width: 320,
      padding: PREMIUM_SPACE.lg,
      borderLeftWidth: StyleSheet.hairlineWidth,
      borderLeftColor: palette.line,
    },
  });
