import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import { formatTime } from "@/data/time";
import type { PanelTrip } from "./panel-data";

/** The last run of the generator on a panel card. */
export const PanelTripDetails = ({ heading, date = 0, paramDetails }: PanelTrip) => (
  <div className="panel-trip">
    <h4>{heading}</h4>
    <div className="panel-time">
      {date > 0 && (
        <>
          <ClockCircleOutlined /> {formatTime(date, "DD MMM YYYY, HH:mm")}
        </>
      )}
    </div>
    {Array.isArray(paramDetails) ? (
      <div className="panel-cells halves">
        {paramDetails.map(({ icon, value }, place) => (
          <span key={place} className="panel-cell">
            <img src={icon} alt="" /> {value}
          </span>
        ))}
      </div>
    ) : (
      "No Trip Found"
    )}
  </div>
);
