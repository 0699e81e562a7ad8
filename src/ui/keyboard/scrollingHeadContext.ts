import { createContext, type ReactNode } from 'react';

/** What stands above a page and scrolls away with it: the page's own scroll container draws it. */
export const ScrollingHeadContext = createContext<ReactNode>(null);
