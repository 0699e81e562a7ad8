import { useFocusEffect } from '@react-navigation/native';
import { type Dispatch, type SetStateAction, useCallback, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { chooseFiles } from '@/assistant/uploads/file-picker/chooseFiles';
import { takesFileDrops } from '@/platform/fileDrops';
import { hasOwnKeyboard } from '@/platform/keyboard';
import type { UploadedFile, UploadIntent } from '../uploads/upload';
import type { AssistantVoice } from '../voice/assistantVoice';
import type { HeardText } from '../voice/listening';
import { isListening, useVoiceState } from '../voice/voiceState';
import type { Chat } from './chat';

interface TypedText {
  readonly typed: string;
  readonly onType: Dispatch<SetStateAction<string>>;
}

/** What the user says to the chat and hands over to it; the next can be typed at once. */
export function useTalking(chat: Chat, voice: AssistantVoice | null, { typed, onType }: TypedText) {
  const isHearing = isListening(useVoiceState(voice));
  const [search, setSearch] = useState('');
  const field = useRef<TextInput>(null);
  // A keyboard on the screen would cover the talk.
  const typeOn = useCallback(() => {
    if (hasOwnKeyboard()) field.current?.focus();
  }, []);
  useFocusEffect(
    useCallback(() => {
      // Meanwhile the field isn't there.
      if (!isHearing) typeOn();
    }, [isHearing, typeOn]),
  );

  function send(words: string, heard?: HeardText): boolean {
    if (!chat.send(words, heard)) return false;
    // A search would hide what was just said.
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

  return {
    field,
    search,
    setSearch,
    send,
    handOver,

    listen(): void {
      voice?.startListening((heard) => {
        if (send(heard.text, heard)) return;
        // Something else is being answered.
        onType((now) => `${now} ${heard.text}`.trim());
        voice.markReplyReady();
      });
    },

    help(): void {
      setSearch('');
      chat.help();
    },

    clear(): void {
      setSearch('');
      chat.clear();
    },

    async chooseFilesFor(intent: UploadIntent): Promise<void> {
      try {
        const files = await chooseFiles(intent);
        // In a browser people drop files, too: all are looked at before they are read.
        if (takesFileDrops) chat.hold(files, intent);
        else handOver(intent, files);
      } catch (error) {
        chat.fail(error);
      }
    },
  };
}
