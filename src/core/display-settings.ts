import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useContext, useEffect } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { formatPrice as formatMoney } from '@/core/formats/money';
import { api } from '@/core/requests/api';
import { useAuthEnabled } from '@/core/session/query-gate';
import { SiteContext } from '@/core/session/site-context';
import { START_KEYS } from '@/core/storage/start-keys';
import { removeStorage } from '@/core/storage/storage';
import { useLocalStorage } from '@/core/storage/use-local-storage';
import { getRuntimeNumberFormat, setRuntimeNumberFormat } from '@/core/tables/number-format';
import { useMutation } from '@/core/use-mutation';
import type { AppDisplayPreferences, DefaultDateRange, NumberFormat } from '@/records/app-settings';

const DEFAULTS: AppDisplayPreferences = { number_format: 'full', default_date_range: '30d' };
const DATE_RANGES: DefaultDateRange[] = ['7d', '30d', '90d', '365d'];

type Amount = Parameters<typeof formatMoney>[0];

function normalizeDisplay(record?: Partial<AppDisplayPreferences> | null): AppDisplayPreferences {
  return {
    number_format: record?.number_format === 'compact' ? 'compact' : DEFAULTS.number_format,
    default_date_range:
      DATE_RANGES.find((range) => range === record?.default_date_range) ?? DEFAULTS.default_date_range,
  };
}

/** After a sign-out the format is the default one, until the next user's choice is loaded. */
export async function forgetDisplaySettings(): Promise<void> {
  setRuntimeNumberFormat(DEFAULTS.number_format);
  await removeStorage(START_KEYS.display);
}

const appSettingsApi = {
  get: () => api.get<Partial<AppDisplayPreferences>>('/app-settings/me/'),
  save: (changes: Partial<AppDisplayPreferences>) =>
    api.patch<Partial<AppDisplayPreferences>>('/app-settings/me/', changes),
};

const queryKey = queryKeys.appSettings;

/** The user's number format, and functions that write money in the organization's currency. */
export function useAppSettings() {
  const queryClient = useQueryClient();
  const enabled = useAuthEnabled();
  const device = useLocalStorage(START_KEYS.display, DEFAULTS);
  const currency = useContext(SiteContext)?.currentOrg?.currency ?? undefined;
  // Rows that appear later start with the current format, so that no figure changes while the user reads it.
  const settings = device.ready ? device.state : { ...DEFAULTS, number_format: getRuntimeNumberFormat() };

  /** Stores the backend's record on the device. Missing fields keep their value. */
  const storeOnDevice = async (record?: Partial<AppDisplayPreferences> | null) => {
    const { number_format, default_date_range } = normalizeDisplay(record);
    if (record?.number_format) await device.update('number_format', number_format);
    if (record?.default_date_range) await device.update('default_date_range', default_date_range);
  };

  const backend = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const record = await appSettingsApi.get();
      // A choice that was made meanwhile has cancelled this read.
      if (!signal.aborted) await storeOnDevice(record);
      return record;
    },
    staleTime: 300_000,
    retry: 1,
    enabled,
  });

  useEffect(() => {
    if (device.ready) setRuntimeNumberFormat(settings.number_format);
  }, [device.ready, settings.number_format]);

  const save = useMutation({
    mutationKey: queryKey,
    // Sent one after the other, so that the last choice wins. Only the reply to the last one is used.
    scope: { id: 'app-settings' },
    mutationFn: appSettingsApi.save,
    // A page that opens before the answer reads the user record, so the record gets the choice at once.
    onMutate: async (changes) => {
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData<Partial<AppDisplayPreferences>>(queryKey, (known) => known && { ...known, ...changes });
    },
    onSuccess: async (saved) => {
      if (queryClient.isMutating({ mutationKey: queryKey }) > 1) return;
      queryClient.setQueryData<Partial<AppDisplayPreferences>>(queryKey, (known) => ({ ...known, ...saved }));
      await storeOnDevice(saved);
    },
    onError: () => queryClient.invalidateQueries({ queryKey, refetchType: 'none' }),
  });

  const updateSetting = <Key extends keyof AppDisplayPreferences>(key: Key, value: AppDisplayPreferences[Key]) => {
    void device.update(key, value);
    if (key === 'number_format') setRuntimeNumberFormat(value as NumberFormat);
    save.mutate({ [key]: value });
  };

  const isCompact = settings.number_format === 'compact';
  return {
    settings,
    updateSetting,
    currency,
    /** Short or in full, by the chosen number format. */
    formatPrice: (amount: Amount, code?: string | null) => formatMoney(amount, code || currency, isCompact),
    /** Always in full, for amounts that the user pays, counts or checks. */
    formatAmount: (amount: Amount) => formatMoney(amount, currency),
    isSyncing: save.isPending,
    isLoading: backend.isLoading && !device.ready,
  };
}
