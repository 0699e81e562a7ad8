import type { PushService } from '../../src/platform/pushService';

/** The notifications of the test's device. */
export const pushDevice = {
  allowed: true,
  token: 'device-token' as string | Promise<string>,
  /** The data of the tap that launched the app. */
  launchingTap: undefined as unknown,
};

const listeners = new Set<(data: unknown) => void>();

/** The user taps a notification with this data while the app runs. */
export function tapNotification(data: unknown): void {
  for (const listener of [...listeners]) listener(data);
}

const service: PushService = {
  askPermission: async () => pushDevice.allowed,
  prepareChannel: async () => {},
  deviceToken: async () => pushDevice.token,
  onTap(listener) {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  launchingTap: () => pushDevice.launchingTap,
  forgetLaunchingTap() {
    pushDevice.launchingTap = undefined;
  },
};

export async function loadPushService(): Promise<PushService | null> {
  return service;
}
