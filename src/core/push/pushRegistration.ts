import { createTurns } from '@/core/actions/turns';
import { isChildSchoolApp } from '@/core/edition/buildVariant';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { buildConfig, buildSetting } from '@/platform/buildConfig';
import { deviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';

import { pushFacility } from './pushFacility';

/** The device token that the server last took in this run. */
let registered = '';

// A removal that is still on its way must not undo the next user's registration.
const inTurn = createTurns();

/** Has the server send this user's notifications to this device. Never fails; the next call tries again. */
export function registerPushTokenWithServer(token: string): Promise<void> {
  return inTurn(async () => {
    try {
      await register(token);
    } catch (error) {
      log.warn('[push] register failed:', error);
    }
  });
}

async function register(token: string): Promise<void> {
  if (isChildSchoolApp()) return;
  const push = await pushFacility();
  if (!push || !(await push.askPermission())) return;
  await push.prepareChannel();
  const projectId = buildSetting('pushProjectId');
  if (!projectId) return;
  const deviceToken = (await push.deviceToken(projectId)).trim();
  if (!deviceToken || deviceToken === registered) return;

  const variant = buildConfig().settings.appBuildVariant;
  await mutateAuthedResource('PUT', '/push-token', token, {
    expo_push_token: deviceToken,
    platform: deviceInfo().os,
    app_variant: typeof variant === 'string' ? variant : 'qim',
  });
  registered = deviceToken;
}

/**
 * Stops the notifications to this device. `token` is the one that the ended session last had: the
 * client sends it as it is, since by now it may hold the token of another user. Never fails.
 */
export function unregisterPushTokenWithServer(token: string | null): Promise<void> {
  return inTurn(async () => {
    if (!token || !registered) return;
    const deviceToken = registered;
    registered = '';
    const body = { expo_push_token: deviceToken };
    await mutateAuthedResource('DELETE', '/push-token', token, body, { skipAuthRefresh: true }).catch(() => {});
  });
}
