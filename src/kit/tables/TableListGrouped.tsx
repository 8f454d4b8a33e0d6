/*
 * Lets the user pick one group per level and shows the rows of that pick as small cards. Only the
 * picks are kept as state; groupsOf works out the choices and rows from them on each draw, so new
 * data takes effect at once.
 */
import { useState } from "react";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import type { TableListProps } from "./columns";
import { columnTitle } from "./column-title";
import { groupName, groupsOf } from "./groups";
import { TableListSmall } from "./TableListSmall";

/** Grouped rows where there is no room for lines: the groups to choose from, and the cards of the chosen one. */
export function TableListGrouped(props: TableListProps) {
  const { columns = [], dataSource = [], level = 0 } = props;
  // One name per level, outermost first. A pick keeps the levels above it and drops those below:
  // with Delhi and Roof chosen, taking Pune leaves just Pune.
  const [choices, setChoices] = useState<string[]>([]);
  const { options, rows } = groupsOf(dataSource, columns, Number(level), choices);
  return (
    <>
      {options.length > 0 && (
        <div className="table-small-container group-choices">
          {options.map(({ dataIndex, title, values, chosen }, at) => (
            <label key={dataIndex}>
              <span>{columnTitle(title)}</span>
              <AntSelect
                showSearch={searchByLabel}
                value={chosen}
                options={values.map((value) => ({ value, label: groupName(value) }))}
                onChange={(value: string) =>
                  setChoices([...options.slice(0, at).map(({ chosen = "" }) => chosen), value])
                }
              />
            </label>
          ))}
        </div>
      )}
      <TableListSmall span level={level} columns={columns} dataSource={rows} passProps={props.passProps} />
    </>
  );
}
