import { useEffect, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';

import {
  buildNotificationRoutingBody,
  DEFAULT_NOTIFICATION_ROUTING,
  mergeNotificationRecipients,
  type NotificationEventId,
  type NotificationRecipient,
  type NotificationRouting,
  readNotificationRouting,
} from './notificationRouting';

/** The administrator's changes since loading began. They are added to the saved settings once those arrive. */
interface Edits {
  readonly added: readonly NotificationRecipient[];
  readonly push?: boolean;
  readonly inApp?: boolean;
}

const NO_EDITS: Edits = { added: [] };

function withEdits({ recipients, push, inApp }: NotificationRouting, edits: Edits): NotificationRouting {
  return {
    recipients: mergeNotificationRecipients(recipients, edits.added),
    push: edits.push ?? push,
    inApp: edits.inApp ?? inApp,
  };
}

async function loadRouting(token: string, event: NotificationEventId): Promise<NotificationRouting> {
  return readNotificationRouting(await fetchAuthedResource('/notifications/routes', token, { priority: true }), event);
}

/** The recipients of one event. Reloaded whenever the settings open. */
export function useNotificationRouting(token: string | null, open: boolean, onMessage: (message: string) => void) {
  const [event, setEvent] = useState<NotificationEventId>('mileage_requested');
  const [loaded, setLoaded] = useState<{
    readonly event: NotificationEventId;
    readonly routing: NotificationRouting;
  } | null>(null);
  const [edits, setEdits] = useState(NO_EDITS);
  const [guardSaving, saving] = useActionGuard();

  useEffect(() => {
    if (!open || !token) return;
    let wanted = true;
    setLoaded(null);
    setEdits(NO_EDITS);
    loadRouting(token, event).then(
      (routing) => wanted && setLoaded({ event, routing }),
      // If loading fails, users can't save, so nothing is lost.
      () => {},
    );
    return () => {
      wanted = false;
    };
  }, [open, token, event]);

  const stored = loaded?.event === event ? loaded.routing : null;
  const routing = withEdits(stored ?? DEFAULT_NOTIFICATION_ROUTING, edits);

  async function save(to: string): Promise<void> {
    // The server replaces all recipients, so those that a colleague has added since are sent too.
    const latest = await requireLatestRecord(loadRouting(to, event));
    await mutateAuthedResource(
      'PUT',
      apiPath`/notifications/routes/${event}`,
      to,
      buildNotificationRoutingBody(withEdits(latest, edits)),
    );
  }

  return {
    event,
    chooseEvent: setEvent,
    routing,
    add: (recipient: NotificationRecipient) =>
      setEdits((before) => ({ ...before, added: [...before.added, recipient] })),
    togglePush: () => setEdits((before) => ({ ...before, push: !routing.push })),
    toggleInApp: () => setEdits((before) => ({ ...before, inApp: !routing.inApp })),
    /** False until this event's saved recipients are loaded, because saving replaces them. */
    canSave: stored !== null,
    saving,
    save() {
      if (!stored || !token) return;
      guardSaving(() =>
        save(token).then(
          () => onMessage('Notification recipients saved.'),
          (error) => onMessage(parseApiError(error, 'Recipients could not be saved.')),
        ),
      );
    },
  };
}
