import { isEmptyObject } from "es-toolkit";
import type { PlanDetails } from "@/data/access";
import {
  formatTime,
  lastDays,
  lastThreeMonths,
  type RangePickerSettings,
  type RangePresets,
  type TimeRange,
} from "@/data/time";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { pickerSettings } from "@/kit/dates/picker-settings";
import { planLimit } from "@/kit/dates/plan-limit";
import { ReportField, type ReportFieldProps } from "./ReportField";
import { type FormStore, withFormStore } from "./with-form-store";

interface Props extends ReportFieldProps<TimeRange> {
  form: FormStore;
  required?: boolean;
  /** Limits how far back a range can reach. */
  plan_description?: Pick<PlanDetails, "maximum_pre_defined_report_time_aggr_allowed">;
  config?: Omit<Partial<RangePickerSettings>, "disabledDate"> & {
    /** Ranges to choose by name: the page's, or with `true` four of the last days. */
    ranges?: RangePresets | boolean;
  };
  dropdownClassName?: string;
  /** With the two times as texts in the picker's format; both are empty once the range is cleared. */
  onChange?: (range: TimeRange | undefined, texts: [from: string, upto: string]) => void;
  onOk?: (range: TimeRange) => void;
  onOpenChange?: (open: boolean) => void;
}

const lastDaysAndMonths: RangePresets = () => ({
  "Last 7 days": lastDays(7),
  "Last 15 days": lastDays(15),
  "Last 30 days": lastDays(30),
  "Last 3 Month": lastThreeMonths(),
});

function presetsOf(ranges: RangePresets | boolean | undefined): RangePresets | undefined {
  if (!ranges) return undefined;
  return ranges === true || isEmptyObject(ranges()) ? lastDaysAndMonths : ranges;
}

function Picker({ config = {}, plan_description, dropdownClassName, onChange, ...field }: Props) {
  const { ranges, format = "DD-MM-YYYY", ...settings } = config;
  return (
    <ReportField {...field}>
      <InstantRangePicker
        {...pickerSettings(settings)}
        format={format}
        classNames={{ popup: { root: dropdownClassName } }}
        presets={presetsOf(ranges)}
        disabledDate={planLimit(plan_description?.maximum_pre_defined_report_time_aggr_allowed)}
        disabled={field.disabled}
        onChange={(range) =>
          onChange?.(range, [formatTime(range?.[0], format), formatTime(range?.[1], format)])
        }
        onOk={field.onOk}
        onOpenChange={field.onOpenChange}
      />
    </ReportField>
  );
}

export const FormDateRangePicker = withFormStore(Picker);
