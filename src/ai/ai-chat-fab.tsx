import { usePathname } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useMessagePlace } from '@/core/alerts/message-room';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { Later } from '@/home/later';
import { DraggableButton } from './draggable-button';

/** The chat that the button opens from this page, or null if the user has none. */
function useAssistant() {
  const pathname = usePathname();
  const { can } = usePermissions();
  const { isAppLocked } = useLocalAuth();
  const isInChat = pathname.includes(APP_ROUTES.orgManagerAi) || pathname.includes(APP_ROUTES.orgAffiliateAi);
  if (isAppLocked || isInChat) return null;
  if (pathname.includes(APP_ROUTES.orgAffiliate)) {
    return { page: APP_ROUTES.orgAffiliateAi, label: 'Open affiliate help' };
  }
  return can('use_ai_chat') ? { page: APP_ROUTES.orgManagerAi, label: 'Open AI assistant' } : null;
}

/** Opens the assistant from every page of the signed-in area. It floats above the buttons at the end of a page. */
export const AIChatFAB = () => (
  // Drawn after the first page and its tabs.
  <Later afterMs={2500}>{() => <FloatingButton />}</Later>
);

function FloatingButton() {
  const window = useWindowDimensions();
  const assistant = useAssistant();
  const { atTop: isBeneathWindow, above: footerHeight } = useMessagePlace();
  const [area, setArea] = useState<{ width: number; height: number }>();
  return (
    <View style={styles.area} onLayout={({ nativeEvent }) => setArea(nativeEvent.layout)}>
      {area ? (
        <DraggableButton
          // After a change of the window's size it starts in its corner again.
          key={`${window.width}x${window.height}`}
          area={area}
          footerHeight={footerHeight}
          label={assistant?.label}
          isHidden={!assistant || isBeneathWindow}
          onPress={() => assistant && goTo(routeHref(assistant.page))}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // `overflow`: the button would make the page wider in a phone's browser when it moves out.
  area: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'box-none', zIndex: 50 },
});
