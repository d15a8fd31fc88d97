import { useState } from 'react';
import { ListRow } from '@/design/list-row';
import { type Choice, ChoiceSheet } from '@/forms/choice-sheet';

interface ChoiceRowProps<Value> {
  title: string;
  choices: Choice<Value>[];
  current: Value;
  onChoose: (value: Value) => void;
  last?: boolean;
}

/** A setting with few values, which are listed when it is pressed. */
export function ChoiceRow<Value extends string>({ title, choices, current, onChoose, last }: ChoiceRowProps<Value>) {
  const [isOpen, setIsOpen] = useState(false);
  const shown = choices.find(({ value }) => value === current);
  return (
    <>
      <ListRow icon={choices[0]?.icon} title={title} value={shown?.label} onPress={() => setIsOpen(true)} last={last} />
      {isOpen ? (
        <ChoiceSheet
          title={title}
          choices={choices}
          current={current}
          onChoose={(value) => {
            setIsOpen(false);
            onChoose(value);
          }}
          onClose={() => setIsOpen(false)}
        />
      ) : null}
    </>
  );
}
