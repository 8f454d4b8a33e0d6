import { Component } from "react";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import type { RunStatus, ThingCommand } from "@/data/records";
import { minuteText } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { SearchInput } from "@/kit/controls/SearchInput";
import { searchInputDefaults } from "@/kit/defaults/records";
import { ControlPanelIcon } from "./ControlPanelIcon";
import { rowsFound } from "./rows-found";
import energy from "./pictures/energy.svg";
import fuel from "./pictures/fuel.svg";
import runHours from "./pictures/run-hours.svg";
import temperature from "./pictures/temperature.svg";
import type { CommandStatuses } from "@/kit/generator/remote-control";
import "./ListView.css";

export interface ListViewRow {
  key: string | number;
  name: string;
  /** Unix seconds of the latest data; 0 for none ever. */
  time?: number;
  dgStatus?: RunStatus;
  commandStatus?: CommandStatuses;
}

interface Props {
  data?: ListViewRow[];
  /** Pictures shown on every row. */
  icons?: string[];
  className?: string;
  bordered?: boolean;
  listOnClick?: (key: ListViewRow["key"]) => void;
  /** Gets what the user confirmed for one of the rows. */
  executeCommand?: (key: ListViewRow["key"], command: ThingCommand, password: string) => void;
}

interface State {
  search: string;
  chosen?: ListViewRow["key"];
}

const rowIcons = [fuel, runHours, energy, temperature];

/** Generators with their switches, to be searched by name. */
export class ListView extends Component<Props, State> {
  override state: State = { search: "" };

  onSearch = (search: string) => this.setState({ search });

  listOnClick = (chosen: ListViewRow["key"]) =>
    this.setState({ chosen }, () => this.props.listOnClick?.(chosen));

  private row({ key, name, time, dgStatus, commandStatus }: ListViewRow) {
    const { icons = rowIcons, executeCommand } = this.props;
    return (
      <li key={key} className={classes("generator-row", key === this.state.chosen && "chosen")}>
        <button type="button" className="generator-row-name" onClick={() => this.listOnClick(key)}>
          <span>{name}</span>
          <AntTooltip title="Latest Time">
            <span className="generator-row-time">
              <ClockCircleOutlined /> {minuteText(time, "Data Never Received")}
            </span>
          </AntTooltip>
        </button>
        <span className="generator-row-icons">
          {icons.map((icon, place) => (
            <img key={place} src={icon} alt="" />
          ))}
        </span>
        <ControlPanelIcon
          dgStatus={dgStatus}
          thingCommandStatus={commandStatus}
          executeCommand={(command, password) => executeCommand?.(key, command, password)}
        />
      </li>
    );
  }

  override render() {
    const { data, className, bordered } = this.props;
    const { search } = this.state;
    return (
      <div className={className}>
        <SearchInput
          {...searchInputDefaults.search_data}
          placeholder="Search DG-sets"
          value={search}
          onSearch={this.onSearch}
        />
        <ul className={classes("generator-rows", bordered && "bordered")}>
          {rowsFound(data, search).map((row) => this.row(row))}
        </ul>
      </div>
    );
  }
}
