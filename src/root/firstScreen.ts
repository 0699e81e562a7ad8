import { hasModuleLink } from '@/core/startup/recordLink';
import { readSessionNav } from '@/core/startup/sessionNav';
import { getBrowserPage } from '@/platform/browserPage';
import { keyValueStore } from '@/platform/keyValueStore';

const KEY = 'harbo.lastHomeScreen';

/** "none" stands for users who start on another tab. */
export type HomeScreen = 'office' | 'driver' | 'none';

/**
 * Loads the code of the screen that the user will probably see first: a linked module, or the home screen that was last
 * shown on this device. Usually, the same user signs in again.
 */
export async function loadFirstScreen(): Promise<void> {
  if (hasModuleLink(getBrowserPage()?.address() ?? '')) {
    await import('@/navigation/workspace/ModulesScreen');
    return;
  }
  // After a reload, the modules open again instead of the home screen.
  if (readSessionNav()?.tab === 'Modules') return;
  const last = await keyValueStore.get(KEY);
  if (last === 'office') await import('@/dashboard/DashboardScreen');
  if (last === 'driver') await import('@/driver/home/DriverDashboardScreen');
}

export function saveHomeScreen(home: HomeScreen): void {
  keyValueStore.set(KEY, home).catch(() => {});
}
