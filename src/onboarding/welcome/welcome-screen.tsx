import { type Href, useRouter } from 'expo-router';
import { type ComponentType, useEffect, useState } from 'react';
import { Animated, Easing, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { KelvaroBrandLockup } from '@/design/pictures/brand-mark';
import { useReducedMotion } from '@/design/theme/use-reduced-motion';
import { useTheme } from '@/design/theme/use-theme';
import { BusinessStorePicture } from '../pictures/business-store';
import { InvitePicture } from '../pictures/invite';
import { WelcomePicture } from '../pictures/welcome';

type Slide = { title: string; message: string; Picture: ComponentType<{ width: number; height: number }> };

const SLIDES: Slide[] = [
  {
    title: 'Welcome to Kelvaro',
    message: 'A simpler way to run your business, stay organised and keep everything moving from one place.',
    Picture: WelcomePicture,
  },
  {
    title: 'Your business, better connected',
    message:
      'Manage your products, inventory, sales, stores, team, finances, insights and more together, in a single app.',
    Picture: BusinessStorePicture,
  },
  {
    title: "You've made the right decision",
    message: "Next, let's get you set up on Kelvaro. First, create an account or sign in, so that we know who you are.",
    Picture: InvitePicture,
  },
];
const LAST = SLIDES.length - 1;
const SLIDE_MS = 10_000;
const PICTURE_HEIGHT = { full: 290, medium: 160, small: 96 };
const TALL_WINDOW = 900;
const SHORT_WINDOW = 700;
const ANIMATION = { duration: 280, easing: Easing.out(Easing.cubic), useNativeDriver: true };

/** Each slide fades in and moves up a little. */
function useSlideAnimation(index: number) {
  const isMotionReduced = useReducedMotion();
  const [progress] = useState(() => new Animated.Value(1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: every slide enters anew
  useEffect(() => {
    if (isMotionReduced) return;
    progress.setValue(0);
    Animated.timing(progress, { toValue: 1, ...ANIMATION }).start();
  }, [index, isMotionReduced, progress]);
  return {
    opacity: progress.interpolate({ inputRange: [0, 1], outputRange: [0.2, 1] }),
    transform: [{ translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [12, 0] }) }],
  };
}

function Dots({ index }: { index: number }) {
  const { colors } = useTheme();
  return (
    <View role="img" accessibilityLabel={`Slide ${index + 1} of ${SLIDES.length}`} style={styles.dots}>
      {SLIDES.map(({ title }, position) => (
        <View
          key={title}
          style={[
            styles.dot,
            position === index
              ? { width: 26, backgroundColor: colors.primary }
              : { backgroundColor: colors.outlineVariant },
          ]}
        />
      ))}
    </View>
  );
}

/** The first screen of a guest. The slides advance by themselves and end with "Sign up" and "Log in". */
export function WelcomeScreen() {
  const router = useRouter();
  const { colors, dark } = useTheme();
  const { setGuestOnboardingCompleted } = useLocalAuth();
  const [index, setIndex] = useState(0);
  const animatedStyle = useSlideAnimation(index);
  const isLast = index === LAST;
  const { height } = useWindowDimensions();
  // The last slide has a smaller picture, so that both buttons fit without scrolling.
  const isSmall = isLast && height < TALL_WINDOW;
  const pictureHeight = PICTURE_HEIGHT[isSmall ? 'small' : height < SHORT_WINDOW ? 'medium' : 'full'];

  useEffect(() => {
    if (index === LAST) return;
    const timer = setTimeout(() => setIndex(index + 1), SLIDE_MS);
    return () => clearTimeout(timer);
  }, [index]);

  const leaveFor = (href: Href) => {
    setGuestOnboardingCompleted(true);
    router.replace(href);
  };
  const { title, message, Picture } = SLIDES[index] as Slide;
  const goBack = () => setIndex(index - 1);

  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <Animated.View style={[styles.block, animatedStyle]}>
          <KelvaroBrandLockup wordmarkWidth={120} gap={10} showTagline reversed={dark} />
          <View
            style={[
              styles.frame,
              { height: pictureHeight },
              !isSmall && { borderWidth: 1, backgroundColor: colors.surface, borderColor: colors.surfaceVariant },
            ]}
          >
            <Picture width={320} height={pictureHeight - 16} />
          </View>
          <Dots index={index} />
          <Text variant="headlineSmall" role="heading" style={styles.title}>
            {title}
          </Text>
          <Text variant="bodyLarge" style={[styles.message, { color: colors.onSurfaceVariant }]}>
            {message}
          </Text>
          {isLast ? (
            <View style={styles.choice}>
              <View style={styles.group}>
                <Text variant="titleMedium">New to Kelvaro?</Text>
                <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
                  Create your account first. Once you're in, we'll help you choose how you want to use Kelvaro.
                </Text>
              </View>
              <AppButton mode="contained" size="lg" icon="account-plus" onPress={() => leaveFor(APP_ROUTES.signUp)}>
                Sign up
              </AppButton>
              <View style={styles.group}>
                <Text variant="titleMedium">Already have an account?</Text>
                <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
                  Sign in and continue from where you left off.
                </Text>
              </View>
              <AppButton mode="outlined" size="lg" icon="login" onPress={() => leaveFor(APP_ROUTES.signIn)}>
                Log in
              </AppButton>
            </View>
          ) : null}
        </Animated.View>
      </ScrollView>
      <PageFooter>
        <View style={styles.bar}>
          {isLast ? (
            <View style={styles.part}>
              <AppButton mode="text" size="lg" icon="arrow-left" onPress={goBack}>
                Back
              </AppButton>
            </View>
          ) : (
            <>
              {index > 0 ? (
                <View style={styles.part}>
                  <AppButton mode="outlined" size="lg" onPress={goBack}>
                    Back
                  </AppButton>
                </View>
              ) : null}
              <View style={styles.part}>
                <AppButton mode="contained" size="lg" onPress={() => setIndex(index + 1)}>
                  Next
                </AppButton>
              </View>
            </>
          )}
        </View>
      </PageFooter>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: {
    width: '100%',
    maxWidth: MAX_CONTENT_WIDTH,
    alignSelf: 'center',
    flexGrow: 1,
    justifyContent: 'center',
    padding: 16,
  },
  block: { alignItems: 'center', gap: 16 },
  frame: {
    width: '100%',
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  dots: { flexDirection: 'row', gap: 8 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  title: { textAlign: 'center', fontWeight: '700' },
  message: { textAlign: 'center', maxWidth: 350 },
  choice: { alignSelf: 'stretch', gap: 10 },
  group: { alignItems: 'center', gap: 2, paddingTop: 4 },
  centred: { textAlign: 'center' },
  bar: { flexDirection: 'row', gap: 12 },
  part: { flex: 1 },
});
