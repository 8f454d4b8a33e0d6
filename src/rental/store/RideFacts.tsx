import type { RentalBillQuote, RentalPeriod } from "@/data/records";
import { formatTime } from "@/data/time";
import { Facts } from "@/kit/text/Facts";
import { formatRideDuration } from "../ride/quote";
import { storeHub } from "./hub";

interface Props {
  period: RentalPeriod;
  pattern: string;
  billDetails?: RentalBillQuote;
}

export const RideFacts = ({ period, pattern, billDetails }: Props) => (
  <Facts
    facts={[
      ["Pick up", formatTime(period.start_time, pattern)],
      ["Drop", formatTime(period.end_time, pattern)],
      ["City", storeHub.city],
      ["Hub", storeHub.name],
      ["Duration", formatRideDuration(billDetails?.total_hour)],
    ]}
  />
);
