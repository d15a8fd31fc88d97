import type { ReactNode } from 'react';
import { leavePage } from '@/core/routes/leave-page';
import { AppScrollScreen } from '@/design/screen';
import { InsteadOfData } from './instead-of-data';
import { Page, type PageProps, type PageQuery, presentData, pullToRefresh, refreshOf } from './page';

type WhenLoadedProps<Data> = Pick<PageProps, 'title' | 'header' | 'blocked'> & {
  query: PageQuery<Data>;
  missing?: string;
  /** Says what could not be loaded, where the page has words of its own for it. */
  failed?: string;
  children: (data: Data) => ReactNode;
};

/**
 * For a page that must not begin before its record is there, such as a form that would else overwrite it with blanks.
 * The children draw the whole page.
 */
export function WhenLoaded<Data>({ query, missing, failed, children, ...frame }: WhenLoadedProps<Data>) {
  const data = presentData(query);
  if (data !== undefined && !frame.blocked) return children(data);
  const refresh = refreshOf([query]);
  return (
    <Page {...frame} refresh={refresh}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <InsteadOfData query={query} missing={missing} failed={failed} leave={() => leavePage()} />
      </AppScrollScreen>
    </Page>
  );
}
