import { LeftError } from '@/core/alerts/report-failure';

/**
 * A failure does not mean that something is still there: the answer may have got lost, or an earlier call or another
 * phone may have deleted it. So `isThere` asks for it; while that has no answer, the failure stands.
 */
export async function checkedDeletion(deletion: Promise<unknown>, isThere: () => Promise<boolean>): Promise<void> {
  try {
    await deletion;
  } catch (error) {
    if (error instanceof LeftError || (await isThere().catch(() => true))) throw error;
  }
}
