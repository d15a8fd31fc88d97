/*
 * Lets the user edit the notification preferences in three cards: channels, quiet hours and single
 * event types. The page hands the loaded data to the cards, and each card sends back only the part
 * that changed. All changes run through one save function, which also reports failures. No card
 * keeps a copy of the stored values, apart from the text being typed into a time field, so what
 * shows follows the query.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { reportFailure } from '@/core/alerts/report-failure';
import {
  type PreferenceChange,
  useNotificationPreferences,
  useNotificationSavePreferences,
} from '@/core/notifications/notification-preferences';
import { useSiteContext } from '@/core/session/site-context';
import { AppSurface } from '@/design/cards/surface';
import type { PageHeaderProps } from '@/design/page/page-header';
import { Spinner } from '@/design/states/spinner';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { ListInput } from '@/forms/list-input';
import { SelectInput } from '@/forms/select-input';
import { TextInput } from '@/forms/text-input';
import { DataPage } from '@/pages/data-page';
import type { NotificationPreferences } from '@/records/notification';
import { NOTIFICATION_TYPE_GROUPS, toReadableLabel, toShortLabel } from './event-types';

/**
 * Stands for no single event, so it must not equal the name of an event type.
 */
const ALL = 'all';
/**
 * Flattens the groups into one list with the group in front: "wallet.withdrawal.paid" becomes
 * "Wallet - Withdrawal Paid".
 */
const EVENT_TYPES = [
  { value: ALL, label: 'All events' },
  ...Object.entries(NOTIFICATION_TYPE_GROUPS).flatMap(([group, types]) =>
    types.map((value) => ({ value, label: `${group} - ${toShortLabel(value)}` })),
  ),
];

/** Which notifications the user gets, and how. Each change is saved at once. */
export function NotificationPreferencesView({ header }: { header: PageHeaderProps }) {
  const preferences = useNotificationPreferences();
  const { mutateAsync, isPending } = useNotificationSavePreferences();
  // The promise is not returned, so a card can call this without awaiting it, and a failure ends
  // in the report here.
  const save = (change: PreferenceChange) => {
    mutateAsync(change).catch((error) => reportFailure(error, 'Please try again.', 'Preferences not saved'));
  };
  return (
    <DataPage title="Preferences" header={header} query={preferences}>
      {(data) => (
        <View style={styles.cards}>
          <Channels {...data} onChange={save} />
          <QuietHours {...data} onChange={save} />
          <EventTypes types={data.types} onChange={save} />
          <View style={styles.saving}>{isPending ? <Spinner /> : null}</View>
        </View>
      )}
    </DataPage>
  );
}

type Changing = { onChange: (change: PreferenceChange) => void };

/**
 * The mute switch and the channels share one list but not one place in the data: "mute_all" is a
 * field of its own, while "push" turned off is sent as { channels: { push: false } }, without the
 * other channels.
 */
function Channels({ mute_all, channels, onChange }: NotificationPreferences & Changing) {
  const { notificationPermissionStatus } = useSiteContext();
  // The rows follow the keys in the data, so a further channel appears without a change here.
  // Under mute_all they are disabled but still get their own values.
  const rows = Object.keys(channels).map((name) => ({ name, title: toReadableLabel(name), disabled: mute_all }));
  return (
    <AppSurface padding={{ horizontal: 16, bottom: 16 }}>
      <ListInput
        items={[{ name: 'mute_all', title: 'Mute all notifications' }, ...rows]}
        data={{ mute_all, ...channels }}
        onChange={(name, value) =>
          onChange(name === 'mute_all' ? { mute_all: value } : { channels: { [name]: value } })
        }
      />
      <Note
        title="Push status"
        text={
          notificationPermissionStatus === 'granted'
            ? 'Push notifications are enabled on this device.'
            : `Push permission: ${notificationPermissionStatus || 'unknown'}`
        }
      />
    </AppSurface>
  );
}

/**
 * The time fields are disabled while quiet hours are off, yet they still show the stored times.
 */
function QuietHours(props: NotificationPreferences & Changing) {
  const { quiet_hours_enabled, quiet_hours_start, quiet_hours_end, onChange } = props;
  return (
    <AppSurface padding={{ horizontal: 16, bottom: 16 }}>
      <ListInput
        items={[{ name: 'quiet_hours_enabled', title: 'Quiet hours' }]}
        data={{ quiet_hours_enabled }}
        onChange={(_, value) => onChange({ quiet_hours_enabled: value })}
      />
      <View style={styles.times}>
        <QuietTimeField
          title="Start time"
          placeholder="22:00"
          disabled={!quiet_hours_enabled}
          value={quiet_hours_start}
          onChange={(time) => onChange({ quiet_hours_start: time })}
        />
        <QuietTimeField
          title="End time"
          placeholder="07:00"
          disabled={!quiet_hours_enabled}
          value={quiet_hours_end}
          onChange={(time) => onChange({ quiet_hours_end: time })}
        />
      </View>
    </AppSurface>
  );
}

interface QuietTimeFieldProps {
  title: string;
  placeholder: string;
  disabled: boolean;
  value: string | null;
  onChange: (time: string | null) => void;
}

/** Saves each change, and shows the typed text until the field is left. */
function QuietTimeField({ value, onChange, ...field }: QuietTimeFieldProps) {
  // Undefined while nobody is typing. An empty string counts as typed, so clearing the field shows
  // it empty instead of bringing the old value back.
  const [typed, setTyped] = useState<string>();
  return (
    <TextInput
      {...field}
      fullWidth
      keyboardType="numbers-and-punctuation"
      value={typed ?? value ?? ''}
      onChangeText={(text) => {
        // Kept here because saving may lag behind the typing: a stored "21:" must not replace a
        // typed "21:30".
        setTyped(text);
        // A cleared field is passed on as null, not as an empty string.
        onChange(text || null);
      }}
      onBlur={() => setTyped(undefined)}
    />
  );
}

function EventTypes({ types, onChange }: Pick<NotificationPreferences, 'types'> & Changing) {
  const [type, setType] = useState(ALL);
  // With all events chosen there is no switch, just a hint at mute all. A single type without an
  // entry in types counts as on, and a change sends that one entry alone.
  const isAll = type === ALL;
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Event types" />
      <Text variant="bodyMedium">Select one event type at a time and decide whether it should notify you.</Text>
      <SelectInput title="Event type" border options={EVENT_TYPES} value={type} onChange={setType} />
      <Note
        title={isAll ? 'All events' : toReadableLabel(type)}
        text={
          isAll
            ? 'Use mute all to pause every notification at once.'
            : 'Enable or disable this event type across your notification channels.'
        }
      />
      {isAll ? null : (
        <ListInput
          items={[{ name: type, title: 'Receive this notification' }]}
          data={{ [type]: types[type] ?? true }}
          onChange={(_, value) => onChange({ types: { [type]: value } })}
        />
      )}
    </AppSurface>
  );
}

function Note({ title, text }: { title: string; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.note, { backgroundColor: colors.elevation.level2 }]}>
      <Text variant="titleSmall">{title}</Text>
      <Text variant="bodyMedium">{text}</Text>
    </View>
  );
}

/**
 * The saving row has a fixed height, so the page does not jump when the spinner comes and goes.
 */
const styles = StyleSheet.create({
  cards: { gap: 16 },
  times: { flexDirection: 'row', gap: 12 },
  note: { padding: 12, borderRadius: 12, gap: 2 },
  saving: { height: 24 },
});
