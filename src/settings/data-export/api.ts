import { api } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import type { ExportCloudLink, ExportJob, ExportRequest } from '@/records/data-export';

export const exportApi = {
  initiate: (request: ExportRequest) => requireField('id', api.post<ExportJob>('/exports/initiate/', request)),
  // The wizard tells of a failure itself.
  status: (id: number) => api.get<ExportJob>(['exports', id], { quiet: 'all' }),
  createCloudLink: (id: number) => requireField('cloud_url', api.post<ExportCloudLink>(['exports', id, 'cloud-link'])),
};
