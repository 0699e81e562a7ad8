import { createListeners } from '../../src/platform/listeners';
import type { PushService } from '../../src/platform/pushService';

/** The notifications of the test's device. */
export const pushDevice = {
  allowed: true,
  token: 'device-token' as string | Promise<string>,
  /** The data of the tap that launched the app. */
  launchingTap: undefined as unknown,
};

const listeners = createListeners<[data: unknown]>();

/** The user taps a notification with this data while the app runs. */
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
