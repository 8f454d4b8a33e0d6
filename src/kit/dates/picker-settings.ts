import type { RangePickerSettings } from "@/data/time";

/** A page's picker settings as the pickers take them. */
export const pickerSettings = <Settings extends Pick<Partial<RangePickerSettings>, "size">>({
  size,
  ...rest
}: Settings) => ({
  ...rest,
  size: size === "default" ? undefined : size,
});
