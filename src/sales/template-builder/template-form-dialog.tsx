import { Alert, StyleSheet, View } from 'react-native';
import { Divider, Switch, Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Chip } from '@/design/texts/chip';
import { AppSectionHeader } from '@/design/texts/section-header';
import { FieldFrame } from '@/forms/field-frame';
import { SelectInput } from '@/forms/select-input';
import { TextInput } from '@/forms/text-input';
import { useCreateReceiptTemplate, useUpdateReceiptTemplate } from '@/organizations/queries';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { ReceiptTemplate } from '@/records/receipt-template';
import {
  docTypeOptions,
  draftOf,
  isRequired,
  moveSection,
  ORIENTATION_OPTIONS,
  PAGE_SIZE_OPTIONS,
  SELECTABLE_SECTIONS,
  toggleSection,
  withType,
} from './template-layouts';

type TemplateFormDialogProps = {
  visible: boolean;
  onClose: () => void;
  orgId: number;
  /** Absent for a new template. */
  template?: ReceiptTemplate;
};

/** Creates or edits a template. */
export function TemplateFormDialog({ visible, onClose, orgId, template }: TemplateFormDialogProps) {
  const { showSnackbar } = useAlertOperations();
  const creating = useCreateReceiptTemplate(orgId);
  const updating = useUpdateReceiptTemplate(orgId);
  const saving = useSaveForm({
    start: draftOf(template),
    save: (draft, changes) => {
      const name = draft.name.trim();
      return template
        ? updating.mutateAsync({ templateId: template.id, payload: { ...changes, name } })
        : creating.mutateAsync({ ...draft, name, section_config: {} });
    },
    done: { title: 'Saved', message: 'Receipt template saved.' },
    onSaved: onClose,
    failed: { title: 'Save failed', message: 'Unable to save receipt template.' },
  });
  const { f, submit } = saving;
  const { values, setValues, setField } = saving.form;
  const { name, footer_note, sections } = values;
  const hasNote = sections.includes('FOOTER_NOTE');

  const trySaving = () => {
    if (name === '') {
      Alert.alert('Name is required', 'Please enter a name for the template.');
    } else if (hasNote && footer_note === '') {
      Alert.alert(
        'Footer note is required',
        'Please enter a footer note for the template or remove the footer note from the sections list.',
      );
    } else if (name.trim() === '') {
      showSnackbar({ title: 'Missing name', message: 'Template name is required.', variant: 'error' });
    } else {
      void submit();
    }
  };

  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title={template ? 'Edit Template' : 'New Template'}
      form={saving}
      action={{ label: template ? 'Save' : 'Create', onPress: trySaving }}
    >
      <Text variant="bodyMedium">
        Configure receipt template layout, structure and sections. You can create multiple templates for different
        receipt layouts.
      </Text>
      <TextInput
        {...f.text('name')}
        title="Template name"
        placeholder="Enter template name"
        helperText="Template name is required and will be used to identify this template. Examples: Default Receipt Template, Initial Sale Receipt Template, Delivery Receipt Template, Return Receipt Template, etc."
      />
      <SelectInput
        {...f.raw<string>('doc_type')}
        label="Document type"
        border
        options={docTypeOptions}
        onChange={(type) => setValues((draft) => withType(draft, type))}
        helperText="Select the type of document this template should be used for."
      />
      <SelectInput
        {...f.raw<string>('page_size')}
        label="Page size"
        border
        options={PAGE_SIZE_OPTIONS}
        // "Custom" is not among the options, but a stored template may have it.
        placeholder={capitalizeStr(values.page_size)}
        helperText="This will determine the width and height of the receipt template. If custom is selected, you can specify the width and height of the template."
      />
      {values.page_size === 'custom' ? (
        <View style={styles.measures}>
          <View style={styles.fill}>
            <TextInput
              {...f.decimalText('custom_width')}
              title="Custom width"
              placeholder="Enter custom width"
              helperText="Enter custom width for the template"
            />
          </View>
          <View style={styles.fill}>
            <TextInput
              {...f.decimalText('custom_height')}
              title="Custom height"
              placeholder="Enter custom height"
              helperText="Enter custom height for the template"
            />
          </View>
        </View>
      ) : null}
      <SelectInput
        {...f.raw<string>('orientation')}
        label="Orientation"
        border
        options={ORIENTATION_OPTIONS}
        helperText="This will determine the layout orientation. If landscape is selected, the width and height of the selected template page size will be swapped."
      />
      <AppSurface padding={{ horizontal: 16 }}>
        <ListRow
          title="Set as default template"
          right={
            <Switch
              value={values.is_default}
              onValueChange={(isDefault) => setField('is_default', isDefault)}
              accessibilityLabel="Set as default template"
            />
          }
          last
        />
      </AppSurface>

      <Divider />
      <AppSectionHeader title="Sections (Toggle visibility)" />
      <View style={styles.chips}>
        {SELECTABLE_SECTIONS.map((id) => (
          <Chip
            key={id}
            size="lg"
            variant="primary"
            selected={sections.includes(id)}
            onPress={() => setValues((draft) => ({ ...draft, sections: toggleSection(draft, id) }))}
          >
            {`${capitalizeStr(id)}${isRequired(values.doc_type, id) ? ' • Required' : ''}`}
          </Chip>
        ))}
      </View>
      {hasNote ? (
        <TextInput
          {...f.text('footer_note')}
          title="Footer Note"
          placeholder="Enter note"
          multiline
          numberOfLines={5}
          helperText="This note will be displayed at the bottom of the receipt template. You can use this to display additional information such as terms and conditions, return policy or a thank you message, etc."
        />
      ) : null}

      <Divider />
      <AppSectionHeader title="Sections order" />
      <FieldFrame {...f.raw<string[]>('sections')}>
        <SectionOrder
          sections={sections}
          move={(id, direction) =>
            setValues((draft) => ({ ...draft, sections: moveSection(draft.sections, id, direction) }))
          }
        />
      </FieldFrame>
    </FormSheet>
  );
}

type SectionOrderProps = { sections: string[]; move: (id: string, direction: 'up' | 'down') => void };

const SectionOrder = ({ sections, move }: SectionOrderProps) => (
  <View>
    {sections.map((id, index) => {
      const label = capitalizeStr(id);
      return (
        <View key={id} style={styles.place}>
          <Text variant="bodyLarge" style={styles.fill}>{`${index + 1}. ${label}`}</Text>
          <AppButton disabled={index === 0} accessibilityLabel={`Up: ${label}`} onPress={() => move(id, 'up')}>
            Up
          </AppButton>
          <AppButton
            disabled={index === sections.length - 1}
            accessibilityLabel={`Down: ${label}`}
            onPress={() => move(id, 'down')}
          >
            Down
          </AppButton>
        </View>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  measures: { flexDirection: 'row', gap: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  place: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
});
