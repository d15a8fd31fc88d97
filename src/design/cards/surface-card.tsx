import type { ReactNode } from 'react';
import { PressableSurface } from './pressable-surface';
import { AppSurface } from './surface';

interface SurfaceCardProps {
  children: ReactNode;
  onPress?: () => void;
}

/** An `AppSurface` with some space between its children, which can also be pressed. */
export const SurfaceCard = ({ children, onPress }: SurfaceCardProps) =>
  onPress ? (
    <PressableSurface gap={8} onPress={onPress}>
      {children}
    </PressableSurface>
  ) : (
    <AppSurface gap={8}>{children}</AppSurface>
  );
