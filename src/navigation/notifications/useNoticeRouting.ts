import { useEffect, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import {
  NOBODY_YET,
  type NoticeRouting,
  type Recipient,
  type RoutedEvent,
  readNoticeRouting,
  routingBody,
  withRecipients,
} from './noticeRouting';

/** The administrator's changes since loading began. They are added to the saved settings once those arrive. */
interface Edits {
  readonly added: readonly Recipient[];
  readonly push?: boolean;
  readonly inApp?: boolean;
}

const NO_EDITS: Edits = { added: [] };

/** The recipients of one event. Reloaded whenever the settings open. */
export function useNoticeRouting(token: string | null, open: boolean, onMessage: (message: string) => void) {
  const [event, setEvent] = useState<RoutedEvent>('mileage_requested');
  const [loaded, setLoaded] = useState<{ readonly event: RoutedEvent; readonly routing: NoticeRouting } | null>(null);
  const [edits, setEdits] = useState(NO_EDITS);
  const [guardSaving, saving] = useActionGuard();

  useEffect(() => {
    if (!open || !token) return;
    let wanted = true;
    setLoaded(null);
    setEdits(NO_EDITS);
    fetchAuthedResource('/notifications/routes', token, { priority: true }).then(
      (reply) => wanted && setLoaded({ event, routing: readNoticeRouting(reply, event) }),
      // If loading fails, users can't save, so nothing is lost.
      () => {},
    );
    return () => {
      wanted = false;
    };
  }, [open, token, event]);

  const stored = loaded?.event === event ? loaded.routing : null;
  const { recipients, push, inApp } = stored ?? NOBODY_YET;
  const routing: NoticeRouting = {
    recipients: withRecipients(recipients, edits.added),
    push: edits.push ?? push,
    inApp: edits.inApp ?? inApp,
  };

  return {
    event,
    chooseEvent: setEvent,
    routing,
    add: (recipient: Recipient) => setEdits((before) => ({ ...before, added: [...before.added, recipient] })),
    togglePush: () => setEdits((before) => ({ ...before, push: !routing.push })),
    toggleInApp: () => setEdits((before) => ({ ...before, inApp: !routing.inApp })),
    /** False until this event's saved recipients are loaded, because saving replaces them. */
    canSave: stored !== null,
    saving,
    save() {
      if (!stored || !token) return;
      guardSaving(() =>
        mutateAuthedResource('PUT', apiPath`/notifications/routes/${event}`, token, routingBody(routing)).then(
          () => onMessage('Notification recipients saved.'),
          (error) => onMessage(parseApiError(error, 'Recipients could not be saved.')),
        ),
      );
    },
  };
}
