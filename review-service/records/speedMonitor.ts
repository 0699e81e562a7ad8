/** The limits by which the fleet is watched, and the checks that don't finish today. */
export interface SpeedMonitor {
  speedLimitKmh: number;
  nightStart: string;
  nightEnd: string;
  /** Names of checks, such as "gps"; tests fill it. */
  readonly unfinishedChecks: string[];
}

export function seedSpeedMonitor(): SpeedMonitor {
  return { speedLimitKmh: 80, nightStart: '22:00', nightEnd: '05:00', unfinishedChecks: [] };
}
