import {
  type UseMutationOptions,
  type UseMutationResult,
  useMutation as useFreshMutation,
} from '@tanstack/react-query';

/** The library gives a new result at each draw, with which everything that uses it would be drawn anew. */
export function useMutation<Result, Input = void, Context = unknown>(
  options: UseMutationOptions<Result, Error, Input, Context>,
) {
  const mutation: UseMutationResult<Result, Error, Input, Context> = useFreshMutation(options);
  const { mutate, mutateAsync, reset, data, error, status, isIdle, isPending, isSuccess, isError } = mutation;
  return { mutate, mutateAsync, reset, data, error, status, isIdle, isPending, isSuccess, isError };
}
