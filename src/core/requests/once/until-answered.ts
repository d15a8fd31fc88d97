import { isNoReply, UnsentError } from '../api-error';
import { isRefusal } from './book-once';

const BEFORE_REPEAT_MS = 1000;

/** Where the answer got lost, the backend is asked again under the same key, and says what came of the call. */
export async function untilAnswered<Result>(send: () => Promise<Result>): Promise<Result> {
  try {
    return await send();
  } catch (lost) {
    if (!isNoReply(lost) || lost instanceof UnsentError) throw lost;
    await new Promise((resolve) => setTimeout(resolve, BEFORE_REPEAT_MS));
    return send().catch((error) => {
      throw isRefusal(error) ? error : lost;
    });
  }
}
