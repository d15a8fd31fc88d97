import type { ReactNode } from 'react';
import { leavePage } from '@/core/routes/leave-page';
import { AppScrollScreen } from '@/design/page/screen';
import { InsteadOfData } from './instead-of-data';
import { Page, type PageProps, type PageQuery, presentData, pullToRefresh, refreshOf } from './page';

type WhenLoadedProps<Data> = Pick<PageProps, 'title' | 'header' | 'blocked'> & {
  query: PageQuery<Data>;
  missing?: string;
  /** Shown if loading failed. By default a general text. */
  failed?: string;
  children: (data: Data) => ReactNode;
};

/**
 * For a page that needs its record from the start, such as a form, which would otherwise overwrite the record with
 * empty values. The children render the whole page.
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
