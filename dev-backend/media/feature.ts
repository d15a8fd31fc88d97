import type { Feature } from '../core/feature';
import { notFound } from '../core/refusal';
import { get } from '../core/route';
import { readFile } from './files';

export const media: Feature = {
  routes: [
    get('/media/:name{.+}', { access: 'public' }, ({ data, params }) => {
      const isDrawn = /\.(png|jpe?g|webp|gif|heic|pdf)$/i.test(params.name);
      if (!isDrawn && !data.files.has(params.name)) throw notFound('File');
      const file = readFile(data, params.name);
      return new Response(file.bytes, {
        headers: { 'Content-Type': file.type, 'Cache-Control': 'public, max-age=3600' },
      });
    }),
  ],
};
