import { getMaintenanceDueText, type MaintenanceOrders } from "@/data/maintenance";
import type { AlertRule, ThingsListResponse } from "@/data/records";
import { rememberEach } from "@/data/remember";
import type { Failure } from "@/data/requests/outcome";
import { headerRecordOf } from "../../../pieces/thing-header/header";
import type { MakesByCategory } from "../../../pieces/thing-header/makes";
import type { HeaderRecord } from "../../../pieces/widgets/header-record";
import { isDetailedViewEnabled, isRealTimePageEnabled } from "../../../pieces/widgets/thing-view";
import { knownPlaceOf, placeOf } from "../../../pieces/pointers";
import type { Asset } from "../../../pieces/assets/assets";
import type { AqiHour } from "../../../pieces/assets/hourly-aqi";
import { buildRealTimeParam, type PanelReading } from "../../../pieces/readings";
import { summariesOf, summaryEntriesOf, type Summaries, type Summary } from "./summaries";

/** What is asked for when a thing is first seen. */
export interface AssetDetails {
  rules?: AlertRule[];
  rulesFailure?: Failure;
  address?: string;
}

/** Everything that the card of a thing, or its line in the list, shows. */
export interface PanelRecord {
  asset: Asset;
  header: HeaderRecord;
  location: string;
  lat?: number;
  lng?: number;
  real_time_params: PanelReading[];
  summary_params: Summary[];
  /** The summaries are still being asked for. */
  daily_data_loading: boolean;
  /** Air-quality index of the newest hour. */
  aqi_value?: number;
  is_detailed_view: boolean;
  is_real_time: boolean;
}

/** What pages know beside the thing itself. */
export interface PanelSources {
  totalData: ThingsListResponse;
  vendor_id?: number;
  workOrders?: MaintenanceOrders;
  summaries?: Summaries;
  makes?: MakesByCategory;
}

const recordOf = rememberEach(
  (
    asset: Asset,
    keys: readonly string[],
    details: AssetDetails | undefined,
    air: AqiHour | undefined,
    maintenance: string | undefined,
    { totalData, vendor_id, summaries, makes }: PanelSources,
  ): PanelRecord => {
    const { thing, row, category } = asset;
    const has = (key: string) => thing.parameters?.some((parameter) => parameter.key === key);
    return {
      asset,
      header: headerRecordOf(thing, row, [category], vendor_id, maintenance, makes?.[category.id]),
      location: category.no_location ? "" : details?.address || knownPlaceOf(thing, row) || "",
      ...placeOf(thing, row),
      real_time_params: keys.filter(has).map((key) => ({
        ...buildRealTimeParam(key, thing, row, details?.rules, vendor_id),
        index: air?.subIndices?.[key],
      })),
      summary_params: summariesOf(thing, summaryEntriesOf(category), summaries),
      daily_data_loading: summaries === undefined,
      aqi_value: air?.aqi,
      is_detailed_view: isDetailedViewEnabled(thing.id, totalData),
      is_real_time: isRealTimePageEnabled(thing.id, totalData),
    };
  },
);

/** The same record as before while nothing that it shows has changed. */
export const panelRecordOf = (
  asset: Asset,
  keys: readonly string[],
  details: AssetDetails | undefined,
  air: AqiHour | undefined,
  sources: PanelSources,
): PanelRecord =>
  recordOf(asset, keys, details, air, getMaintenanceDueText(sources.workOrders, asset.thing.id), sources);
