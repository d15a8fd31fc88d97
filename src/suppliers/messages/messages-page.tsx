import { useState } from 'react';
import { Text } from 'react-native-paper';
import { formatDateTime } from '@/core/formats/value-formats';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { SurfaceCard } from '@/design/cards/surface-card';
import { PageFooter } from '@/design/page/page-footer';
import { useTheme } from '@/design/theme/use-theme';
import { ListPage } from '@/pages/list-page';
import type { SupplierThread } from '@/records/supplier';
import { useSupplierThreads } from '../queries';
import { NewConversation } from './new-conversation';

export function SupplierMessagesPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const threads = useSupplierThreads(orgId);
  const [isStarting, setIsStarting] = useState(false);
  return (
    <>
      <ListPage
        title="Messages"
        header={{ hideCart: true }}
        list={threads}
        row={(thread) => <ThreadCard {...thread} />}
        empty={{ title: 'No conversations yet. Start one with a connected organization.', description: '' }}
        footer={
          <PageFooter>
            <AppButton mode="contained" size="lg" icon="plus" onPress={() => setIsStarting(true)}>
              New conversation
            </AppButton>
          </PageFooter>
        }
      />
      <NewConversation orgId={orgId} visible={isStarting} onClose={() => setIsStarting(false)} />
    </>
  );
}

function ThreadCard({ id, subject, updated_at }: SupplierThread) {
  const { colors } = useTheme();
  return (
    <SurfaceCard onPress={() => goTo(workspaceRoutes.supplierMessage(id))}>
      <Text variant="titleMedium">{subject || `Thread #${id}`}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        Updated {formatDateTime(updated_at, 'lll')}
      </Text>
    </SurfaceCard>
  );
}
