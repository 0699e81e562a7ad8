/**
 * Elements that long lists draw very often. The ones for browsers are faster than React Native's, because they support
 * no gestures and can't be measured.
 */
export { Pressable as PlainPressable, Text as PlainSpan, Text as PlainText, View as PlainView } from 'react-native';
export { ButtonPressable as PlainButton } from '@/ui/buttons/ButtonPressable';

/** Some phones need this for the round corners of a text's background. */
export const ROUNDED_TEXT_STYLE = { overflow: 'hidden' } as const;
