/*
 * Keeps a queue of questions, a single message and the list of open outlets in one state object,
 * and tells listeners when it is replaced. Input becomes a full record, is checked against open
 * and recently shown alerts, and then joins the queue or replaces the message. Records are
 * recognised by identity, so closing one needs the very object that the state holds.
 */
import { createListeners } from '@/core/listeners';
import type { AlertBridge } from './alert-bridge';
import type { AlertInput, AlertOperations, AlertRecord, PromptAnswer } from './alert-context';

export function createDefaultAlert(): AlertRecord {
  return {
    id: '',
    dedupeKey: '',
    cooldownMs: 1200,
    title: '',
    message: '',
    mode: 'default',
    kind: 'snackbar',
    variant: 'default',
    visible: false,
    blocking: false,
    autoHideMs: 3500,
    fields: [],
    values: {},
    confirmLabel: 'Continue',
    cancelLabel: 'Cancel',
  };
}

/** Drops fields without a value, so that they don't replace the defaults. */
function givenFields(input: AlertInput): AlertInput {
  // An explicit dedupeKey: undefined would otherwise overwrite the computed key, and two different
  // alerts would count as equal.
  return Object.fromEntries(Object.entries(input).filter(([, value]) => value !== undefined));
}

export function normalizeAlert(input: AlertInput): AlertRecord {
  const given = givenFields(input);
  // Kind and mode complete each other: { mode: 'prompt' } gets kind "prompt", and { kind: 'prompt'
  // } gets mode "prompt". With neither, { message: 'Saved' } becomes a snackbar with the key
  // "snackbar::Saved".
  const kind = given.kind ?? (given.mode === 'prompt' ? 'prompt' : 'snackbar');
  const mode = given.mode ?? (kind === 'prompt' ? 'prompt' : 'default');
  return {
    ...createDefaultAlert(),
    visible: true,
    blocking: mode === 'prompt',
    dedupeKey: `${kind}:${given.title ?? ''}:${given.message ?? ''}`,
    id: String(Date.now()),
    ...given,
    kind,
    mode,
  };
}

/** Questions wait for an answer; messages come and go. */
function isQuestion({ kind, mode, blocking }: AlertInput) {
  return kind === 'native' || kind === 'prompt' || mode === 'prompt' || blocking === true;
}

interface AlertSlotsState {
  /** The first question is on screen, the others wait until it is answered. */
  questions: readonly AlertRecord[];
  message: AlertRecord;
  /** Open modals that show messages themselves, the topmost last. */
  outlets: readonly string[];
}

