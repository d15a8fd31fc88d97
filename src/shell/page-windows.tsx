import { type ErrorBoundaryProps, usePathname } from 'expo-router';
import { Try } from 'expo-router/build/views/Try';
import { cloneElement, type ReactElement, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Portal } from 'react-native-paper';
import { FailedPage } from './failed-page';

type Windows = {
  mount: (window: ReactNode) => number;
  update: (key: number, window: ReactNode) => void;
  unmount: (key: number) => void;
};

/**
 * Renders the dialogs and sheets of pages. They are outside their pages here, where the pages' error boundaries don't
 * catch what they throw, so each gets its own boundary.
 */
export class PageWindows extends Portal.Host {
  override render() {
    const host = super.render() as ReactElement<{ value: Windows }>;
    const { mount, update, unmount } = host.props.value;
    const value: Windows = {
      mount: (window) => mount(guarded(window)),
      update: (key, window) => update(key, guarded(window)),
      unmount,
    };
    return cloneElement(host, { value });
  }
}

const guarded = (window: ReactNode) => <Try catch={FailedWindow}>{window}</Try>;

/** Covers its page, and closes with it. */
function FailedWindow(failure: ErrorBoundaryProps) {
  const pathname = usePathname();
  const [failedAt] = useState(pathname);
  if (pathname !== failedAt) return null;
  return (
    <View style={StyleSheet.absoluteFill}>
      <FailedPage {...failure} />
    </View>
  );
}
