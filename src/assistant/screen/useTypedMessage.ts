import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';

import { fieldText } from '@/core/json/jsonRecord';
import { createStoredDraft } from '@/core/requests/storedDraft';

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

  useEffect(() => {
    if (isLoaded) void (typed ? stored.save({ text: typed }) : stored.remove());
  }, [stored, typed, isLoaded]);

  return [typed, setTyped];
}
