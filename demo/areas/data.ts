import { mean } from "es-toolkit";
import * as paths from "@/data/paths/data";
import type { DataAvailability, MissionQuery, SiteDataQuery, ThingDataQuery } from "@/data/records";
import { devicesOfThing, reportedDevice } from "../devices/store";
import { pageOf } from "../replies";
import { refused, serve } from "../serve";
import { availabilityRows } from "../world/availability";
import { DAY, HOUR } from "../world/calendar";
import { now } from "../world/clock";
import { faultsOf } from "../world/events";
import { missionOf, newestRuns } from "../world/missions";
import { round } from "../world/noise";
import { rowsOf, siteRowsOf } from "../world/rows";
import { deliveriesOf } from "./deliveries";
import { answerTrips } from "./trips";
import { visibleAssets } from "./visible";

serve(paths.thingsData, ({ params, body, user }) => {
  const query = body as unknown as ThingDataQuery;
  const assets = visibleAssets(user, params.client_id, query.things);
  return assets ? { status: "success", data: assets.flatMap((asset) => rowsOf(asset, query)) } : refused;
});

serve(paths.sitesData, ({ params, body, user }) => {
  const query = body as unknown as SiteDataQuery;
  const assets = visibleAssets(user, params.client_id);
  if (!assets) return refused;
  const rows = query.sites.flatMap((site) => siteRowsOf(site, assets, query));
  return { status: "success", data: rows };
});

serve(paths.faultsList, ({ params, query, user }) => {
  const thing = query.get("thing_id");
  const assets = visibleAssets(user, params.client_id, thing ? [thing] : undefined);
  if (!assets) return { response: refused };
  const upto = Number(query.get("upto_time")) || now();
  const faults = faultsOf(assets, Number(query.get("from_time")) || upto - 30 * DAY, upto);
  const count = Number(query.get("results_per_page")) || faults.length;
  return { response: { status: "success", data: { faults: faults.slice(0, count) } } };
});

serve(paths.missionList, ({ body, user }) => {
  const query = body as unknown as MissionQuery;
  const assets = visibleAssets(user, query.client_id, query.thing_list);
  if (!assets) return { response: { Status: "Failure" } };
  const from = Date.parse(query.StartAfter) / 1000;
  const upto = Date.parse(query.StartBefore) / 1000;
  const runs = newestRuns(assets, from, upto, query.ResultsPerPage || 50);
  const missions = runs.map(({ asset, run }) => missionOf(asset, run, query.GetDetails ?? false));
  return {
    response: {
      Status: "Success",
      Missions: query.OrderBy === "asc" ? missions.toReversed() : missions,
      ...deliveriesOf(assets, from, upto, now()),
    },
  };
});

serve(paths.tripsList, ({ params, query, user }) => {
  const things = query.get("thing_list");
  const client = query.get("client_id") ?? params.client_id;
  const assets = visibleAssets(user, client, things ? things.split(",") : undefined);
  return assets ? answerTrips(assets, query, now()) : { response: { Status: "Failure" } };
});

const averageOf = (days: DataAvailability[]) =>
  days.length ? round(mean(days.map((day) => day.data_availability)), 1) : 0;

serve(paths.thingDataAvailability, ({ params, query, user }) => {
  const asset = visibleAssets(user, params.client_id, [params.thing_id])?.[0];
  if (!asset) return refused;
  const [from, upto] = [Number(query.get("from_time")), Number(query.get("upto_time"))];
  return { status: "success", data_availability: availabilityRows(asset, HOUR, from, upto) };
});

serve(paths.dataAvailabilityList, ({ params, query, body, user }) => {
  const ids = Array.isArray(body.thing_ids) ? (body.thing_ids as unknown[]) : undefined;
  const category = Number(query.get("category_id"));
  const seen = visibleAssets(user, query.get("client_id") ?? params.client_id, ids);
  if (!seen) return refused;
  const vendor = Number(query.get("vendor_id"));
  const assets = seen.filter(
    (asset) => (!category || asset.category === category) && (!vendor || asset.customer.vendor_id === vendor),
  );
  const [from, upto] = [Number(body.from_time), Number(body.upto_time)];
  const shown = pageOf(assets, query, assets.length);
  return {
    status: "success",
    total: assets.length,
    things: shown.map((asset) => {
      const days = availabilityRows(asset, DAY, from, upto);
      return {
        thing_id: asset.id,
        client_id: asset.customer.id,
        vendor_id: asset.customer.vendor_id,
        category: asset.category,
        first_data_time: asset.commissioned,
        overall: averageOf(days),
        device_ids: devicesOfThing(asset.id).map(({ id }) => id),
        data: days.map(({ timestamp, data_availability }) => ({ time: timestamp, data_availability })),
      };
    }),
    devices: [...new Set(shown.flatMap(({ id }) => devicesOfThing(id)))].map(reportedDevice),
  };
});

serve(paths.thingDebugData, ({ params, query, user }) => {
  const asset = visibleAssets(user, params.client_id, [params.thing_id])?.[0];
  if (!asset) return refused;
  const [from, upto] = [Number(query.get("from_time")), Number(query.get("upto_time"))];
  const days = availabilityRows(asset, DAY, from, upto);
  const average = averageOf(days);
  return {
    status: "success",
    data_availability: days,
    avg_data_availability: average,
    avg_online_percentage: average,
    sensor_error_logs: [],
    error_types: [],
    total_data_count: 0,
  };
});
