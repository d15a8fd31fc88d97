import { inWords, type Words } from '@/core/formats/text';
import { tellUntilRead } from '@/old/tell-until-read';

/**
 * Tells what has come in while something was on its way, theirs among it: two people may have entered the same, and neither
 * could be asked. They may have something else before them by now, so each line says what it is about.
 */
export async function tellMeanwhile(about: string | undefined, came: Words[], remedy = 'agree who takes one back') {
  if (came.length < 2) return;
  const lines = came.map((words) => inWords([about, ...words])).join('\n');
  await tellUntilRead(
    'Entered meanwhile',
    `${lines}\n\nOne of these is yours. If it is the same as another one, ${remedy}.`,
  );
}
