const { withMainActivity } = require('expo/config-plugins');

const START = 'override fun onCreate(savedInstanceState: Bundle?) {\n';
const FORGET = `    val isFromHistory = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isFromHistory) intent = android.content.Intent()
`;

/**
 * After Android has ended the app in the background, it starts it with the same shared file, link or notification as
 * before. The user has already dealt with it, so it must not open again.
 */
module.exports = function forgetOldIntent(config) {
  return withMainActivity(config, (activity) => {
    const { contents } = activity.modResults;
    // An existing Android project already has these lines.
    if (contents.includes(FORGET)) return activity;
    if (!contents.includes(START))
      throw new Error('The main activity has changed: forgetOldIntent.js must be adapted.');
    activity.modResults.contents = contents.replace(START, START + FORGET);
    return activity;
  });
};
