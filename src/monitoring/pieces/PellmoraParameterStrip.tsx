import { getAqiStatus } from "@/data/air-quality";
import { FormattedText } from "@/kit/text/FormattedText";
import "./pellmora-strip.css";

interface Props {
  /** Values are texts with two decimals, or "NA"; a pollutant's `index` is what it counts for the air-quality index. */
  readings?: readonly { key: string; name: string; value: string; unit: string; index?: number }[];
}

/** What an air-quality thing of the brand measures; pollutants are underlined in the colour of their index. */
export const PellmoraParameterStrip = ({ readings = [] }: Props) => (
  <ul className="pellmora-real-time-parameters">
    {readings.map(({ key, name, value, unit, index }) => {
      const isRated = index !== undefined && Number(value) > 0;
      return (
        <li key={key} style={isRated ? { borderBottomColor: getAqiStatus(index).color } : undefined}>
          <strong>{value}</strong>
          <span>
            <FormattedText text={name} />
          </span>
          {unit && (
            <small>
              <FormattedText text={unit} />
            </small>
          )}
        </li>
      );
    })}
  </ul>
);
