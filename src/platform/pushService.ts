import type { NotificationResponse } from 'expo-notifications';
import { Platform } from 'react-native';

/** The device's notifications. Every operation may fail. */
export interface PushService {
  /** Whether notifications are allowed. Asks the user if they aren't yet. */
  askPermission(): Promise<boolean>;
  /** Creates the channel for our notifications. Android needs it for their sound and importance. */
  prepareChannel(): Promise<void>;
  /** The address that the push service uses for this device. */
  deviceToken(projectId: string): Promise<string>;
  /** Calls `listener` with a notification's data when the user taps it. */
  onTap(listener: (data: unknown) => void): () => void;
  /** Data of the notification that has launched the app, until you call `forgetLaunchingTap`. */
  launchingTap(): unknown;
  forgetLaunchingTap(): void;
}

/** Null if notifications can't be received here. Fails if the installed app lacks the code for them. */
export async function loadPushService(): Promise<PushService | null> {
  const notifications = await import('expo-notifications');
  // How a notification appears while the app is open.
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
