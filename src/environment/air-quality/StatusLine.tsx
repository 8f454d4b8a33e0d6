import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";

/** Whether a station is connected, and when it was last heard of. */
export const StatusLine = ({ isOnline, time }: { isOnline: boolean; time: string }) => (
  <span className="air-status-line">
    <span className={isOnline ? "status online" : "status offline"}>{isOnline ? "Online" : "Offline"}</span>
    {time && (
      <span>
        <ClockCircleOutlined aria-hidden /> {time}
      </span>
    )}
  </span>
);
