import { useEffect, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { AuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { destinationFromAuthorizedOpen } from '@/core/push/notificationTaps';

import { markEveryRead, markOneRead, type NotificationItem, readNotifications } from './notifications';

type Notices = readonly NotificationItem[];

/** The user's notifications, loaded when the panel opens, and the latest message about them. */
export function useNotifications(
  token: string | null,
  onOpen: (destination: AuthorizedDestination) => void,
  onAllRead: () => void,
) {
  const [list, setList] = useState<Loaded<Notices>>(token ? LOADING : ready([]));
  const [message, setMessage] = useState('');
  const [openingId, setOpeningId] = useState('');
  const [opens] = useState(createLatestRequestGuard);
  const [guardMarking] = useActionGuard();

  const change = (edit: (items: Notices) => Notices) =>
    setList((before) => (before.value ? { ...before, value: edit(before.value) } : before));

  useEffect(() => {
    if (!token) return;
    let wanted = true;
    fetchAuthedResource('/notifications?filter=all', token, { priority: true }).then(
      (reply) => wanted && setList(ready(readNotifications(reply))),
      (error: unknown) => {
        if (!wanted) return;
        const sentence = parseApiError(error, 'Notifications could not be loaded.');
        setList((before) => failed(before, sentence));
        setMessage(sentence);
      },
    );
    return () => {
      wanted = false;
    };
  }, [token]);

  useEffect(() => opens.close, [opens]);

  return {
    list,
    message,
    setMessage,
    /** The notification that is being opened. */
    openingId,
    markAllRead() {
      if (!token) return;
      guardMarking(() =>
        mutateAuthedResource('POST', '/notifications/read-all', token).then(
          () => {
            change((items) => markEveryRead(items, now()));
            onAllRead();
          },
          (error) => setMessage(parseApiError(error, 'Could not mark notifications read.')),
        ),
      );
    },
    /** Opens the record that a notification is about. After several taps, only the last one counts. */
    open({ id, eventType }: NotificationItem) {
      if (!token) return;
      const pass = opens.enter();
      change((items) => markOneRead(items, id, now()));
      setOpeningId(id);
      fetchAuthedResource(apiPath`/notifications/${id}/open`, token, { priority: true }).then(
        (reply) => {
          if (!pass.current) return;
          setOpeningId('');
          const destination = destinationFromAuthorizedOpen(reply);
          if (destination) onOpen({ ...destination, eventType: destination.eventType || eventType });
        },
        (error) => {
          if (!pass.current) return;
          setOpeningId('');
          setMessage(parseApiError(error, 'This notification cannot be opened.'));
        },
      );
    },
  };
}

function now(): string {
  return new Date().toISOString();
}
