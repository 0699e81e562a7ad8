import { useFocusEffect } from '@react-navigation/native';
import { type Dispatch, type SetStateAction, useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInputInstance, View } from 'react-native';
import { useStore } from 'zustand';

import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { navigateCeoModuleOpen, openMainTab } from '@/navigation/opening/openModule';
import { watchForegroundState } from '@/platform/appState';
import { canDropFiles } from '@/platform/fileDrops';
import { hasPhysicalKeyboard, isFieldFocused } from '@/platform/keyboard';
import { BankAccountDetailSnapHost } from '@/reports/bank/BankAccountDetailSnapHost';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';
import { TurnPage } from '@/ui/pages/TurnPage';

import { flushAssistantAudit } from '../audit/auditQueue';
import { bankDetailsPictureHost } from '../exports/bankDetailsExport';
import { buildAssistantUserContext } from '../turn/userContext';
import { chooseFiles } from '../uploads/chooseFiles';
import { DropOverlay } from '../uploads/DropOverlay';
import { needsFilePurpose } from '../uploads/pendingFiles';
import { UploadPanel } from '../uploads/UploadPanel';
import { UploadToolbar } from '../uploads/UploadToolbar';
import type { UploadedFile, UploadIntent } from '../uploads/upload';
import { findPromptUploadIntent } from '../uploads/uploadTexts';
import { useFileDrop } from '../uploads/useFileDrop';
import { ListeningBanner } from '../voice/ListeningBanner';
import { MicrophoneButton } from '../voice/MicrophoneButton';
import type { RecognizedSpeech } from '../voice/voiceSession';
import { isListening, useVoiceState } from '../voice/voiceState';
import { ChatHeader } from './ChatHeader';
import { ChatMessages } from './ChatMessages';
import { type ChatUser, createChat } from './chat';
import { createChatStorage } from './chatStorage';
import { userInitials } from './chatTexts';
import { groupIntoExchanges } from './exchanges';
import { MessageComposer } from './MessageComposer';
import { QuickPrompts } from './QuickPrompts';
import { useTypedMessage } from './useTypedMessage';
import { VoucherPictures } from './VoucherPictures';

