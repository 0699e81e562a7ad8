import { createTurns } from '@/core/actions/turns';
import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { isChildSchoolApp } from '@/core/edition/buildVariant';
import { getApiBaseUrl } from '@/core/http/apiBase';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { callForEndedSession } from '@/core/http/endedSessionCall';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { buildConfig, buildSetting } from '@/platform/buildConfig';
import { deviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';

import { pushFacility } from './pushFacility';

/** An iPhone without a connection never answers, and the next sign-out waits for its turn. */
const DEVICE_TOKEN_WAIT_MS = 30_000;

/** What the server was last told in this run, and the session for which it said yes. */
let told: { readonly deviceToken: string; readonly acceptedIn?: number } | null = null;

// A removal that is still on its way must not undo the next user's registration.
const inTurn = createTurns();

/** Has the server send this user's notifications to this device. Never fails; the next call tries again. */
export function registerPushTokenWithServer(token: string): Promise<void> {
  const session = currentAuthSessionEpoch();
  return inTurn(async () => {
    try {
      await register(token, session);
    } catch (error) {
      log.warn('[push] register failed:', error);
    }
  });
}

async function register(token: string, session: number): Promise<void> {
  if (isChildSchoolApp()) return;
  const push = await pushFacility();
  if (!push || !(await push.askPermission())) return;
  await push.prepareChannel();
  const projectId = buildSetting('pushProjectId');
  if (!projectId) return;
  const answer = await waitWithBudget(push.deviceToken(projectId), DEVICE_TOKEN_WAIT_MS);
  const deviceToken = answer.value?.trim() ?? '';
  const isKnown = told?.deviceToken === deviceToken && told.acceptedIn === session;
  // By now the user may have signed out, or gone over to the other service.
  if (!deviceToken || isKnown || authSessionWasReplaced(session)) return;

  const variant = buildConfig().settings.appBuildVariant;
  // The answer may get lost: whoever signs out then still takes it back.
  told = { deviceToken };
  await mutateAuthedResource('PUT', '/push-token', token, {
    expo_push_token: deviceToken,
    platform: deviceInfo().os,
    app_variant: typeof variant === 'string' ? variant : 'qim',
  });
  told = { deviceToken, acceptedIn: session };
}

/** Stops the notifications to this device. `token` is the one that the ended session last had. Never fails. */
export function unregisterPushTokenWithServer(token: string | null, apiBase = getApiBaseUrl()): Promise<void> {
  return inTurn(async () => {
    if (!token || !told) return;
    const body = { expo_push_token: told.deviceToken };
    told = null;
    await callForEndedSession({ token, apiBase }, 'DELETE', '/push-token', body).catch(() => {});
  });
}
