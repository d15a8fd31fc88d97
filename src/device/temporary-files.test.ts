import { Directory, File, Paths } from 'expo-file-system';
import { keyValueStore } from './key-value-store';
import { deleteAfterNext, deleteLeftOver, deleteTemporary } from './temporary-files';

function made(name: string, folder = 'ImagePicker') {
  const directory = new Directory(Paths.cache, folder);
  if (!directory.exists) directory.create();
  const file = new File(directory, name);
  file.create();
  return file;
}

test("a photo is deleted after the upload, a document when the next one is shared, and the user's own files never", () => {
  const [photo, first, second] = [made('a.jpg'), made('1.pdf', 'Print'), made('2.pdf', 'Print')];
  const own = new File(Paths.document, 'own.jpg');
  own.create();
  deleteTemporary(photo.uri);
  deleteTemporary(photo.uri);
  deleteTemporary(own.uri);
  deleteAfterNext(first.uri);
  expect([photo, own, first].map(({ exists }) => exists)).toEqual([false, true, true]);
  deleteAfterNext(second.uri);
  expect([first, second].map(({ exists }) => exists)).toEqual([false, true]);
});

test('the next start deletes old temporary files, except pictures that a draft needs', async () => {
  const [old, logo] = [made('old-1.jpg'), made('0f8c-11.jpeg', 'ImageManipulator')];
  // The app was closed while this picture was taken, and may still ask for it.
  const lost = made('lost.jpeg');
  jest.spyOn(File.prototype, 'lastModified', 'get').mockImplementation(function (this: File) {
    return this.name === lost.name ? Date.now() - 60_000 : 0;
  });
  await keyValueStore.set('draft', JSON.stringify({ logo: { uri: logo.uri, name: 'My shop.jpg' } }));
  await deleteLeftOver();
  expect([old, logo, lost].map(({ exists }) => exists)).toEqual([false, true, true]);
});
