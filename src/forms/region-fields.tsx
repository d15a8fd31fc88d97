import { getCityList, getStateList } from '@/core/tables/nigeria-states';
import { withStored } from './place-options';
import { SelectListField } from './select-list-field';
import type { FieldBuilders } from './use-app-form';

interface RegionFieldsProps {
  // biome-ignore lint/suspicious/noExplicitAny: the builder of whichever form the place belongs to
  name: FieldBuilders<any>['name'];
  /** The fields' paths in the form. By default `state` and `city`. */
  statePath?: string;
  cityPath?: string;
  stateTitle?: string;
  /** The town first, as addresses are read. */
  isCityFirst?: boolean;
}

/** A state and a town in it. Another state empties the town. */
export function RegionFields({
  name,
  statePath = 'state',
  cityPath = 'city',
  stateTitle = 'State',
  isCityFirst = false,
}: RegionFieldsProps) {
  const state = name(statePath, { required: true, label: stateTitle });
  const city = name(cityPath, { required: true, label: 'City' });
  const fields = [
    <SelectListField
      key="state"
      title={stateTitle}
      required
      placeholder="Select State"
      options={() => withStored(getStateList(), state.value)}
      value={state.value}
      onChange={(code: string | null) => {
        state.onChangeText(code ?? '');
        if (code !== state.value) city.onChangeText('');
      }}
      error={state.error}
      errorMessage={state.errorMessage}
    />,
    <SelectListField
      key="city"
      title="City"
      required
      placeholder="Select City"
      options={() => withStored(getCityList(state.value), city.value)}
      searchable
      emptyMessage={state.value ? undefined : 'Choose a state first'}
      value={city.value}
      onChange={(value: string | null) => city.onChangeText(value ?? '')}
      error={city.error}
      errorMessage={city.errorMessage}
    />,
  ];
  return isCityFirst ? fields.reverse() : fields;
}
