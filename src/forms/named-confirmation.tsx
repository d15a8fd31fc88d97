import type { ReactNode } from 'react';
import { useResettableState } from '@/core/use-resettable-state';
import { type ActionSideEffect, DeleteActionModal } from '@/design/action-sheet';
import type { GlyphName } from '@/design/glyph';
import { FormTextInput } from '@/forms/text-input';

type NamedConfirmationProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  description: string;
  sideEffects: ActionSideEffect[];
  consent: string;
  /** Of what is to go: typed by the user, so that it is never the wrong one. */
  name: string;
  icon: GlyphName;
  isRunning: boolean;
  onConfirm: () => void;
  /** What else is asked for, and what of it is still missing. */
  children?: ReactNode;
  lacks?: string | false;
  /** Where the button says something else than the title. */
  confirmLabel?: string;
};

const plain = (text: string) => text.trim().toLowerCase();

/** The sheet before something goes: its name has to be typed, and the consequence accepted. */
export function NamedConfirmation(props: NamedConfirmationProps) {
  const { visible, onClose, title, description, sideEffects, consent, name, icon, isRunning, onConfirm } = props;
  const { children, lacks, confirmLabel = title } = props;
  const [typed, setTyped] = useResettableState('', visible);
  const [isAccepted, setIsAccepted] = useResettableState(false, visible);
  const missing = plain(typed) === plain(name) ? lacks : 'The name is still to be typed.';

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
        // Until the box beside the button is ticked, that says enough.
        lacks: isAccepted && missing,
        onPress: onConfirm,
      }}
    />
  );
}
