import { AntSelect } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import type { PanelParameterRow } from "./readings";

interface Props {
  rows: readonly PanelParameterRow[];
  dataParam?: string;
  paramClick(key: string): void;
}

/** Wide windows show the wind on its dials, and the place on the map. */
const shownElsewhere = ["wspeed", "wdir", "latitude", "longitude"];

export const ParameterRows = ({ rows, dataParam, paramClick }: Props) => (
  <ul className="air-parameters" aria-label="Parameters">
    {rows
      .filter(({ key }) => !shownElsewhere.includes(key))
      .map(({ key, name, value }) => (
        <li key={key}>
          <button
            type="button"
            className={classes(key === dataParam && "active")}
            aria-current={key === dataParam}
            onClick={() => paramClick(key)}
          >
            <span>
              <FormattedText text={name} />
            </span>
            <strong>{value}</strong>
          </button>
        </li>
      ))}
  </ul>
);

export const ParameterSelect = ({ rows, dataParam, paramClick }: Props) => (
  <AntSelect
    className="air-parameter-select"
    aria-label="Parameter"
    value={dataParam}
    onChange={paramClick}
    options={rows.map(({ key, name }) => ({ value: key, label: <FormattedText text={name} /> }))}
  />
);
