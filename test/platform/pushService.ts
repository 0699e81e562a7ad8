import { createListeners } from '../../src/platform/listeners';
import type { PushService } from '../../src/platform/pushService';

export const pushDevice = {
  allowed: true,
  token: 'device-token' as string | Promise<string>,
  /** The data of the notification that started the app, if one did. */
  launchingTap: undefined as unknown,
};

const listeners = createListeners<[data: unknown]>();

/** Taps a notification with this data while the app is running. */
export const tapNotification = listeners.tell;

const service: PushService = {
  askPermission: async () => pushDevice.allowed,
  prepareChannel: async () => {},
  deviceToken: async () => pushDevice.token,
  onTap: listeners.add,
  launchingTap: () => pushDevice.launchingTap,
  forgetLaunchingTap() {
    pushDevice.launchingTap = undefined;
  },
};

export async function loadPushService(): Promise<PushService | null> {
  return service;
}
