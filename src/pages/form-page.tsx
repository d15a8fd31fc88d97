import type { ReactNode, RefObject } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { tellScroll } from '@/design/page/scroll-place';
import type { GlyphName } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { AppForm, type AppFormState } from '@/forms/use-app-form';
import { useLeaveQuestion } from './leave-question';
import { Page, type PageProps, pullToRefresh } from './page';

export type FormPageProps = Omit<PageProps, 'footer'> & {
  /** The result of `useSaveForm`. */
  form: {
    form: Pick<AppFormState<object>, 'formProps'>;
    scrollRef: RefObject<ScrollView | null>;
    submit: () => Promise<unknown>;
    isSaving: boolean;
    isChanged: boolean;
  };
  /** The main button. It is disabled without changes, unless it opens the next page, and while the form saves. */
  action: { label: string; icon?: GlyphName; leadsOn?: boolean };
  /** Why the record can no longer be changed. */
  locked?: string | false;
  /** A button on the left of the main one. */
  backAction?: ReactNode;
  /** A second button, on the right of the main one. */
  secondAction?: ReactNode;
  children: ReactNode;
};

/** A page with one form. Its main button stays visible. */
export function FormPage(props: FormPageProps) {
  const { form, action, locked, backAction, secondAction, refresh, children, ...frame } = props;
  const { isSaving, isChanged, submit, scrollRef } = form;
  const { label, icon, leadsOn = false } = action;
  useLeaveQuestion(isChanged && !isSaving && !locked && !frame.onClose);
  return (
    <Page
      {...frame}
      refresh={refresh}
      footer={
        <PageFooter note={locked}>
          <View style={styles.buttons}>
            {backAction}
            <AppButton
              size="lg"
              mode="contained"
              fullWidth
              icon={icon}
              loading={isSaving}
              disabled={isSaving || Boolean(locked) || !(isChanged || leadsOn)}
              onPress={() => void submit()}
            >
              {label}
            </AppButton>
            {secondAction}
          </View>
        </PageFooter>
      }
    >
      <ScrollView
        ref={scrollRef}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        onScroll={tellScroll}
        scrollEventThrottle={16}
        refreshControl={refresh && pullToRefresh(refresh)}
        contentContainerStyle={styles.fields}
      >
        <AppForm {...form.form.formProps}>{children}</AppForm>
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  fields: { padding: 16, paddingBottom: KELVARO_TOKENS.size.floatingRoom, gap: 20 },
  buttons: { flexDirection: 'row', gap: 12 },
});
