import { NO_VALUE } from "@/data/generator-figures";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { plainUnit } from "@/kit/text/plain-unit";
import type { PanelReading } from "../../../pieces/readings";

/** A value with its unit, and the limit that it may not pass. */
export function ReadingValue({ reading }: { reading: PanelReading }) {
  const hasValue = reading.value !== NO_VALUE;
  return (
    <>
      <strong className={classes(hasValue && reading.isExceeded && "danger")}>{reading.value}</strong>{" "}
      {hasValue && (
        <small>
          <FormattedText text={reading.unit} />
        </small>
      )}
      {reading.threshold && <span className="reading-limit">Threshold: {reading.threshold}</span>}
    </>
  );
}

/** The parameter's picture, or the first letter of its name. One whose picture is set to nothing has neither. */
function ReadingIcon({ reading: { icon, name } }: { reading: PanelReading }) {
  if (icon === "") return null;
  if (icon) return <img className="reading-icon" src={icon} alt="" />;
  return (
    <span className="reading-icon" aria-hidden>
      {plainText(name).charAt(0).toUpperCase()}
    </span>
  );
}

interface Props {
  readings: readonly PanelReading[];
  hasIcons?: boolean;
  /** The values are measured against their limits. */
  hasLimits?: boolean;
}

/** Live values side by side. */
export const Readings = ({ readings, hasIcons, hasLimits }: Props) => (
  <ul className={classes("asset-readings", hasIcons && "with-icons")}>
    {readings.map((reading) => (
      <li key={reading.key}>
        {hasIcons && <ReadingIcon reading={reading} />}
        <span className="reading-name" title={`${plainText(reading.name)} (${plainUnit(reading.unit)})`}>
          <FormattedText text={reading.name} />
        </span>
        <span>
          <ReadingValue reading={hasLimits ? reading : { ...reading, threshold: "", isExceeded: false }} />
        </span>
      </li>
    ))}
  </ul>
);
