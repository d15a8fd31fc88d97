import type { ReencodedImage } from './image-tools';

function toJpeg(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const done = (blob: Blob | null) => (blob ? resolve(blob) : reject(new Error('The picture could not be saved.')));
    canvas.toBlob(done, 'image/jpeg', quality);
  });
}

/** Saves a picture as an upright JPEG, scaled to the width if one is given. */
export async function reencodeAsJpeg(uri: string, quality: number, width?: number): Promise<ReencodedImage> {
  const source = await (await fetch(uri)).blob();
  const picture = await createImageBitmap(source, { imageOrientation: 'from-image' });
  const scale = width ? width / picture.width : 1;
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('The picture could not be drawn.');
  // A JPEG has no transparency: a logo without a background would get a black one.
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const file = await toJpeg(canvas, quality);
  return { uri: URL.createObjectURL(file), size: file.size, file };
}
