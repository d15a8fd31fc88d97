import { registerRootComponent } from 'expo';
import { useState } from 'react';
import { Button, PaperProvider, Text } from 'react-native-paper';

/** The least that a page of the app's stack can be: what the benchmark compares the app with. */
function EmptyPage() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <PaperProvider>
      <Button onPress={() => setIsOpen(true)}>Open</Button>
      {isOpen ? <Text>Second screen</Text> : <Text>First screen</Text>}
    </PaperProvider>
  );
}

registerRootComponent(EmptyPage);
