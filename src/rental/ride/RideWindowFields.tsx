import { cloneElement } from "react";
import { difference, range } from "es-toolkit";
import { wallClock } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import {
  type Booker,
  changeWindow,
  dropHours,
  isDropDayDisabled,
  isPickDayDisabled,
  pickHours,
  type RideWindow,
} from "./window";
import "./ride.css";

interface Props {
  value: RideWindow;
  booker: Booker;
  onChange(window: RideWindow): void;
}

const words = {
  rider: [
    { date: "Pick up date", time: "Pick up time" },
    { date: "Drop off date", time: "Drop off time" },
  ],
  vendor: [
    { date: "Start date", time: "Start time" },
    { date: "End date", time: "End time" },
  ],
} as const;

const hourOf = (time: number) => wallClock(time).hour();

/** Day and hour of both ends of a ride. Each field opens when the one before it is filled. */
export function RideWindowFields({ value, booker, onChange }: Props) {
  const [pick, drop] = words[booker];
  const day = (key: "pickDay" | "dropDay", name: string, isBarred: (day: number) => boolean) => (
    <InstantPicker
      inputReadOnly
      showNow={false}
      format="DD MMMM"
      aria-label={name}
      placeholder={booker === "rider" ? name : "Date"}
      disabled={key === "dropDay" && !value.start_time}
      opensAt={value.start_time}
      disabledDate={isBarred}
      value={value[key]}
      onChange={(picked) => onChange(changeWindow(value, key, picked))}
    />
  );
  const hour = (key: "start_time" | "end_time", name: string, ofDay: number | undefined, hours: number[]) => (
    <InstantTimePicker
      inputReadOnly
      hideDisabledOptions
      showNow={false}
      allowClear={false}
      format="HH:00"
      aria-label={name}
      placeholder="Time"
      disabled={!ofDay}
      disabledTime={() => ({ disabledHours: () => difference(range(24), hours.map(hourOf)) })}
      cellRender={(at, { originNode }) => cloneElement(originNode, {}, `${Number(at)}:00`)}
      value={value[key]}
      onChange={(picked) => {
        // The picker knows no day: only its hour counts.
        const time = picked && hours.find((offered) => hourOf(offered) === hourOf(picked));
        if (time) onChange(changeWindow(value, key, time));
      }}
    />
  );
  return (
    <div className="ride-window">
      {booker === "vendor" && <span>Start date & time *</span>}
      {day("pickDay", pick.date, (at) => isPickDayDisabled(at))}
      {hour("start_time", pick.time, value.pickDay, pickHours(value, booker))}
      {booker === "vendor" && <span>End date & time *</span>}
      {day("dropDay", drop.date, (at) => isDropDayDisabled(at, value, booker))}
      {hour("end_time", drop.time, value.dropDay, dropHours(value, booker))}
    </div>
  );
}
