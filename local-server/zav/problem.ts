/** Why something could not be done, in both languages of the replies. */
export class ZavProblem extends Error {
  constructor(
    readonly chinese: string,
    readonly english: string,
  ) {
    super(english);
  }
}
