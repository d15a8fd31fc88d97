import { type ComponentType, useState } from 'react';
import { Text } from 'react-native';

/** A page that a test can leave and open again: `press('Leave')`, `press('Come back')`. */
export const withDoors = (Page: ComponentType) =>
  function Doors() {
    const [isOpen, setIsOpen] = useState(true);
    return (
      <>
        <Text onPress={() => setIsOpen(!isOpen)}>{isOpen ? 'Leave' : 'Come back'}</Text>
        {isOpen ? <Page /> : null}
      </>
    );
  };
