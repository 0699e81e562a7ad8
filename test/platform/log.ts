/** All lines in the log, oldest first. */
export const loggedLines: string[] = [];

function write(text: string, error?: unknown): void {
  loggedLines.push(error === undefined ? text : `${text} ${error instanceof Error ? error.message : String(error)}`);
}

export const log = { warn: write, error: write };
