import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityIndicator, Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useDebounce } from '@/core/use-debounce';
import { useTyped } from '@/core/use-typed';
import { EmptyState } from '@/design/area-kit';
import { AppButton } from '@/design/button';
import { PressableSurface } from '@/design/pressable-surface';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { SearchInput } from '@/forms/search-input';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { refreshOf } from '@/pages/page';
import type { SupportRequest } from '@/records/support';
import { chatWithSupport, hasWhatsApp, writeToSupport } from './contact';
import { useSupportRequests } from './queries';
import { RequestForm } from './request-form';
import { RequestFacts, SupportStatusChip } from './request-kit';

/** The ways to people who help, and what the user has asked them so far. */
export function SupportPage() {
  const [search, setSearch] = useState('');
  const wanted = useDebounce(search);
  const requests = useSupportRequests(wanted);
  return (
    <RequestForm refresh={refreshOf([requests])} above={<ContactCard />}>
      <View style={styles.requests}>
        <AppSectionHeader title="My recent requests" />
        <RequestSearch text={search} onChange={setSearch} />
        <RecentRequests requests={requests} isSearch={wanted.trim() !== ''} />
      </View>
    </RequestForm>
  );
}

const ContactCard = () => (
  <AppSurface gap={12}>
    <AppSectionHeader
      title="Need help right now?"
      subtitle="Reach support directly, or send a ticket and we will reply with context from your account."
    />
    <AppButton mode="outlined" icon="email-outline" onPress={() => void writeToSupport()}>
      Email Support
    </AppButton>
    <AppButton
      mode="outlined"
      icon="whatsapp"
      disabled={!hasWhatsApp}
      onPress={() => void chatWithSupport('Hi Kelvaro support, I need help.')}
    >
      Contact on WhatsApp
    </AppButton>
  </AppSurface>
);

function RequestSearch({ text, onChange }: { text: string; onChange: (text: string) => void }) {
  const [typed, type] = useTyped(text, onChange);
  return <SearchInput searchQuery={typed} setSearchQuery={type} placeholder="Search subject, message, or email" />;
}

type RecentRequestsProps = { requests: ReturnType<typeof useSupportRequests>; isSearch: boolean };

function RecentRequests({ requests, isSearch }: RecentRequestsProps) {
  const { data, isPlaceholderData, hasNextPage, isFetchingNextPage, fetchNextPage } = requests;
  if (!data) return <InsteadOfPart query={requests} failed="Your requests could not be loaded." />;
  const found = data.pages.flatMap(({ results }) => results);
  if (found.length === 0) {
    // What the last search has found says nothing of the next.
    if (isPlaceholderData) return <ActivityIndicator accessibilityLabel="Loading" />;
    return <EmptyState message={isSearch ? 'No request of yours matches this.' : 'No support requests yet.'} />;
  }
  return (
    <>
      {found.map((request) => (
        <SupportRequestItem key={request.id} {...request} />
      ))}
      {hasNextPage ? (
        <AppButton
          mode="outlined"
          size="sm"
          icon="chevron-down"
          loading={isFetchingNextPage}
          disabled={isFetchingNextPage}
          onPress={() => void fetchNextPage()}
        >
          Load more requests
        </AppButton>
      ) : null}
    </>
  );
}

function SupportRequestItem(request: SupportRequest) {
  const router = useRouter();
  const { colors } = useTheme();
  const { id, subject, status, created_at, last_activity_at } = request;
  return (
    <PressableSurface onPress={() => router.navigate(workspaceRoutes.supportRequest(id))}>
      <View style={styles.request}>
        <View style={styles.texts}>
          <Text variant="titleSmall" numberOfLines={2}>
            {subject}
          </Text>
          <RequestFacts {...request} />
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {aliasDate(last_activity_at || created_at, true)}
          </Text>
        </View>
        <SupportStatusChip status={status} />
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  requests: { gap: 12 },
  request: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  texts: { flex: 1, minWidth: 0, gap: 4 },
});
