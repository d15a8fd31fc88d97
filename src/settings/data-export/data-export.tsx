import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ProgressBar, Text } from 'react-native-paper';
import { type StateAction, StateActions } from '@/design/buttons/state-action';
import { AppSurface } from '@/design/cards/surface';
import { PageFooter } from '@/design/page/page-footer';
import { IonGlyph } from '@/design/pictures/glyph';
import { TitleLGText } from '@/design/texts/typography';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet } from '@/design/windows/sheet';
import { useOpenings } from '@/design/windows/use-openings';
import type { Choice } from '@/forms/choice-sheet';
import { DefaultOptionRow } from '@/forms/option-row';
import { DELIVERIES, FORMATS, USUAL_EXPORT } from './choices';
import { DataStep } from './data-step';
import { ReadyExport } from './ready-export';
import { useExport } from './use-export';
import { useExportLink } from './use-export-link';

interface DataExportProps {
  visible: boolean;
  onClose: () => void;
}

/** Takes the organization's sales and stock out of the app as a file. Each opening begins anew. */
export function DataExport({ visible, onClose }: DataExportProps) {
  return <ExportWizard key={useOpenings(visible)} visible={visible} onClose={onClose} />;
}

interface Stage {
  title: string;
  text?: string;
  content: ReactNode;
  action?: StateAction;
  secondaryAction?: StateAction;
}

function ExportWizard({ visible, onClose }: DataExportProps) {
  const { colors } = useTheme();
  const [request, setRequest] = useState(USUAL_EXPORT);
  const [step, setStep] = useState<'data' | 'format' | 'delivery'>('data');
  const exporting = useExport(request.delivery_method, visible);
  const { state, problem, progress } = exporting;
  const link = useExportLink(exporting, onClose);
  const change = (changes: Partial<typeof request>) => setRequest((latest) => ({ ...latest, ...changes }));

  const begin = async () => {
    await exporting.start(request);
    // After a failure the wizard shows its first step again.
    setStep('data');
  };

  const views: Record<typeof step | 'progress' | 'complete', () => Stage> = {
    data: () => ({
      title: 'Select Data to Export',
      text: "Choose what you'd like to download.",
      content: <DataStep request={request} change={change} />,
      action: { label: 'Continue', disabled: !request.data_types.length, onPress: () => setStep('format') },
      secondaryAction: { label: 'Cancel', onPress: onClose },
    }),
    format: () => ({
      title: 'Choose Export Format',
      text: 'Select how you want your data formatted.',
      content: <Choices choices={FORMATS} current={request.format} onChoose={(format) => change({ format })} />,
      action: { label: 'Continue', onPress: () => setStep('delivery') },
      secondaryAction: { label: 'Back', onPress: () => setStep('data') },
    }),
    delivery: () => ({
      title: 'How to Receive Export',
      text: 'Choose how you want to get your file.',
      content: (
        <Choices
          choices={DELIVERIES}
          current={request.delivery_method}
          onChoose={(delivery_method) => change({ delivery_method })}
        />
      ),
      action: { label: 'Export Now', onPress: () => void begin() },
      secondaryAction: { label: 'Back', onPress: () => setStep('format') },
    }),
    progress: () => ({
      title: 'Preparing Export...',
      text: 'This may take a moment.',
      content: (
        <>
          {/* In a browser the bar takes all the height that it finds. */}
          <View style={styles.bar}>
            <ProgressBar progress={progress.percent / 100} />
          </View>
          <Text variant="bodyMedium">{`${progress.percent}% Complete`}</Text>
          <Text variant="bodyMedium">{progress.text}</Text>
        </>
      ),
    }),
    complete: () => ({
      title: 'Export Ready!',
      text: link.notice,
      content: <ReadyExport request={request} exporting={exporting} onCopy={link.copy} />,
      ...(request.delivery_method === 'download'
        ? {
            action: { label: 'Download Now', onPress: link.download },
            secondaryAction: { label: 'Discard Export', onPress: onClose },
          }
        : { secondaryAction: { label: 'Close', onPress: onClose } }),
    }),
  };
  const shown = state === 'choosing' ? step : state;
  const { title, text, content, action, secondaryAction } = views[shown]();

  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title="Export My Data"
      footer={
        secondaryAction ? (
          <PageFooter key={shown} note={shown === 'data' && !request.data_types.length && 'Choose what to export.'}>
            <StateActions size="lg" action={action} secondaryAction={{ variant: 'primary', ...secondaryAction }} />
          </PageFooter>
        ) : null
      }
    >
      <TitleLGText role="heading">{title}</TitleLGText>
      {text ? <Text variant="bodyMedium">{text}</Text> : null}
      {problem && shown === 'data' ? (
        <Text variant="bodyMedium" role="alert" style={{ color: colors.error }}>
          {problem}
        </Text>
      ) : null}
      {content}
    </Sheet>
  );
}

interface ChoicesProps<Value> {
  choices: Choice<Value>[];
  current: Value;
  onChoose: (value: Value) => void;
}

function Choices<Value extends string>({ choices, current, onChoose }: ChoicesProps<Value>) {
  const { colors } = useTheme();
  return (
    <AppSurface padding={0}>
      {choices.map(({ icon, ...choice }) => (
        <DefaultOptionRow
          key={choice.value}
          item={{ ...choice, icon: <IonGlyph name={icon} size={22} color={colors.primary} /> }}
          isSelected={choice.value === current}
          isParent
          isMultiple={false}
          onPress={() => onChoose(choice.value)}
        />
      ))}
    </AppSurface>
  );
}

const styles = StyleSheet.create({ bar: { height: 4 } });
