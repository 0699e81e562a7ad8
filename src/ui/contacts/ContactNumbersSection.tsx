import { useEffect, useState } from 'react';
import { View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { ChangedByColleagueError } from '@/core/json/mergeWithLatest';
import { useStyles } from '@/core/theme/useStyles';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { showAlert } from '@/platform/dialogs';
import {
  buildContactNumbersBody,
  type ContactNumberDraft,
  formatContactNumbers,
  isBlankNumber,
  mergeContactNumbersWithLatest,
  readContactNumbers,
} from '@/records/users/contactNumbers';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FoldingSection } from '@/ui/inputs/FoldingSection';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { ContactNumbersEditor } from './ContactNumbersEditor';

interface ContactNumbersSectionProps {
  readonly token: string;
  /** The endpoint that has the numbers of one person. */
  readonly path: string;
  readonly title: string;
  /** Shown while the section is closed. */
  readonly hint: string;
  readonly words: {
    readonly unread: string;
    readonly unsaved: string;
    readonly saved: string;
  };
}

export function ContactNumbersSection({ title, hint, ...form }: ContactNumbersSectionProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <FoldingSection title={title} hint={hint} isOpen={isOpen} onToggle={() => setOpen(!isOpen)}>
      <NumbersForm key={form.path} {...form} onClose={() => setOpen(false)} />
    </FoldingSection>
  );
}

interface Contacts {
  /** The numbers as they were when they were last loaded. */
  readonly opened: readonly ContactNumberDraft[];
  readonly numbers: readonly ContactNumberDraft[];
  readonly loginPhoneNote: string;
}

interface NumbersFormProps extends Omit<ContactNumbersSectionProps, 'title' | 'hint'> {
  onClose(): void;
}

function NumbersForm({ token, path, words, onClose }: NumbersFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const [contacts, setContacts] = useState<Loaded<Contacts>>(LOADING);
  const [namesBlanks, setNamesBlanks] = useState(false);
  const [guard, busy] = useActionGuard();
  const [gate] = useState(createLatestRequestGuard);

  const load = async () => {
    const pass = gate.enter();
    const answer = await fetchAuthedResource(path, token).then(
      (reply) => ready(readContacts(reply)),
      (error) => failed<Contacts>(LOADING, parseApiError(error, words.unread)),
    );
    if (pass.current) setContacts(answer);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: loaded once for each opening, so that nothing typed is replaced
  useEffect(() => {
    void load();
    return gate.close;
  }, [gate]);

  const save = () =>
    guard(async () => {
      if (contacts.status !== 'ready') return;
      const hasBlanks = contacts.value.numbers.some(isBlankNumber);
      setNamesBlanks(hasBlanks);
      if (hasBlanks) return;
      try {
        // The server replaces the whole list, so a colleague's changes have to be in it.
        const latest = readContacts(await requireLatestRecord(fetchAuthedResource(path, token)));
        const { opened, numbers } = contacts.value;
        const merged = mergeContactNumbersWithLatest(opened, numbers, latest.numbers);
        setContacts(ready({ ...latest, numbers: merged.list }));
        if (merged.hasClash) throw new ChangedByColleagueError({ numbers: formatContactNumbers(latest.numbers) });
        await mutateAuthedResource('PUT', path, token, buildContactNumbersBody(merged.list));
      } catch (error) {
        return showAlert('Contact numbers', parseApiError(error, words.unsaved));
      }
      await load();
      void showAlert('Saved', words.saved);
    });

  if (contacts.status === 'loading') return <Spinner />;
  if (contacts.status === 'failed') return <ReadFailure message={contacts.message} onRetry={load} />;
  const { value } = contacts;
  return (
    <>
      <ContactNumbersEditor
        value={value.numbers}
        onChange={(numbers) => setContacts(ready({ ...value, numbers }))}
        loginPhoneNote={value.loginPhoneNote}
        disabled={busy}
        namesBlanks={namesBlanks}
      />
      <View style={styles.row}>
        <ActionButton isPressedByEnter label="Save" busy={busy} onPress={save} />
        <ActionButton tone="plain" label="Cancel" disabled={busy} onPress={onClose} />
      </View>
    </>
  );
}

function readContacts(reply: unknown): Contacts {
  const loginPhoneNote = isJsonRecord(reply) ? fieldText(reply.loginPhoneNote) : '';
  const numbers = readContactNumbers(reply);
  return { opened: numbers, numbers, loginPhoneNote };
}
