export const SERVER_ERROR_MESSAGE = 'A server error occurred. Try again later.';

const DATABASE_ERROR = /SQLSTATE\[\w+\]/;

/** Replaces a message that comes from the server's database by a general one. */
export function hideDatabaseDetails(message: string): string {
  return DATABASE_ERROR.test(message) ? SERVER_ERROR_MESSAGE : message;
}

/** Only the code of a database error, because the rest may contain records. */
export function redactDatabaseError(words: string): string {
  return DATABASE_ERROR.exec(words)?.[0] ?? words;
}
