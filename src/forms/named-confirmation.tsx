import type { ReactNode } from 'react';
import { useResettableState } from '@/core/use-resettable-state';
import type { GlyphName } from '@/design/pictures/glyph';
import { type ActionSideEffect, DeleteActionModal } from '@/design/windows/action-sheet';
import { FormTextInput } from '@/forms/text-input';

type NamedConfirmationProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  description: string;
  sideEffects: ActionSideEffect[];
  consent: string;
  /** The name of the record to delete. The user types it, so that they don't delete the wrong record. */
  name: string;
  icon: GlyphName;
  isRunning: boolean;
  onConfirm: () => void;
  /** More fields, and what is still missing in them. */
  children?: ReactNode;
  lacks?: string | false;
  /** The button's label, if it isn't the title. */
  confirmLabel?: string;
};

const plain = (text: string) => text.trim().toLowerCase();

/** Asks before a deletion: the user types the record's name and accepts the consequences. */
export function NamedConfirmation(props: NamedConfirmationProps) {
  const { visible, onClose, title, description, sideEffects, consent, name, icon, isRunning, onConfirm } = props;
  const { children, lacks, confirmLabel = title } = props;
  const [typed, setTyped] = useResettableState('', visible);
  const [isAccepted, setIsAccepted] = useResettableState(false, visible);
  const missing = plain(typed) === plain(name) ? lacks : 'Type the name first.';

  return (
    <DeleteActionModal
      visible={visible}
      onClose={onClose}
      title={title}
      description={description}
      actionSideEffects={sideEffects}
      consent={{ label: consent, checked: isAccepted, onChange: setIsAccepted }}
      customComponent={
        <>
          <FormTextInput
            title={`Type "${name}" to confirm`}
            placeholder={name}
            value={typed}
            onChangeText={setTyped}
            autoCapitalize="none"
            autoCorrect={false}
          />
          {children}
        </>
      }
      okAction={{
        label: confirmLabel,
        icon,
        loading: isRunning,
        disabled: Boolean(missing),
        // Shown once the box beside the button is ticked.
        lacks: isAccepted && missing,
        onPress: onConfirm,
      }}
    />
  );
}
