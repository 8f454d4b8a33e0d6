import { Component, lazy, Suspense } from "react";
import RightOutlined from "@ant-design/icons/RightOutlined";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { figureText } from "@/data/generator-figures";
import { listOf } from "@/data/lenient";
import { ThingCategoryId, type AlertRule } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FormattedText } from "@/kit/text/FormattedText";
import { buildRealTimeParam, type PanelReading } from "../../pieces/readings";
import type { MapPanelProps } from "../panel-props";
import { latestOf } from "./figures";
import "./panels.css";

const GenericDetailedView = lazy(async () => ({
  default: (await import("../../detailed-view")).GenericDetailedView,
}));

const titleOf = ({ name, unit }: PanelReading) => <FormattedText text={unit ? `${name} (${unit})` : name} />;

interface State {
  /** The key whose trend is open. */
  selected_param?: string;
}

/** What a station measures, against its limits. One that measures little, or a camera, shows its details at once. */
export class PollutionPanel extends Component<MapPanelProps, State> {
  override state: State = {};

  private readingsOf(rules?: readonly AlertRule[]): PanelReading[] {
    const { page, thing, row } = this.props;
    return listOf(thing.parameters)
      .filter(({ key }) => key !== "data_availability")
      .map(({ key }) => {
        const value = latestOf(thing, row, key);
        const shown = { ...row, data: { [key]: value } };
        return { ...buildRealTimeParam(key, thing, shown, rules, page.vendor_id), value: figureText(value) };
      });
  }

  private readonly loadRules = async () => {
    const { page, thing } = this.props;
    const reply = await replyOf(
      getThingAlertRules({
        client_id: page.client_id,
        application_id: page.application_id,
        thing_id: thing.id,
      }),
    );
    return listOf(reply.alert_rules);
  };

  private details(key: string | undefined) {
    const { page, thing, live } = this.props;
    return (
      <Suspense fallback={<SkeletonRows />}>
        <GenericDetailedView {...page} live={live} selected_id={thing.id} mobile_selected_param={key} />
      </Suspense>
    );
  }

  private readonly list = ({ data: rules, failure, retry }: Answer<AlertRule[]>) => {
    const readings = this.readingsOf(rules);
    const open = readings.find(({ key }) => key === this.state.selected_param);
    return (
      <>
        {failure && (
          <FailedNotice message="The thresholds could not be loaded." failure={failure} onRetry={retry} />
        )}
        <ul className="pollution-readings">
          {readings.map((reading) => (
            <li key={reading.key}>
              <button type="button" onClick={() => this.setState({ selected_param: reading.key })}>
                <span>
                  {titleOf(reading)}
                  {reading.threshold && <small>Threshold: {reading.threshold}</small>}
                </span>
                <strong
                  className={classes(reading.isExceeded && "danger")}
                  title={reading.isExceeded ? "Beyond the threshold" : undefined}
                >
                  {reading.value}
                </strong>
                <RightOutlined aria-hidden />
              </button>
            </li>
          ))}
        </ul>
        <AntDrawer
          visible={open !== undefined}
          placement="bottom"
          className="pollution-drawer"
          height="min(85%, 680px)"
          title={open && titleOf(open)}
          onClose={() => this.setState({ selected_param: undefined })}
        >
          {open && this.details(open.key)}
        </AntDrawer>
      </>
    );
  };

  override render() {
    const [first, second] = this.props.thing.category === ThingCategoryId.ipCamera ? [] : this.readingsOf();
    if (second) return <Asking ask={this.loadRules}>{this.list}</Asking>;
    return (
      <>
        {first && <h3 className="map-panel-heading">{titleOf(first)}</h3>}
        {this.details(first?.key)}
      </>
    );
  }
}
