import {
  type UseMutationOptions,
  type UseMutationResult,
  useMutation as useFreshMutation,
} from '@tanstack/react-query';

/** The library returns a new object at each render, which would make all components that use it render again. */
export function useMutation<Result, Input = void, Context = unknown>(
  options: UseMutationOptions<Result, Error, Input, Context>,
) {
  const mutation: UseMutationResult<Result, Error, Input, Context> = useFreshMutation(options);
  const { mutate, mutateAsync, reset, data, error, status, isIdle, isPending, isSuccess, isError } = mutation;
  return { mutate, mutateAsync, reset, data, error, status, isIdle, isPending, isSuccess, isError };
}
