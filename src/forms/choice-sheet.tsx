/*
 * Turns a setting's choices into the options of a `SelectSheet`, with the current value as its one
 * chosen item, and passes a pick back to the caller.
 */
import { IonGlyph, type IonGlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import type { OptionValue } from './select-options';
import { SelectSheet } from './select-sheet';

export interface Choice<Value> {
  value: Value;
  label: string;
  description?: string;
  /**
   * Only the glyph's name: the sheet's option gets the drawn icon in its place, in the theme's
   * colour.
   */
  icon: IonGlyphName;
}

interface ChoiceSheetProps<Value> {
  title: string;
  choices: readonly Choice<Value>[];
  current: Value;
  /**
   * Gets the picked value cast to `Value`, so the sheet must report nothing but values from
   * `choices`.
   */
  onChoose: (value: Value) => void;
  onClose: () => void;
}

/** Lists the few values of a setting. The caller closes it after a choice. */
export function ChoiceSheet<Value extends OptionValue>(props: ChoiceSheetProps<Value>) {
  const { title, choices, current, onChoose, onClose } = props;
  const { colors } = useTheme();
  return (
    <SelectSheet
      heading={title}
      options={choices.map(({ icon, ...choice }) => ({
        ...choice,
        icon: <IonGlyph name={icon} size={22} color={colors.onSurfaceVariant} />,
      }))}
      chosen={[current]}
      onPick={(value) => onChoose(value as Value)}
      onClose={onClose}
    />
  );
}
