let launch: string | null = null;
const listeners = new Set<(address: string) => void>();

export function setLaunchLink(address: string | null): void {
  launch = address;
}

export function openLink(address: string): void {
  for (const listener of [...listeners]) listener(address);
}

export async function launchLink(): Promise<string | null> {
  return launch;
}

export function onLink(listener: (address: string) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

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
