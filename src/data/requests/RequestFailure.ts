/**
 * What was asked for didn't come, for a reason that a user may read. Whoever asks for something
 * has to expect it; whatever else is thrown is a mistake of our own.
 */
export class RequestFailure extends Error {
  constructor(
    /** "refused": this user may not. "failed": everything else that went wrong, the network included. */
    readonly kind: "refused" | "failed",
    message: string,
    /** A change was sent, and no answer came: it may have been made. What shows the record asks for it anew. */
    readonly mayBeDone?: true,
  ) {
    super(message);
  }
}
