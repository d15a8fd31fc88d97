import { Switch } from 'react-native-paper';
import type { IonGlyphName } from '@/design/glyph';
import { ListRow } from '@/design/list-row';

interface ProtectionSwitchProps {
  icon: IonGlyphName;
  title: string;
  description: string;
  value: boolean;
  disabled: boolean;
  onChange: (value: boolean) => void;
}

/** Only the switch takes presses, so its description stays readable while it is disabled. */
export const ProtectionSwitch = ({ value, disabled, onChange, ...row }: ProtectionSwitchProps) => (
  <ListRow
    {...row}
    last
    right={<Switch value={value} disabled={disabled} onValueChange={onChange} accessibilityLabel={row.title} />}
  />
);
