import { FormattedText } from "@/kit/text/FormattedText";
import { aqiBands } from "./aqi-bands";
import "./aqi-scale.css";

/** What the colours of the graph above mean. */
export const AqiScale = ({ name = "AQI" }: { name?: string }) => (
  <section className="aqi-scale">
    <h3>
      <FormattedText text={name} /> Scale
    </h3>
    <ul>
      {aqiBands.map(({ from, upto, status, color }) => (
        <li key={from} style={{ borderColor: color }}>
          {status}
          <small>
            {from && from + 1} – {upto}
          </small>
        </li>
      ))}
    </ul>
  </section>
);
