import type { AppScreenLoaders } from '@/navigation/screens/appScreens';

/**
 * Every screen that tabs and modules open, each loaded on first use. The screens of one area share
 * a chunk on the web: import them from the area's own screen files only here.
 */
export const appScreens: AppScreenLoaders = {
  DocumentReviewScreen: async () => (await import('@/intake/DocumentReviewScreen')).DocumentReviewScreen,
};