/** Holds the open questions, and one message at a time: a new message replaces the last one, but never a question. */
export function createAlertSlots() {
  let state: AlertSlotsState = { questions: [], message: createDefaultAlert(), outlets: [] };
  const { subscribe, tell } = createListeners();
  // Times stay here after an alert closes, which lets the cooldown outlast it.
  const lastShown = new Map<string, number>();

  function change(patch: Partial<AlertSlotsState>) {
    // Assigned before tell, so that listeners calling getState find the new state.
    state = { ...state, ...patch };
    tell();
  }

  function show(input: AlertInput): boolean {
    const record = normalizeAlert(input);
    const asks = isQuestion(record);
    // Questions still waiting count as well, so the same one isn't queued twice.
    const rivals = asks ? state.questions : [state.message];
    if (rivals.some((rival) => rival.visible && rival.dedupeKey === record.dedupeKey)) return false;
    const now = Date.now();
    const last = lastShown.get(record.dedupeKey);
    // With a cooldown of 1200, an alert shown at 0 is refused at 1000 and accepted at 1200; a
    // cooldown of 0 refuses nothing.
    if (last !== undefined && now - last < record.cooldownMs) return false;
    lastShown.set(record.dedupeKey, now);
    change(asks ? { questions: [...state.questions, record] } : { message: record });
    return true;
  }

  /** Closes this question. Returns false if it was closed before, so that a double tap answers once. */
  function dismissQuestion(question: AlertRecord): boolean {
    if (state.questions[0] !== question) return false;
    // Comes before the callbacks, so that one of them may raise or close alerts against the
    // updated queue.
    change({ questions: state.questions.slice(1) });
    question.onDismiss?.();
    question.onClose?.();
    return true;
  }

  function dismissMessage(message: AlertRecord) {
    // A late timer or press for a message that was replaced must not close its successor.
    if (state.message !== message) return;
    change({ message: createDefaultAlert() });
    message.onDismiss?.();
    message.onClose?.();
  }

  function setAlert(patch: AlertInput | keyof AlertRecord, value?: unknown) {
    const fields: AlertInput = typeof patch === 'string' ? { [patch]: value } : patch;
    // Looks at the patch alone. A question goes through show, while a message is changed directly,
    // without the checks for repeats.
    if (isQuestion(fields)) {
      show(fields);
      return;
    }
    const message = { ...state.message, ...fields };
    // An empty text hides the message; a text of spaces leaves its visibility as it was.
    if (!message.message) message.visible = false;
    else if (message.message.trim()) message.visible = true;
    change({ message });
  }

  function showPrompt(input: AlertInput): Promise<PromptAnswer> {
    return new Promise((resolve) => {
      const defaults = Object.fromEntries((input.fields ?? []).map((field) => [field.key, field.defaultValue ?? '']));
      const values = { ...defaults, ...input.values };
      const cancel = () => resolve({ confirmed: false, values });
      const accepted = show({
        ...input,
        kind: 'prompt',
        mode: 'prompt',
        blocking: true,
        values,
        // If the check throws, resolve isn't reached: the promise stays pending and the error goes
        // to the dialog.
        onConfirm: async (answer) => {
          await input.onConfirm?.(answer);
          resolve({ confirmed: true, values: answer });
        },
        // Also runs after a confirmation, where cancel changes nothing because the promise is
        // settled.
        onDismiss: () => {
          cancel();
          input.onDismiss?.();
        },
      });
      // A refused prompt has no dialog to answer it, so the caller would wait forever.
      if (!accepted) cancel();
    });
  }

  const operations: AlertOperations = {
    setAlert,
    showAlert: show,
    showSnackbar: (input) => {
      show({ ...input, kind: input.kind ?? 'snackbar', mode: 'default', blocking: input.blocking ?? false });
    },
    showNetworkAlert: (input) => {
      show({
        ...input,
        kind: 'banner',
        mode: 'default',
        variant: input.variant ?? 'error',
        autoHideMs: input.autoHideMs ?? 4500,
      });
    },
    showResponseAlert: (input) => {
      show({ ...input, kind: 'response', mode: 'default', autoHideMs: input.autoHideMs ?? 4000 });
    },
    showBlockingAlert: (input) => {
      show({ ...input, kind: input.kind ?? 'snackbar', mode: input.mode ?? 'default', blocking: true });
    },
    showPrompt,
    dismissAlert: () => {
      const question = state.questions[0];
      // An open question goes first; the message is closed when there is none.
      if (question) dismissQuestion(question);
      else dismissMessage(state.message);
    },
  };

  const bridge: AlertBridge = {
    // They come first: behind a spread, the translated code would read them once and for all.
    get isAlertShowing() {
      return isShowing(currentAlert(state));
    },
    get isMessageShowing() {
      return isShowing(state.message);
    },
    ...operations,
  };

  return {
    operations,
    bridge,
    dismissQuestion,
    dismissMessage,
    getState: () => state,
    subscribe,
    openOutlet(id: string) {
      change({ outlets: [...state.outlets, id] });
      // Removes by id, so modals may close in any order: [a, b] without a leaves [b].
      return () => change({ outlets: state.outlets.filter((outlet) => outlet !== id) });
    },
  };
}

export type AlertSlots = ReturnType<typeof createAlertSlots>;

export function currentAlert({ questions, message }: AlertSlotsState): AlertRecord {
  return questions[0] ?? message;
}

export function isShowing({ visible, message }: AlertRecord) {
  return visible && message !== '';
}
