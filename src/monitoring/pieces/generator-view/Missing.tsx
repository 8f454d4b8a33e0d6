interface Props {
  /** What failed, in the user's words. */
  message: string;
  onRetry(): void;
}

/** One figure is missing from a section that has all its others. */
export const Missing = ({ message, onRetry }: Props) => (
  <p className="generator-missing" role="alert">
    {message}{" "}
    <button type="button" className="klvr-button-link" onClick={onRetry}>
      Try again
    </button>
  </p>
);
