import { Rate, type RateProps } from "antd";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

interface AntRateProps extends RateProps {
  /** The look of a station's rating. */
  stationRate?: boolean;
}

export const AntRate = kitControl(Rate, ({ stationRate, className, ...rest }: AntRateProps): RateProps => ({
  ...rest,
  className: classes(className, stationRate === true && "station-rate"),
}));
