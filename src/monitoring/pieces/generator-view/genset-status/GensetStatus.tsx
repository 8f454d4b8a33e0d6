import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";
import { AntTag } from "@/kit/controls/AntTag";
import { FormattedText } from "@/kit/text/FormattedText";
import { getGensetStatusParams } from "./params";
import "./genset-status.css";

interface Props {
  thing: Thing;
  row: LatestRow;
}

/** What the controller says; few generators have one that does. */
export function GensetStatus({ thing, row }: Props) {
  const { realTimeParam, loadon, alert } = getGensetStatusParams(thing, row);
  if (realTimeParam.length + loadon.length + alert.length === 0) return null;
  return (
    <section id="genset_status" className="klvr-card genset-status" aria-label="Genset Status">
      <h2>Genset Status</h2>
      <dl>
        {realTimeParam.map(({ key, name, value }) => (
          <div key={key}>
            <dt>
              <FormattedText text={name} />
            </dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <p>
        {loadon.map(({ key, name }) => (
          <AntTag key={key} className="load-on">
            <FormattedText text={name} />
          </AntTag>
        ))}
        {alert.map(({ key, name }) => (
          <AntTag key={key} className="alert-div">
            <FormattedText text={name} />
          </AntTag>
        ))}
      </p>
    </section>
  );
}
