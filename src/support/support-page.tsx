import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useDebounce } from '@/core/use-debounce';
import { AppButton } from '@/design/buttons/button';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { AppSurface } from '@/design/cards/surface';
import { EmptyState } from '@/design/states/empty-message';
import { Spinner } from '@/design/states/spinner';
import { AppSectionHeader } from '@/design/texts/section-header';
import { SearchField } from '@/forms/search-input';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { itemsOf } from '@/pages/list-items';
import { More } from '@/pages/list-page';
import { refreshOf } from '@/pages/page';
import type { SupportRequest } from '@/records/support';
import { chatWithSupport, hasWhatsApp, writeToSupport } from './contact';
import { useSupportRequests } from './queries';
import { RequestForm } from './request-form';
import { RequestSummary } from './request-kit';

/** Contacts, the form for a new request, and the user's requests. */
export function SupportPage() {
  const [search, setSearch] = useState('');
  const wanted = useDebounce(search);
  const requests = useSupportRequests(wanted);
  return (
    <RequestForm refresh={refreshOf([requests])} above={<ContactCard />}>
      <View style={styles.requests}>
        <AppSectionHeader title="My recent requests" />
        <SearchField placeholder="Search subject, message, or email" text={search} onChange={setSearch} />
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

type RecentRequestsProps = { requests: ReturnType<typeof useSupportRequests>; isSearch: boolean };

function RecentRequests({ requests, isSearch }: RecentRequestsProps) {
  const { data, isPlaceholderData } = requests;
  if (!data) return <InsteadOfPart query={requests} failed="Your requests could not be loaded." />;
  const found = itemsOf(data);
  if (found.length === 0) {
    // These are still the results of the last search.
    if (isPlaceholderData) return <Spinner accessibilityLabel="Loading" />;
    return <EmptyState message={isSearch ? 'No request of yours matches this.' : 'No support requests yet.'} />;
  }
  return (
    <>
      {found.map((request) => (
        <SupportRequestItem key={request.id} {...request} />
      ))}
      <More list={requests} label="Load more requests" />
    </>
  );
}

function SupportRequestItem(request: SupportRequest) {
  return (
    <PressableSurface onPress={() => goTo(workspaceRoutes.supportRequest(request.id))}>
      <RequestSummary request={request} />
    </PressableSurface>
  );
}

const styles = StyleSheet.create({ requests: { gap: 12 } });