/** The chat with the assistant. Each user has a separate chat for each role. */
export function AssistantScreen() {
  const { token, user, currentRole, currentRoles } = useAuth();
  const [typed, setTyped] = useTypedMessage(token ?? '');
  if (!token) return null;
  const context = buildAssistantUserContext(user, currentRole);
  return (
    <ChatPage
      key={`${token} ${context.userId} ${currentRole}`}
      user={{ token, roles: currentRoles, context }}
      role={currentRole}
      initials={userInitials(user)}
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

const navigation = {
  openTab: openMainTab,
  openModule: navigateCeoModuleOpen,
};

function ChatPage({ user, role, initials, typed, onType }: ChatPageProps) {
  const styles = useStyles(buildStyles);
  const { isWide, height } = useLayoutBreakpoint();
  const keyboard = useKeyboardCoveredInset();
  const [room, setRoom] = useState(() => roomFor(height));
  const [isTyping, setIsTyping] = useState(false);
  const [showsTools, setShowsTools] = useState(false);
  const [search, setSearch] = useState('');
  const { token, context, roles } = user;
  const [chat] = useState(() => createChat(user, createChatStorage(context.userId ?? '', role), navigation));
  const { messages, isBusy, progress, held, voice } = useStore(chat.store);
  const isAsking = held !== null && needsFilePurpose(held);
  const speech = useVoiceState(voice);
  const isHearing = isListening(speech);

  useEffect(() => {
    void chat.open();
    void flushAssistantAudit(token, context.userId ?? '');
    return chat.close;
  }, [chat, token, context.userId]);

  useEffect(() => {
    // In a phone's browser, the keyboard makes the window smaller. The layout must not change then, because the text
    // field has to stay.
    if (hasPhysicalKeyboard() || !isFieldFocused()) setRoom(roomFor(height));
  }, [height]);

  const field = useRef<TextInputInstance>(null);
  // Don't focus the field where this opens a keyboard on the screen, because it would cover the chat.
  const typeOn = useCallback(() => {
    if (hasPhysicalKeyboard()) field.current?.focus();
  }, []);
  useFocusEffect(
    useCallback(() => {
      // The text field isn't shown while the microphone is open.
      if (!isHearing) typeOn();
    }, [isHearing, typeOn]),
  );
  useFocusEffect(
    useCallback(() => {
      chat.comeBack();
      return watchForegroundState((state) => state === 'active' && chat.comeBack());
    }, [chat]),
  );
  useFocusEffect(
    useCallback(() => {
      voice?.setOnView(true);
      return () => voice?.setOnView(false);
    }, [voice]),
  );

  function listen(): void {
    chat.prepare();
    voice?.startListening((heard) => {
      if (send(heard.text, heard)) return;
      // Another message is still being answered, so the heard text goes into the text field.
      onType((now) => `${now} ${heard.text}`.trim());
      voice.markReplyReady();
    });
  }

  function send(words: string, heard?: RecognizedSpeech): boolean {
    if (!chat.send(words, heard)) return false;
    // The new message might not match the search, which would hide it.
    setSearch('');
    typeOn();
    return true;
  }

  function handOver(intent: UploadIntent, files: readonly UploadedFile[]): void {
    if (!chat.handOver(intent, files, typed)) return;
    setSearch('');
    onType('');
    typeOn();
  }

  async function chooseFor(intent: UploadIntent): Promise<void> {
    setShowsTools(false);
    try {
      const files = await chooseFiles(intent);
      // In browsers, files can also be dropped on the page. Both ways show the files before they are read.
      if (canDropFiles) chat.hold(files, intent);
      else handOver(intent, files);
    } catch (error) {
      chat.fail(error);
    }
  }

  const dragged = useFileDrop(chat.drop, isBusy);

  const prompts = (
    <QuickPrompts
      role={roles}
      disabled={isBusy}
      onChoose={({ label, example }) => {
        const intent = findPromptUploadIntent(label);
        if (intent) void chooseFor(intent);
        else send(example);
      }}
    />
  );
  const isAnswered = groupIntoExchanges(messages).at(-1)?.messages[0]?.role === 'user';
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
      onHelp={() => {
        setSearch('');
        chat.help();
      }}
      onClear={() => {
        setSearch('');
        chat.clear();
      }}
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
          // Here, the prompts don't cover the chips below the last reply.
          proposals={!isWide && inTalk && prompts}
        />
        {!isWide && !inTalk && !isTyping && !isAsking && !isHearing && prompts}
        <MessageComposer
          ref={field}
          text={typed}
          onType={(text) => {
            chat.prepare();
            onType(text);
          }}
          isBusy={isBusy}
          hasMicrophone={speech.support.speechInput}
          onSend={() => {
            if (send(typed)) onType('');
          }}
          onFocusChange={(isFocused) => {
            // On a computer, the text field always has the focus, so it doesn't show that the user begins to write.
            if (isFocused && !hasPhysicalKeyboard()) chat.prepare();
            setIsTyping(isFocused);
          }}
          above={
            <>
              {held && (
                // Moves the keyboard focus here, because the buttons that chose the files are hidden now.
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
          // The toolbar must not depend on the text field's focus. Otherwise, the send button would move away when it's
          // pressed.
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
      <BankAccountDetailSnapHost ref={bankDetailsPictureHost} />
      {dragged !== null && <DropOverlay fileCount={dragged} />}
    </View>
  );
}

/** On small phones and on enlarged pages, prompts and header make room for the chat. */
function roomFor(height: number): 'enough' | 'little' | 'none' {
  if (height < 600) return 'none';
  return height < 700 ? 'little' : 'enough';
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
