import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { useStore } from 'zustand';

import { showMainScreens } from '@/core/navigation/navigationRef';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { onForegroundChange } from '@/platform/appState';

import { flushAssistantAudit } from '../audit/auditQueue';
import { type Chat, type ChatUser, createChat } from './chat';
import { chatStorage } from './chatStorage';
import type { ChatState } from './talk';

const navigation = {
  openTab: (tab: string) => showMainScreens(tab),
  openModule: navigateCeoModuleOpen,
};

/** The chat of a user in a role, open while its screen is there. */
export function useChat(user: ChatUser, role: string): readonly [Chat, ChatState] {
  const { token, context } = user;
  const [chat] = useState(() => createChat(user, chatStorage(context.userId ?? '', role), navigation));
  const state = useStore(chat.store);
  const { voice } = state;

  useEffect(() => {
    void chat.open();
    void flushAssistantAudit(token, context.userId ?? '');
    return chat.close;
  }, [chat, token, context.userId]);
  useFocusEffect(
    useCallback(() => {
      chat.comeBack();
      return onForegroundChange((next) => next === 'active' && chat.comeBack());
    }, [chat]),
  );
  useFocusEffect(
    useCallback(() => {
      voice?.setOnView(true);
      return () => voice?.setOnView(false);
    }, [voice]),
  );
  return [chat, state];
}
