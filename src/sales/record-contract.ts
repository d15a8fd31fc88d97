export const RECORD_CONTRACT_USER_MESSAGE =
  'Sorry, something went wrong on our side. Please try again. If it keeps happening, contact support.';

/** The endpoint for sale records is missing: the user can't do anything about it. */
export const isRecordContractFailure = (status: number) => status === 404 || status === 405;

export class InternalContractError extends Error {
  override readonly name = 'InternalContractError';

  constructor(
    readonly status: number,
    readonly path: string,
  ) {
    super(RECORD_CONTRACT_USER_MESSAGE);
  }
}
