import { Component, Fragment } from "react";
import { isDesk } from "@/data/screen";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { classes } from "@/kit/controls/classes";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { SubViewProps } from "../pieces/sub-view-props";
import { ActivitySide } from "./ActivitySide";
import { LastValues } from "./LastValues";
import type { TabsOptions } from "./panels";
import { getTabDataToRender } from "./records/tabs";
import "./real-time.css";

interface Props extends Pick<SubViewProps, "page" | "thing" | "row" | "digest" | "socket"> {
  options: TabsOptions;
}

interface State {
  width: number;
  /** The first at the beginning: a part whose values come later doesn't take its place. */
  selectedPageTab?: string;
}

/** The dials of a generator set, one of its parts at a time, with its events and faults. */
export class RealTimeTabs extends Component<Props, State> {
  override state: State = { width: window.innerWidth, selectedPageTab: this.tabs[0]?.key };
  private readonly firstWidth = window.innerWidth;

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
  }

  private get tabs() {
    const { thing, row, options } = this.props;
    return getTabDataToRender(thing, row, options.engineKeys);
  }

  windowResize = () => this.setState({ width: window.innerWidth });
  tabOnChange = (selectedPageTab: string) => this.setState({ selectedPageTab });

  override render() {
    const { page, thing, row, digest, socket, options } = this.props;
    const { tabs } = this;
    const tab = tabs.find(({ key }) => key === this.state.selectedPageTab) ?? tabs[0];
    const { param_data } = digest;
    const width = options.followsWindow ? this.state.width : this.firstWidth;
    const machine = { thing, row, param_data, vendor_id: page.vendor_id, width };
    const isBeside = isDesk(this.state.width);
    return (
      <div className={classes("real-time-tabs", isBeside && "has-side")}>
        {tab && (
          <AntSegmented
            className="real-time-choice"
            block
            aria-label="Part of the set"
            options={tabs.map(({ key, name }) => ({ value: key, label: name }))}
            value={tab.key}
            onChange={this.tabOnChange}
          />
        )}
        <ActivitySide
          page={page}
          thing={thing}
          row={row}
          socket={socket}
          options={options}
          isBeside={isBeside}
        />
        <div className="real-time-panel">
          {tab ? (
            <Fragment key={tab.key}>
              <LastValues
                row={row}
                time_format={options.hasUserClock ? page.user_preferences.time_format : undefined}
              />
              {options.panels[tab.key](machine, page.user_preferences.time_format)}
            </Fragment>
          ) : (
            <NoDataComponent text="No Data Found" />
          )}
        </div>
      </div>
    );
  }
}
