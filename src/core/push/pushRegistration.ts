import { createTaskQueue } from '@/core/actions/taskQueue';
import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { isChildSchoolApp } from '@/core/edition/buildVariant';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { getApiBaseUrl } from '@/core/http/apiBase';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { callForEndedSession } from '@/core/http/endedSessionCall';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { getBuildConfig, getBuildSetting } from '@/platform/buildConfig';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';

import { getPushService } from './getPushService';

/** Without a connection, an iPhone never returns its device token, and the next sign-out waits for this. */
const DEVICE_TOKEN_WAIT_MS = 30_000;

/** The device token that the server may know. It is saved so that a sign-out after a restart can still remove it. */
const REGISTERED_KEY = 'harbo.registeredPushToken';

/** The device token that the server has accepted, and the session in which it did. */
let accepted: { readonly deviceToken: string; readonly session: number } | null = null;

// One after another, because a removal that is still running must not undo the next user's registration.
const inTurn = createTaskQueue();

/** Asks the server to send this user's notifications to this device. Never throws; the next call tries again. */
export function registerPushTokenWithServer(token: string): Promise<void> {
  const session = currentAuthSessionEpoch();
  const keptAs = scopedStorageKey(REGISTERED_KEY);
  return inTurn(async () => {
    try {
      await register(token, session, keptAs);
    } catch (error) {
      log.warn('[push] register failed:', error);
    }
  });
}

async function register(token: string, session: number, keptAs: string): Promise<void> {
  if (isChildSchoolApp()) return;
  const push = await getPushService();
  if (!push || !(await push.askPermission())) return;
  await push.prepareChannel();
  const projectId = getBuildSetting('pushProjectId');
  if (!projectId) return;
  const answer = await waitWithBudget(push.deviceToken(projectId), DEVICE_TOKEN_WAIT_MS);
  const deviceToken = answer.value?.trim() ?? '';
  const isKnown = accepted?.deviceToken === deviceToken && accepted.session === session;
  if (!deviceToken || isKnown) return;

  // Saved before the request, so that a sign-out can remove the token even if the answer gets lost.
  await keyValueStore.set(keptAs, deviceToken).catch(() => {});
  // By now the user may have signed out, or switched to the other service.
  if (authSessionWasReplaced(session)) return;
  const variant = getBuildConfig().settings.appBuildVariant;
  await mutateAuthedResource('PUT', '/push-token', token, {
    expo_push_token: deviceToken,
    platform: getDeviceInfo().os,
    app_variant: typeof variant === 'string' ? variant : 'qim',
  });
  accepted = { deviceToken, session };
}

/** Stops the notifications to this device. `token` is the last token of the ended session. Never throws. */
export function unregisterPushTokenWithServer(token: string | null, apiBase = getApiBaseUrl()): Promise<void> {
  const keptAs = scopedStorageKey(REGISTERED_KEY);
  return inTurn(async () => {
    if (!token) return;
    const kept = await keyValueStore.get(keptAs).catch(() => null);
    const deviceToken = kept ?? accepted?.deviceToken;
    accepted = null;
    if (!deviceToken) return;
    await keyValueStore.remove(keptAs).catch(() => {});
    await callForEndedSession({ token, apiBase }, 'DELETE', '/push-token', { expo_push_token: deviceToken }).catch(
      () => {},
    );
  });
}
