/** What people call any file that holds lines. */
export const LIST_NAMES = 'fail[ie]|files?|sheets?|excel|orodha|list|karatasi|daftari|kitabu|cashbook';
