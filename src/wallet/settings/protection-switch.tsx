import { Switch } from 'react-native-paper';
import { ListRow } from '@/design/lists/list-row';
import type { IonGlyphName } from '@/design/pictures/glyph';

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
