/** Speed limit and night hours for the fleet, and the checks that are still running. */
export interface SpeedMonitor {
  speedLimitKmh: number;
  nightStart: string;
  nightEnd: string;
  /** Names such as "gps". Tests add them to see screens with incomplete data. */
  readonly unfinishedChecks: string[];
}

export function seedSpeedMonitor(): SpeedMonitor {
  return { speedLimitKmh: 80, nightStart: '22:00', nightEnd: '05:00', unfinishedChecks: [] };
}
