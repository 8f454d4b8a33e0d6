import type { Event, EventType, Fault } from "@/data/records";
import type { Asset, Happening } from "./asset";
import { DAY, within } from "./calendar";
import { now } from "./clock";
import { maintenanceOrderOf } from "./ids";
import { addressAt } from "./whereabouts";

export const eventTypes: EventType[] = [
  { id: 1, name: "Violations" },
  { id: 2, name: "Activity" },
];

/** Seconds of silence after which a thing counts as not connected. */
export const OFFLINE_AFTER = 900;

function connectionHappenings({ connection }: Asset, from: number, upto: number): Happening[] {
  return connection.outages(from - OFFLINE_AFTER, upto).flatMap(({ start, end }) => {
    const noticed = start + OFFLINE_AFTER;
    return [
      ...(within(noticed, from, upto) && noticed < end ? [connectivity(noticed, "Offline")] : []),
      ...(within(end, from, upto) ? [connectivity(end, "Online")] : []),
    ];
  });
}

const connectivity = (time: number, state: "Online" | "Offline"): Happening => ({
  time,
  title: state,
  text: state === "Online" ? "Device is online again" : "Device is offline",
  tags: [state, "Activity"],
});

/** What happened to a thing in a span; the platform learns nothing while the device is silent. */
function happeningsOf(asset: Asset, from: number, upto: number): Happening[] {
  const reported = Math.min(upto, asset.connection.lastReport(now()) + 1);
  const first = Math.max(from, asset.commissioned);
  return [
    ...(reported > first ? (asset.behaviour.happenings?.(first, reported) ?? []) : []),
    ...connectionHappenings(asset, first, Math.min(upto, now() + 1)),
  ];
}

const measurementOf = ({ name, unit, value, threshold }: NonNullable<Happening["parameter"]>) => ({
  param_value: value,
  rule: { rule_data: { param_threshold: threshold, param_view_name: name, param_view_unit: unit } },
});

function eventOf(asset: Asset, { time, title, text, tags, violation, data, parameter }: Happening): Event {
  const place = data && tags.includes("Fuel") ? { fuel_filled_location: addressAt(asset, time) } : {};
  return {
    entity_type: "thing",
    entity_id: asset.id,
    type: violation ? 1 : 2,
    generated_at: time,
    message: `${asset.name} - ${text}`,
    tags,
    details: {
      rule_template_name: title,
      ...(tags.includes("Maintenance") ? { service_id: maintenanceOrderOf(asset.id) } : {}),
      ...(data ? { data: { ...data, ...place } } : {}),
      ...(parameter ? measurementOf(parameter) : {}),
    },
  };
}

export const eventsOf = (assets: readonly Asset[], from: number, upto: number): Event[] =>
  assets
    .flatMap((asset) => happeningsOf(asset, from, upto).map((happening) => eventOf(asset, happening)))
    .toSorted((a, b) => b.generated_at - a.generated_at);

/** What the platform learned of some things between two moments. */
export const newsOf = (assets: readonly Asset[], from: number, upto: number): Event[] =>
  assets.flatMap((asset) => {
    const [before, after] = [asset.connection.lastReport(from), asset.connection.lastReport(upto)];
    const reported = after > before ? (asset.behaviour.happenings?.(before + 1, after + 1) ?? []) : [];
    const happenings = [...reported, ...connectionHappenings(asset, from + 1, upto + 1)];
    return happenings.map((happening) => eventOf(asset, happening));
  });

/** The newest events of a window, as many as are asked for. */
export function newestEvents(
  assets: readonly Asset[],
  from: number,
  upto: number,
  count: number,
  accept: (event: Event) => boolean,
): Event[] {
  let events: Event[] = [];
  let end = Math.min(upto, now() + 1);
  for (let days = 1; end > from && events.length < count; days *= 2) {
    const start = Math.max(from, end - days * DAY);
    events = events.concat(eventsOf(assets, start, end).filter(accept));
    end = start;
  }
  return events.slice(0, count);
}

/** Gives a machine a fault in the next second, which nobody has been told of yet; its device reports at once. */
export function causeFault({ behaviour, connection }: Asset, key: string) {
  const time = now() + 1;
  behaviour.breakDown?.(key, time);
  connection.report(time);
}

/** Fault periods that touch a window, newest first; one that goes on has the end 0. */
export function faultsOf(assets: readonly Asset[], from: number, upto: number): Fault[] {
  return assets
    .flatMap((asset) => {
      const last = asset.connection.lastReport(now());
      const periods = asset.behaviour.faults?.(from, Math.min(upto, last + 1)) ?? [];
      return periods.map(({ key, start, end }) => ({
        thing_id: asset.id,
        fault: key,
        start_time: start,
        end_time: end > last ? 0 : end,
      }));
    })
    .toSorted((a, b) => b.start_time - a.start_time);
}
