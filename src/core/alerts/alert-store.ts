import { createListeners } from '@/core/listeners';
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

function normalizeAlert(input: AlertInput): AlertRecord {
  const given: AlertInput = Object.fromEntries(Object.entries(input).filter(([, value]) => value !== undefined));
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
const isQuestion = ({ kind, mode, blocking }: AlertRecord) => kind === 'native' || mode === 'prompt' || blocking;

interface OpenAlerts {
  /** The first question is on screen, the others wait until it is answered. */
  questions: readonly AlertRecord[];
  /** A new message replaces the last one, but never a question. */
  message?: AlertRecord;
  /** Open modals that show messages themselves, the topmost last. */
  windows: readonly string[];
}

/** Holds the open questions and the last message. */
export function createAlertStore() {
  let state: OpenAlerts = { questions: [], windows: [] };
  const { subscribe, tell } = createListeners();
  const lastShown = new Map<string, number>();

  function change(patch: Partial<OpenAlerts>) {
    state = { ...state, ...patch };
    tell();
  }

  function showAlert(input: AlertInput): boolean {
    const alert = normalizeAlert(input);
    const { dedupeKey, cooldownMs } = alert;
    if ([...state.questions, state.message].some((open) => open?.dedupeKey === dedupeKey)) return false;
    const now = Date.now();
    if (now - (lastShown.get(dedupeKey) ?? 0) < cooldownMs) return false;
    lastShown.set(dedupeKey, now);
    change(isQuestion(alert) ? { questions: [...state.questions, alert] } : { message: alert });
    return true;
  }

  /** Returns false if the alert was closed before, so that a double tap answers only one question. */
  function dismiss(alert: AlertRecord): boolean {
    if (alert === state.message) change({ message: undefined });
    else if (alert === state.questions[0]) change({ questions: state.questions.slice(1) });
    else return false;
    alert.onDismiss?.();
    alert.onClose?.();
    return true;
  }

  function showPrompt(input: AlertInput): Promise<PromptAnswer> {
    return new Promise((resolve) => {
      const defaults = Object.fromEntries((input.fields ?? []).map((field) => [field.key, field.defaultValue ?? '']));
      const values = { ...defaults, ...input.values };
      const cancel = () => resolve({ confirmed: false, values });
      const isAsked = showAlert({
        ...input,
        kind: 'prompt',
        mode: 'prompt',
        blocking: true,
        values,
        onConfirm: async (answer) => {
          await input.onConfirm?.(answer);
          resolve({ confirmed: true, values: answer });
        },
        onDismiss: () => {
          cancel();
          input.onDismiss?.();
        },
      });
      if (!isAsked) cancel();
    });
  }

  const operations: AlertOperations = {
    showAlert,
    showPrompt,
    showSnackbar: (input) => {
      showAlert(input);
    },
    showNetworkAlert: (input) => {
      const { variant = 'error', autoHideMs = 4500 } = input;
      showAlert({ ...input, kind: 'banner', variant, autoHideMs });
    },
    showResponseAlert: (input) => {
      showAlert({ ...input, kind: 'response', autoHideMs: input.autoHideMs ?? 4000 });
    },
    showBlockingAlert: (input) => {
      showAlert({ ...input, blocking: true });
    },
    setAlert: (patch) => {
      const message = { ...(state.message ?? createDefaultAlert()), ...patch, visible: true };
      if (isQuestion(message)) showAlert(patch);
      else change({ message: message.message ? message : undefined });
    },
    dismissAlert: () => {
      const alert = state.questions[0] ?? state.message;
      if (alert) dismiss(alert);
    },
  };

  return {
    operations,
    dismiss,
    getState: () => state,
    subscribe,
    openWindow(id: string) {
      change({ windows: [...state.windows, id] });
      return () => change({ windows: state.windows.filter((other) => other !== id) });
    },
  };
}

export type AlertStore = ReturnType<typeof createAlertStore>;
