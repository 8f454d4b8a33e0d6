import { ChooserShell } from "../../framework/ChooserShell";
import type { ChooserProps } from "../../framework/definition";
import { RangeField } from "../../framework/ReportFilterDrawer";

/** Only the months: these reports are always about all things. */
export const AlertUsageCustomizeDrawer = ({ selection, period, ...shell }: ChooserProps) => (
  <ChooserShell
    {...shell}
    look="drawer"
    value={selection}
    renderFields={({ range }, change) => (
      <RangeField period={period} range={range} onChange={(range) => change({ range })} />
    )}
  />
);
