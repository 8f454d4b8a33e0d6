import { useMemo } from "react";
import type { MonthlyDataCount } from "@/data/records";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { getThingDeviceTrendGraphStructure } from "./trend";

export function TrendChart({ monthly }: { monthly: Partial<MonthlyDataCount> }) {
  return <GraphHighcharts graphData={useMemo(() => getThingDeviceTrendGraphStructure(monthly), [monthly])} />;
}
