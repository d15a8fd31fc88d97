/*
 * Renders an applicant's name and facts and, while a decision is open, a store picker with the
 * buttons below it. `Candidate` keeps the chosen store in its state and passes it to `children`,
 * so the caller's buttons get the current choice on each render. `StoreChoice` keeps no state and
 * also works alone.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/session/site-context';
import { SelectInput } from '@/forms/select-input';
import { styles } from './hiring-list';

type StoreChoiceProps = { label?: string; value: number | null; onChange: (storeId: number) => void };

export function StoreChoice({ label, value, onChange }: StoreChoiceProps) {
  // Without a current organization the picker has no options, but it still renders.
  const stores = useSiteContext().currentOrg?.stores ?? [];
  return (
    <SelectInput
      border
      label={label}
      placeholder="Select store"
      options={stores.map(({ id, name }) => ({ value: id, label: name }))}
      value={value}
      onChange={onChange}
    />
  );
}

interface CandidateProps {
  name?: string | null;
  /**
   * Empty entries are left out. The text of a fact is also its key, so the facts of one applicant
   * must differ.
   */
  facts: (string | null | undefined)[];
  storeLabel: string;
  /** Renders the buttons, given the chosen store. Missing after a decision. */
  children?: false | ((storeId: number | null) => ReactNode);
}

/** An applicant, with a choice of the store where they would work. */
export function Candidate({ name, facts, storeLabel, children }: CandidateProps) {
  // Nothing is preselected, even if there is only one store, so the buttons must handle `null`.
  const [storeId, setStoreId] = useState<number | null>(null);
  return (
    <>
      <View>
        <Text variant="titleSmall">{name || 'Unnamed'}</Text>
        {facts.filter(Boolean).map((fact) => (
          <Text key={String(fact)} variant="bodyMedium">
            {fact}
          </Text>
        ))}
      </View>
      {children ? (
        <>
          <StoreChoice label={storeLabel} value={storeId} onChange={setStoreId} />
          <View style={styles.buttons}>{children(storeId)}</View>
        </>
      ) : null}
    </>
  );
}
