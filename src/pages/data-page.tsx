import type { ReactNode } from 'react';
import { leavePage } from '@/core/routes/leave-page';
import { AppScrollScreen } from '@/design/screen';
import { InsteadOfData } from './instead-of-data';
import { Page, type PageProps, type PageQuery, presentData, pullToRefresh, refreshOf } from './page';

type DataPageProps<Data> = Omit<PageProps, 'children' | 'refresh'> & {
  /** What the page is about. */
  query: PageQuery<Data>;
  /** Further queries of the page, renewed together with the first. */
  also?: readonly PageQuery[];
  missing?: string;
  failed?: string;
  /** Names the button that looks again, also where nothing was found. */
  retry?: string;
  children: (data: Data) => ReactNode;
};

/** A page about one thing: its content once that is there, else the reason why it isn't. */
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
