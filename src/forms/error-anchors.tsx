import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import type { ScrollView, View } from 'react-native';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { Banner } from '@/design/states/banner';

/** The fields of one form that show an error. */
export type ErrorAnchors = Set<View>;

const AnchorsContext = createContext<ErrorAnchors | null>(null);

export type AppFormProps = {
  anchors?: ErrorAnchors | null;
  /** The form is being sent. */
  isSending?: boolean;
  /** What became of the last try. Shown below the fields, beside the button. */
  note?: string;
};

/** Ties the fields inside it to their form. */
export function AppForm({ anchors = null, isSending, note, children }: AppFormProps & { children?: ReactNode }) {
  return (
    <AnchorsContext value={anchors}>
      <DisabledWhileSending isSending={isSending}>{children}</DisabledWhileSending>
      <Banner variant="warning" message={note} />
    </AnchorsContext>
  );
}

/** The `ref` for a field's outermost view, by which a refused form finds its first error to scroll to. */
export function useErrorAnchor(inError: boolean) {
  const anchors = useContext(AnchorsContext);
  const ref = useRef<View>(null);
  useLayoutEffect(() => {
    const view = ref.current;
    if (!view || !anchors || !inError) return;
    anchors.add(view);
    return () => {
      anchors.delete(view);
    };
  }, [anchors, inError]);
  return ref;
}

const SPACE_ABOVE = 24;

/** Brings the topmost field in error into view. */
export async function scrollToFirst(anchors: ErrorAnchors, scrollView: ScrollView | null | undefined) {
  // The scroll view has this method, but its types lack it.
  const content = (scrollView as { getInnerViewRef?: () => View | null } | null | undefined)?.getInnerViewRef?.();
  if (!scrollView || !content || anchors.size === 0) return;
  const tops = await Promise.all(
    [...anchors].map(
      (view) =>
        new Promise<number>((resolve) => {
          view.measureLayout(
            content,
            (_left, top) => resolve(top),
            () => resolve(Number.POSITIVE_INFINITY),
          );
        }),
    ),
  );
  const first = Math.min(...tops);
  if (Number.isFinite(first)) scrollView.scrollTo({ y: Math.max(0, first - SPACE_ABOVE), animated: true });
}
