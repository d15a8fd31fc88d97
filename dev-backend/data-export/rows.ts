import type { ExportFormat } from '@/records/data-export';
import type { Collection } from '../core/collection';
import type { StoredFile } from '../media/files';

export interface ExportRow {
  id: number;
  user: number;
  format: ExportFormat;
  created_at: string;
  /** What went wrong; a test may let it go wrong. */
  error: string | null;
  file: StoredFile;
  /** With it anybody may fetch the file, for a while. */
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
