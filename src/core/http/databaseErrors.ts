export const SERVER_ERROR_MESSAGE = 'A server error occurred. Try again later.';

const DATABASE_ERROR = /SQLSTATE\[\w+\]/;

/** What a server says, unless it only passes on what its database has said. */
export function wordsForUsers(words: string): string {
  return DATABASE_ERROR.test(words) ? SERVER_ERROR_MESSAGE : words;
}

/** Of a database's error the code alone: the rest may hold records. */
export function wordsForLog(words: string): string {
  return DATABASE_ERROR.exec(words)?.[0] ?? words;
}
