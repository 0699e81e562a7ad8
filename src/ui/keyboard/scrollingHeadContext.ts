import { createContext, type ReactNode } from 'react';

/** Content to show at the top of a page. The page's own scroll view draws it, so that it scrolls away with the page. */
export const ScrollingHeadContext = createContext<ReactNode>(null);
