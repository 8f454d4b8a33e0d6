import { countBy, groupBy, mapValues } from "es-toolkit";
import * as paths from "@/data/paths/devices";
import type { Endpoint } from "@/data/requests/endpoint";
import { DeviceHistory } from "../devices/diagnostics";
import type { StoredDevice } from "../devices/seeds";
import { deviceFor, deviceOf, isConnected, lastReportOf } from "../devices/store";
import { type Call, refused, serve } from "../serve";
import { DAY, HOUR } from "../world/calendar";
import { now } from "../world/clock";

interface Asked extends Pick<Call, "query" | "headers"> {
  device: StoredDevice;
  history: DeviceHistory;
}

/** Every operation here is about one device that the user may see, and a window. */
function serveHistory<Answer>(endpoint: Endpoint<string, Answer>, answer: (asked: Asked) => NoInfer<Answer>) {
  serve(endpoint as Endpoint<"{device_id}">, ({ params, query, headers, user }) => {
    const device = deviceFor(user, params.device_id);
    if (!device) return refused;
    const history = new DeviceHistory(device, Number(query.get("from_time")), Number(query.get("upto_time")));
    return { status: "success", ...answer({ device, history, query, headers }) };
  });
}

function pageOf<Row>(rows: Row[], query: URLSearchParams): Row[] {
  const size = query.get("page_size") ?? query.get("results_per_page");
  if (size === "all") return rows;
  const page = Math.max(1, Number(query.get("page_number") ?? query.get("page_no")));
  return rows.slice((page - 1) * Number(size), page * Number(size));
}

serveHistory(paths.deviceDebugDetails, ({ device, history, query }) => {
  const last = lastReportOf(device);
  const errors = history.errors();
  return {
    device_qr_code: device.qr_code,
    firmware_current: device.firmware_version ?? "",
    device_is_online: isConnected(device),
    device_last_data_received_time: last,
    error_logs: pageOf(errors, query),
    error_types: [{ type: "total_error", count: errors.length }],
    total_data_count: errors.length,
    ...(last > 0 && {
      config_template: device.thing_ids.length > 0 ? "Standard Modbus" : "",
      mode_of_operation: "ac",
      ac_status: device.device_power_status ?? undefined,
      battery_available: Boolean(device.device_battery_percent),
      battery_percent: device.device_battery_percent,
      battery_charging: device.device_charging_status,
      current_operating_network: history.modem,
      current_signal_strength: device.device_signal_strength,
    }),
  };
});

serveHistory(paths.deviceRawLogs, ({ history, query }) => {
  const logs = history.rawLogs();
  return { raw_logs: pageOf(logs, query), total_data_count: logs.length };
});

serveHistory(paths.deviceErrorSummary, ({ history }) => ({
  error_cumulative: mapValues(
    groupBy(history.errors(), ({ error_type }) => String(error_type)),
    (errors) => ({
      total: errors.length,
      chart: Object.entries(countBy(errors, ({ error_name }) => error_name)).map(([name, value]) => ({
        name,
        value,
      })),
    }),
  ),
}));

serveHistory(paths.deviceErrorLogs, ({ history, query }) => {
  const names = query.get("error_name")?.slice(1, -1).split(",");
  const errors = history.errors().filter(({ error_name }) => names?.includes(error_name) ?? true);
  return { error_logs: pageOf(errors, query), total_errors: errors.length };
});

serveHistory(paths.deviceNetworkDetails, ({ history }) => {
  const { realtime, historical } = history.reportCounts();
  return {
    network_usage_data: { [history.modem]: realtime + historical },
    network_strength: { [history.modem]: history.strengths() },
    realtime_data_count: realtime,
    historical_data_count: historical,
  };
});

serveHistory(paths.deviceOfflineTrend, ({ history }) => ({ trends_graph_data: history.trend() }));

serveHistory(paths.deviceOfflineLogs, ({ history: { outages }, query }) => ({
  offline_data: pageOf(outages, query).map(({ start, end }) =>
    end === Infinity
      ? { offline_time: start }
      : { offline_time: start, online_time: end, duration: end - start },
  ),
  total_count: outages.length,
}));

export const DATA_FILES = "/data-files/";

serveHistory(paths.deviceDataFiles, ({ device, history, query, headers }) => {
  const outages = history.ended();
  return {
    data_file_details: pageOf(outages, query).map(({ start, end }) => {
      const name = `${device.id}_${start}_${end}.txt`;
      return {
        timestamp: end,
        name,
        size: new DeviceHistory(device, start, end).dataFile().length,
        status: now() - end < 12 * HOUR ? "Pending" : "Processed",
        location: `http://${headers["host"]}${DATA_FILES}${name}`,
      };
    }),
    total_files: outages.length,
    total_count: outages.length,
  };
});

/** The file behind a `location` of above. */
export function dataFileAt(pathname: string): string | undefined {
  const [id, start = 0, end = 0] = pathname.match(/\d+/g)?.map(Number) ?? [];
  const device = deviceOf(id);
  return device && end - start <= DAY ? new DeviceHistory(device, start, end).dataFile() : undefined;
}
