/** What a file `bench/<name>.bench.ts` exports as its default: it measures and gives its figures. */
export type Bench = () => Promise<Figures>;

export interface Figures {
  readonly title: string;
  readonly lines: readonly (readonly [label: string, figure: string])[];
}
