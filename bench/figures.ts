/** Default export of each `bench/<name>.bench.ts`: runs the measurement and returns its figures. */
export type Bench = () => Promise<Figures>;

export interface Figures {
  readonly title: string;
  readonly lines: readonly (readonly [label: string, figure: string])[];
}
