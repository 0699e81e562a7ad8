/**
 * For what a long list draws again and again: React Native's own elements. The browser's twins are lighter: they take no
 * gestures, and nobody can measure them.
 */
export { Pressable as PlainPressable, Text as PlainSpan, Text as PlainText, View as PlainView } from 'react-native';
export { ButtonPressable as PlainButton } from '@/ui/buttons/ButtonPressable';

/** For a text with round corners: without it, some phones fill them. */
export const ROUNDED_TEXT = { overflow: 'hidden' } as const;
