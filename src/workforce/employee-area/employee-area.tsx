/*
 * Supplies the layouts and redirects for the routes of the employee area. The group layout renders
 * nothing but a redirect, so no child route shows through it. The tab layout comes from the shared
 * `areaTabs`, which gets a name, a title and an icon for each tab.
 */
import { Redirect } from 'expo-router';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { Glyph } from '@/design/pictures/glyph';
import { areaTabs } from '@/pages/area-tabs';

/** Redirects to the workspace, because the employee area is not released yet. */
export const EmployeeGroupLayout = () => <Redirect href={APP_ROUTES.workspaceHome} />;

export const EmployeeTabsLayout = areaTabs(
  { name: 'index', title: 'Home', icon: ({ color }) => <Glyph name="home-outline" size={22} color={color} /> },
  {
    name: 'attendance',
    title: 'Attendance',
    icon: ({ color }) => <Glyph name="clock-outline" size={22} color={color} />,
  },
  { name: 'me', title: 'Me', icon: ({ color }) => <Glyph name="account-outline" size={22} color={color} /> },
);

/**
 * Resigning and tasks have no page of their own here: both lead to pages of the organization.
 */
export const EmployeeResignRedirect = () => <Redirect href={routeHref(APP_ROUTES.orgLeaveOrganization)} />;
export const EmployeeTasksRedirect = () => <Redirect href={routeHref(APP_ROUTES.orgMyTasks)} />;
