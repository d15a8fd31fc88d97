import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { AppButton } from '@/design/buttons/button';
import { ListSection } from '@/design/lists/list-section';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfData } from '@/pages/instead-of-data';
import { TabContent } from '@/pages/tabbed-page';
import type { Organization } from '@/records/organization';
import { useOrganizationSettings } from '../queries';
import { Policies } from './policies';

interface SettingsSectionProps {
  org: Organization;
  onDeleteOrganization: () => void;
  onSaved: () => void;
}

/** The rules that an organization sets for all of its stores. */
export function SettingsSection({ org, onDeleteOrganization, onSaved }: SettingsSectionProps) {
  const { isOwner } = usePermissions();
  const settings = useOrganizationSettings(org.id);
  return (
    <TabContent>
      <SectionTitle title="Organization Settings" subtitle="For all of your stores" />
      {settings.data ? (
        <Policies orgId={org.id} settings={settings.data} onSaved={onSaved} />
      ) : (
        <InsteadOfData query={settings} />
      )}
      {/* Waits for the settings above, which would push this section down. */}
      {settings.isLoading ? null : (
        <ListSection title="Danger Zone">
          <View style={styles.danger}>
            {isOwner ? (
              <AppButton mode="contained" variant="error" icon="delete" onPress={onDeleteOrganization}>
                Delete organization
              </AppButton>
            ) : (
              <Text variant="bodyMedium">Only the organization owner can delete this organization.</Text>
            )}
          </View>
        </ListSection>
      )}
    </TabContent>
  );
}

const styles = StyleSheet.create({
  danger: { paddingVertical: 16 },
});
