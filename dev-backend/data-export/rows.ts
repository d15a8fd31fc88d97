import type { ExportFormat } from '@/records/data-export';
import type { Collection } from '../core/collection';
import type { StoredFile } from '../media/files';

export interface ExportRow {
  id: number;
  user: number;
  format: ExportFormat;
  created_at: string;
  /** Why the export failed. Only tests set it. */
  error: string | null;
  file: StoredFile;
  /** The secret part of the download link, which works for an hour. */
  key: string | null;
  key_expires_at: string | null;
}

declare module '../core/data' {
  interface Collections {
    exports: Collection<ExportRow>;
  }
  interface PathRows {
    export: ExportRow;
  }
}
