import type { NotificationResponse } from 'expo-notifications';
import { Platform } from 'react-native';

/** The device's notifications. Every operation may fail. */
export interface PushService {
  /** True when notifications are allowed; asks the user while they are not. */
  askPermission(): Promise<boolean>;
  /** Android sorts notifications into channels, each with its own sound and importance. */
  prepareChannel(): Promise<void>;
  /** The address under which the push service reaches this device. */
  deviceToken(projectId: string): Promise<string>;
  /** Hears each tap with the notification's data; returns the function that stops listening. */
  onTap(listener: (data: unknown) => void): () => void;
  /** The data of the last tap on the device's record: the one that launched the app, until it is forgotten. */
  launchingTap(): unknown;
  forgetLaunchingTap(): void;
}

/** Null where notifications can't be received at all; fails where the installed app lacks them. */
export async function loadPushService(): Promise<PushService | null> {
  const notifications = await import('expo-notifications');
  // What the user sees of a notification that comes while the app is open.
  notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: false,
    }),
  });
  return {
    async askPermission() {
      const { granted } = await notifications.getPermissionsAsync();
      return granted || (await notifications.requestPermissionsAsync()).granted;
    },
    async prepareChannel() {
      if (Platform.OS !== 'android') return;
      await notifications.setNotificationChannelAsync('default', {
        name: 'HARBO alerts',
        importance: notifications.AndroidImportance.MAX,
        vibrationPattern: [0, 250, 250, 250],
      });
    },
    deviceToken: async (projectId) => (await notifications.getExpoPushTokenAsync({ projectId })).data,
    onTap(listener) {
      const subscription = notifications.addNotificationResponseReceivedListener((tap) => listener(dataOf(tap)));
      return () => subscription.remove();
    },
    launchingTap: () => dataOf(notifications.getLastNotificationResponse()),
    forgetLaunchingTap: () => notifications.clearLastNotificationResponse(),
  };
}

function dataOf(tap: NotificationResponse | null): unknown {
  return tap?.notification.request.content.data;
}
