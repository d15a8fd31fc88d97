import type { ReactNode } from 'react';
import { leavePage } from '@/core/routes/leave-page';
import { AppScrollScreen } from '@/design/page/screen';
import { InsteadOfData } from './instead-of-data';
import { Page, type PageProps, type PageQuery, presentData, pullToRefresh, refreshOf } from './page';

type DataPageProps<Data> = Omit<PageProps, 'children' | 'refresh'> & {
  /** The query of the page's record. */
  query: PageQuery<Data>;
  /** Further queries of the page. Pull to refresh reloads them, too. */
  also?: readonly PageQuery[];
  missing?: string;
  failed?: string;
  /** The label of the button that reloads, also shown if the record doesn't exist. */
  retry?: string;
  children: (data: Data) => ReactNode;
};

/** A page about one record. Shows its content once the record is loaded, else the reason why it isn't. */
export function DataPage<Data>({ query, also = [], missing, failed, retry, children, ...frame }: DataPageProps<Data>) {
  const refresh = refreshOf([query, ...also]);
  const data = presentData(query);
  return (
    <Page {...frame} refresh={refresh} footer={data === undefined ? null : frame.footer}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        {data === undefined ? (
          <InsteadOfData
            query={query}
            missing={missing}
            failed={failed}
            retry={retry}
            leave={frame.onClose ?? (() => leavePage())}
          />
        ) : (
          children(data)
        )}
      </AppScrollScreen>
    </Page>
  );
}
