import { createElement, type ComponentType } from "react";
import CaretRightFilled from "@ant-design/icons/CaretRightFilled";
import VideoCameraOutlined from "@ant-design/icons/VideoCameraOutlined";
import { ThingCategoryId as Category } from "@/data/records";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import { FormattedText } from "@/kit/text/FormattedText";
import flowMeter from "@/kit/figures/flow-meter.svg";
import { Figures } from "@/kit/text/Figures";
import borewell from "../../../pieces/borewell.svg";
import type { AssetCardProps } from "./card-props";
import { Readings } from "./Readings";

/** As many as fit a card; the others are in the detailed view. */
const MOST_READINGS = 6;

function GenericPanelBody({ data }: AssetCardProps) {
  const { summary_params, daily_data_loading, real_time_params } = data;
  return (
    <>
      {summary_params.length > 0 && (
        <Figures
          className="asset-summaries"
          figures={summary_params.map(({ title, value }) => ({
            name: <FormattedText text={title} />,
            value: daily_data_loading ? <AntSpin size="small" /> : value,
          }))}
        />
      )}
      <Readings readings={real_time_params.slice(0, MOST_READINGS).filter(({ name }) => name)} hasIcons />
    </>
  );
}

const PollutionPanelBody = ({ data }: AssetCardProps) => (
  <Readings readings={data.real_time_params} hasLimits />
);

/** A meter beside what it has counted. */
const meterBody = (picture: string) => (props: AssetCardProps) => (
  <div className="asset-meter">
    <img src={picture} alt="" />
    <Readings readings={props.data.real_time_params} />
  </div>
);

const energyKeys = ["enrg", "mt_energy"];

function EnergyMeterPanelBody({ data }: AssetCardProps) {
  const readings = data.real_time_params;
  const [energy] = energyKeys.flatMap((key) => readings.find((reading) => reading.key === key) ?? []);
  return (
    <>
      <figure className="asset-counter">
        <FlipMeter value={energy?.value ?? "NA"} />
        <figcaption>Energy Meter {energy && <FormattedText text={energy.unit} />}</figcaption>
      </figure>
      <Readings readings={readings.filter(({ key }) => !energyKeys.includes(key))} hasLimits />
    </>
  );
}

function IpCameraPanelBody({ data, context }: AssetCardProps) {
  const { id, thing_details: { stream_url, thumbnail } = {} } = data.asset.thing;
  if (!stream_url && !thumbnail) {
    return (
      <div className="asset-camera">
        <VideoCameraOutlined aria-label="No picture" />
      </div>
    );
  }
  return (
    <button
      type="button"
      className="asset-camera"
      aria-label="Play"
      disabled={!context.canGoTo("detailed-view", data)}
      onClick={() => context.goToPage("detailed-view", id)}
    >
      {thumbnail && <img src={thumbnail} alt="" />}
      <CaretRightFilled />
    </button>
  );
}

const bodies: Record<number, ComponentType<AssetCardProps> | undefined> = {
  [Category.ipCamera]: IpCameraPanelBody,
  [Category.dcEnergyMeter]: EnergyMeterPanelBody,
  [Category.electricalMachine]: EnergyMeterPanelBody,
  [Category.energyMeter]: EnergyMeterPanelBody,
  [Category.cemsStation]: PollutionPanelBody,
  [Category.aaqmsStation]: PollutionPanelBody,
  [Category.eqmsStation]: PollutionPanelBody,
  [Category.flowMeter]: meterBody(flowMeter),
  [Category.borewell]: meterBody(borewell),
};

/** What the thing's kind has to tell. */
export const AssetBody = (props: AssetCardProps) =>
  createElement(bodies[props.data.asset.thing.category] ?? GenericPanelBody, props);
