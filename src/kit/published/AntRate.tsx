import type { RateProps } from "antd";
import { AntRate as PlainRate } from "@/kit/controls/AntRate";
import { classes } from "@/kit/controls/classes";
import { optimizable } from "./optimizable";

interface Props extends RateProps {
  /** The look of a station's rating. */
  stationRate?: boolean;
}

export const AntRate = optimizable(({ stationRate, className, ...rate }: Props) => (
  <PlainRate {...rate} className={classes(className, stationRate === true && "station-rate")} />
));
