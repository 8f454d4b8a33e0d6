interface Props {
  label: string;
  /** As `readingText` writes it. */
  text: string;
  unit: string;
}

/** A figure with its name before it, and its unit where there is a value. */
export const Reading = ({ label, text, unit }: Props) => (
  <p className="station-reading">
    {label} <strong>{text}</strong> {text !== "_" && unit}
  </p>
);
