import { useState } from 'react';
import { ListRow } from '@/design/lists/list-row';
import { type Choice, ChoiceSheet } from '@/forms/choice-sheet';

interface ChoiceRowProps<Value> {
  title: string;
  /** Shown below the title, in place of the current value beside it. */
  description?: string;
  /** The heading of the list, if it isn't the title. */
  heading?: string;
  choices: Choice<Value>[];
  current: Value;
  onChoose: (value: Value) => void;
  last?: boolean;
}

/** A setting with few values, which are listed when it is pressed. */
export function ChoiceRow<Value extends string>(props: ChoiceRowProps<Value>) {
  const { title, description, heading = title, choices, current, onChoose, last } = props;
  const [isOpen, setIsOpen] = useState(false);
  const shown = choices.find(({ value }) => value === current);
  return (
    <>
      <ListRow
        icon={choices[0]?.icon}
        title={title}
        description={description}
        value={description ? undefined : shown?.label}
        onPress={() => setIsOpen(true)}
        last={last}
      />
      {isOpen ? (
        <ChoiceSheet
          title={heading}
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
