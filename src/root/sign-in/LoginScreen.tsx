import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Image, ScrollView, type ScrollViewInstance, StyleSheet, Text, View, type ViewInstance } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { watchKeyboardHeight } from '@/platform/keyboard';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';

import { KEYBOARD_SETTLE_MS, loginFieldScrollY, loginScrollPadding } from './loginLayout';
import { SignInForm } from './SignInForm';

export function LoginScreen() {
  const { loginCardMaxWidth, isCompact } = useLayoutBreakpoint();
  const styles = useStyles(buildStyles);
  const [keyboardHeight, setKeyboardHeight] = useState(0);
  const coveredHeight = useKeyboardCoveredInset();
  const scroll = useRef<ScrollViewInstance>(null);
  const content = useRef<ViewInstance>(null);
  const scrollTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => watchKeyboardHeight(setKeyboardHeight), []);
  useEffect(() => () => clearTimeout(scrollTimer.current), []);

  const focusedRow = useRef<ViewInstance>(null);
  const bringIntoView = (row: ViewInstance | null) => {
    focusedRow.current = row;
    clearTimeout(scrollTimer.current);
    scrollTimer.current = setTimeout(() => {
      if (!content.current) return;
      row?.measureLayout(content.current, (_left, top) =>
        scroll.current?.scrollTo({ y: loginFieldScrollY(top), animated: true }),
      );
    }, KEYBOARD_SETTLE_MS);
  };

  // Before the keyboard is open, there may be too little to scroll.
  const bringBackIntoView = useEffectEvent(() => bringIntoView(focusedRow.current));
  useEffect(() => {
    if (coveredHeight > 0) bringBackIntoView();
  }, [coveredHeight]);

  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.page}>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="none"
        showsVerticalScrollIndicator={false}
      >
        <View
          ref={content}
          role="main"
          collapsable={false}
          style={[
            styles.content,
            !isCompact && styles.roomyContent,
            { paddingBottom: loginScrollPadding(getDeviceInfo().os, keyboardHeight) },
          ]}
        >
          <View style={styles.hero}>
            <Image
              source={require('../../../assets/images/harbo-logo.png')}
              accessible
              accessibilityLabel="HARBO"
              resizeMode="contain"
              style={styles.logo}
            />
            <Text role="heading" style={styles.title}>
              {isOwnerHarboApp() ? 'Truck Owner HARBO' : getAppDisplayName()}
            </Text>
          </View>

          <View role="form" style={[styles.card, { maxWidth: loginCardMaxWidth }]}>
            <SignInForm onFocusedRow={bringIntoView} />
          </View>
        </View>
        {/* Without this space, a small phone can't scroll the fields above the keyboard. */}
        <View style={{ height: coveredHeight }} />
      </ScrollView>
    </SafeAreaView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    content: { alignItems: 'center', gap: PREMIUM_SPACE.xl, padding: PREMIUM_SPACE.lg, paddingTop: PREMIUM_SPACE.xl },
    roomyContent: { paddingTop: 56 },
    hero: { alignItems: 'center', gap: PREMIUM_SPACE.xs },
    logo: { width: 160, height: 64 },
    title: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', textAlign: 'center', color: palette.ink },
    card: {
      width: '100%',
      gap: PREMIUM_SPACE.lg,
      padding: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
  });
