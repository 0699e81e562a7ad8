/*
 * Puts the panel for creating a diesel request and the actions for an existing one on a single
 * page. Both get the token that the rows loader supplies; it is asked for no lists, so it waits
 * only for the sign-in. Both report to the same counter, and a dialog host is mounted beside the
 * scrolling form.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { OfficeDieselActions } from '@/finance/office-diesel/OfficeDieselActions';
import { OfficeDieselCreatePanel } from '@/finance/office-diesel/OfficeDieselCreatePanel';
import { DialogHost } from '@/ui/dialogs/DialogHost';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { Note } from './kit/Note';
import { ReviewRows } from './kit/ReviewRows';

/**
 * "?request=12" gives "12". Without the parameter the actions get an empty id.
 */
const request = new URLSearchParams(globalThis.location.search).get('request') ?? '';

/** The form for a new diesel request, and the office's actions for the request in the address. */
export default function OfficeDieselPage() {
  const [done, setDone] = useState(0);
  // Counts from the latest value, so two reports in quick succession both add up.
  const onDone = () => setDone((count) => count + 1);
  return (
    <>
      <FormScrollView contentContainerStyle={styles.page}>
        <Note text={`Done: ${done}`} />
        <ReviewRows paths={[]}>
          {(token) => (
            <>
              <OfficeDieselCreatePanel token={token} onDone={onDone} />
              <OfficeDieselActions token={token} requestId={request} onDone={onDone} />
            </>
          )}
        </ReviewRows>
      </FormScrollView>
      <DialogHost />
    </>
  );
}

const styles = StyleSheet.create({ page: { padding: 16, gap: 16 } });
