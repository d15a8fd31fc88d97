import type { ReactNode } from 'react';
import { usePermissions } from '@/core/permissions/use-permissions';

type GuardProps = { children: ReactNode; fallback?: ReactNode };

/** Renders its children for the owner and the partners of the organization. */
export const CanOrgLeader = ({ children, fallback = null }: GuardProps) =>
  usePermissions().isOrgLead ? children : fallback;

/** Renders its children for all other members. */
export const CanEmployeeFamily = ({ children, fallback = null }: GuardProps) =>
  usePermissions().isEmployee ? children : fallback;
