import { useState } from "react";
import { now, type TimeRange } from "@/data/time";
import { AntInput } from "@/kit/controls/AntInput";
import { AntButton } from "@/kit/controls/AntButton";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import { planLimit } from "@/kit/dates/plan-limit";
import { FormField } from "@/kit/forms/legacy/FormField";
import { validateForm } from "@/kit/forms/legacy/validate-form";
import { type FormStore, withFormStore } from "@/kit/forms/legacy/with-form-store";
import { FormattedText } from "@/kit/text/FormattedText";
import { Piece, Pieces } from "../Piece";

const NameForm = withFormStore(({ form }: { form: FormStore }) => (
  <>
    <FormField id="name" label="Name" rules={[{ required: true, message: "Please enter a name!" }]}>
      <AntInput />
    </FormField>
    <AntButton onClick={() => validateForm(form)}>Check</AntButton>
  </>
));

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
      <Piece name="withFormStore, FormField">
        <NameForm />
      </Piece>
    </Pieces>
  );
}
