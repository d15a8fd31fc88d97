import type { ReactNode } from 'react';
import { PressableSurface } from '@/design/buttons/pressable-surface';
import { AppSurface } from './surface';

interface SurfaceCardProps {
  children: ReactNode;
  onPress?: () => void;
}

/** The card around a section or a row. */
export const SurfaceCard = ({ children, onPress }: SurfaceCardProps) =>
  onPress ? (
    <PressableSurface gap={8} onPress={onPress}>
      {children}
    </PressableSurface>
  ) : (
    <AppSurface gap={8}>{children}</AppSurface>
  );
