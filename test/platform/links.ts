import { createListeners } from '../../src/platform/listeners';

let launch: string | null = null;
const listeners = createListeners<[address: string]>();

export function setLaunchLink(address: string | null): void {
  launch = address;
}

export const openLink = listeners.tell;

export async function launchLink(): Promise<string | null> {
  return launch;
}

export const onLink = listeners.add;

/** Every address handed to the system, oldest first. */
export const openedOutside: string[] = [];

let refusal: Error | null = null;

/** Lets the system refuse addresses from now on, or take them again. */
export function refuseAddresses(error: Error | null): void {
  refusal = error;
}

export async function openOutside(address: string): Promise<void> {
  if (refusal) throw refusal;
  openedOutside.push(address);
}

export async function openAppSettings(): Promise<boolean> {
  return true;
}
