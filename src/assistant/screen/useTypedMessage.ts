import { type Dispatch, type SetStateAction, useEffect, useRef, useState } from 'react';

import { fieldText } from '@/core/json/jsonRecord';
import { createStoredDraft } from '@/core/requests/storedDraft';
import { notifyOtherTabs, watchOtherTabs } from '@/platform/otherTabs';

/** Before the text of a message that was sent or deleted. */
const GONE = 'chat message gone: ';

/** The text in the chat's text field. Phones close apps in the background, so the text is saved until it's sent. */
export function useTypedMessage(token: string): [string, Dispatch<SetStateAction<string>>] {
  const [stored] = useState(() => createStoredDraft('harbo.chat-message', token));
  const [typed, setTyped] = useState('');
  const [isLoaded, setIsLoaded] = useState(false);

  useEffect(() => {
    void stored.read().then((draft) => {
      // The user may have begun another message meanwhile.
      setTyped((now) => now || fieldText(draft?.text));
      setIsLoaded(true);
    });
  }, [stored]);

  const saved = useRef('');
  useEffect(() => {
    if (!isLoaded) return;
    void (typed ? stored.save({ text: typed }) : stored.remove());
    if (!typed && saved.current) notifyOtherTabs(GONE + saved.current);
    saved.current = typed;
  }, [stored, typed, isLoaded]);

  // A browser tab that was opened meanwhile has loaded the same message. It must not be sent twice.
  useEffect(() => watchOtherTabs((news) => setTyped((now) => (news === GONE + now ? '' : now))), []);

  return [typed, setTyped];
}
