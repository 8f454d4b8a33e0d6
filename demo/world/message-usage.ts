import type { ChannelUsage } from "@/data/records";
import { inZone } from "@/data/time/zone";
import type { Asset } from "./asset";
import { DAY } from "./calendar";
import { now } from "./clock";
import { between, seedOf } from "./noise";

/** Messages are bought in packs, as soon as fewer than the reserve are left. */
const channels = { sms: { pack: 500, mostADay: 9 }, whatsapp: { pack: 250, mostADay: 4 } };
const RESERVE = 40;

type Channel = keyof typeof channels;

/** All messages bought and sent until a moment. Every figure is a difference of these, so any periods add up. */
function ledgerAt({ id, commissioned }: Asset, channel: Channel, time: number) {
  const days = (Math.min(time, now()) - commissioned) / DAY;
  if (days <= 0) return { bought: 0, sent: 0 };
  const { pack, mostADay } = channels[channel];
  const aDay = between(0.5, mostADay, id, seedOf(channel));
  // Busy and quiet months; the sum never falls.
  const seasons = 15 * (Math.sin(days / 20 + id) - Math.sin(id));
  const sent = Math.floor(aDay * (days + seasons));
  return { bought: pack * Math.ceil((sent + RESERVE) / pack), sent };
}

function channelUsage(asset: Asset, channel: Channel, from: number, upto: number): ChannelUsage {
  const before = ledgerAt(asset, channel, from);
  const after = ledgerAt(asset, channel, upto + 1);
  return {
    opening_balance: before.bought - before.sent,
    subscription: after.bought - before.bought,
    consumption: after.sent - before.sent,
    closing_balance: after.bought - after.sent,
  };
}

/** Of the paid channels that the thing's customer has. `upto` is the period's last second. */
export function usageOf(asset: Asset, from: number, upto: number): Partial<Record<Channel, ChannelUsage>> {
  const own = (["sms", "whatsapp"] as const).filter((key) => asset.customer.alert_media.includes(key));
  return Object.fromEntries(own.map((channel) => [channel, channelUsage(asset, channel, from, upto)]));
}

/** A period cut at the zone's month ends, as far as it has begun. */
export function monthsOf(zone: string, from: number, upto: number): [from: number, upto: number][] {
  const months: [number, number][] = [];
  for (let start = from; start <= Math.min(upto, now());) {
    const next = inZone(start, (clock) => clock.startOf("month").add(1, "month"), zone);
    months.push([start, Math.min(next - 1, upto)]);
    start = next;
  }
  return months;
}
