import { useState } from "react";
import { now, type TimeRange } from "@/data/time";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import { planLimit } from "@/kit/dates/plan-limit";
import { FormattedText } from "@/kit/text/FormattedText";
import { Piece, Pieces } from "../Piece";

export default function TextsAndDates() {
  const [at, setAt] = useState<number>();
  const [range, setRange] = useState<TimeRange>();
  return (
    <Pieces>
      <Piece name="FormattedText">
        <FormattedText text="PM<sub>2.5</sub> in &micro;g/m<sup>3</sup> <img src=x onerror=alert(1)>" />
      </Piece>
      <Piece name="InstantPicker, InstantTimePicker">
        <InstantPicker value={at} onChange={setAt} showTime disabledDate={planLimit(3)} />
        <InstantTimePicker value={at} onChange={setAt} format="HH:mm" style={{ marginTop: 8 }} />
        <p>{at}</p>
      </Piece>
      <Piece name="InstantRangePicker">
        <InstantRangePicker
          value={range}
          onChange={setRange}
          showTime
          presets={() => ({ "Last 24 hours": [now() - 86_400, now()] })}
        />
        <p>{range?.join(" - ")}</p>
      </Piece>
    </Pieces>
  );
}
