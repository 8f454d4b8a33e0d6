interface Props {
  /** What is going on, for people who can't see it turn. */
  label: string;
  isLarge?: boolean;
}

export function Spinner({ label, isLarge }: Props) {
  return (
    <output
      className={isLarge ? "sign-in-spinner sign-in-spinner-large" : "sign-in-spinner"}
      aria-label={label}
    />
  );
}
