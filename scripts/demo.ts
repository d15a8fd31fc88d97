/*
 * Starts the development backend with a demo business of the size given on the command line, and
 * holds the sign-in help for it.
 */
import { serve } from '../dev-backend/serve';
import { numberOption } from './run';

/** Serves the demo business to this machine and its network. Options of the command set its size. */
export const serveDemo = (port: number, staticDir?: string) =>
  serve({
    port,
    staticDir,
    host: '0.0.0.0',
    variants: numberOption('--variants'),
    sales: numberOption('--sales'),
    suppliers: numberOption('--suppliers'),
  });

/**
 * This is only text to show. Editing a line changes the help and not the account, so both have to
 * be kept in step.
 */
export const ACCOUNTS = `Sign in with the password Demo-Pass-1 as
  owner@acme.example       owns Acme Stores
  partner@acme.example     leads it with the owner
  copartner@acme.example   does so, too
  manager@acme.example     manages its stores
  cashier@acme.example     sells in one store
  suspended@acme.example   may not work there at the moment
  supplier@acme.example    owns Balogun Wholesale, where Acme Stores buys
  newcomer@acme.example    has no organization yet
  invited@acme.example     has an open invitation
  affiliate@acme.example   refers others`;
