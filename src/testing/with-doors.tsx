import { type ComponentType, useState } from 'react';
import { Text } from 'react-native';

/** A page that can be left and opened again. */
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
