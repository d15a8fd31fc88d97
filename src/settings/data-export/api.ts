import { api } from '@/core/requests/api';
import type { ExportCloudLink, ExportJob, ExportRequest } from '@/records/data-export';

export const exportApi = {
  initiate: (request: ExportRequest) => api.post<ExportJob>('/exports/initiate/', request),
  // The wizard tells of a failure itself.
  status: (id: number) => api.get<ExportJob>(['exports', id], { quiet: 'all' }),
  createCloudLink: (id: number) => api.post<ExportCloudLink>(['exports', id, 'cloud-link']),
};
