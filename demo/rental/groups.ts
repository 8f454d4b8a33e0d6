/*
 * Holds the fixed products that can be rented, with their things, and prices an hourly rental of
 * them. No thing is in two groups, so a thing leads back to one group at most. Those with an
 * hourly rate are the store's offers, and only they get images.
 */
import { round } from "es-toolkit";
import type { ItemGroup, RentalBillQuote } from "@/data/records";

/** Like things of which a customer asks for any one: the store's models, the cars of a showroom. */
export interface Group {
  id: number;
  vendor_id: number;
  name: string;
  things: number[];
  /** Of what the store offers; before tax. */
  hourly_rate?: number;
}

export const groups: Group[] = [
  { id: 1, vendor_id: 2067, name: "Zip City", things: [30110001, 30110002, 30110003], hourly_rate: 60 },
  { id: 2, vendor_id: 2067, name: "Zip Tourer", things: [30110004, 30110005], hourly_rate: 85 },
  { id: 3, vendor_id: 2067, name: "Zip Cargo", things: [30110006], hourly_rate: 110 },
  { id: 11, vendor_id: 2149, name: "Orlan Compact", things: [21490001, 21490002] },
  { id: 12, vendor_id: 2149, name: "Tessen Estate", things: [21490003, 21490004] },
  { id: 21, vendor_id: 2325, name: "Marrow Saloon", things: [23250001, 23250002] },
  { id: 22, vendor_id: 2325, name: "Marrow Crossover", things: [23250003, 23250004] },
];

/**
 * Takes text from a query as well as a number; null becomes 0, which no group has.
 */
export const groupOf = (id: unknown) => groups.find((group) => group.id === Number(id));

export const groupOfThing = (id: number) => groups.find(({ things }) => things.includes(id));

export const groupRecordOf = ({ id, name, hourly_rate }: Group): ItemGroup => ({
  id,
  name,
  images: hourly_rate ? [0, 1].map((view) => `/media/scooters/${id}-${view}.svg`) : [],
});

const GST_PERCENTAGE = 18;

/**
 * 3 hours at 85 make 255, with 45.9 of tax 300.9. A group without a rate is quoted at 0.
 */
export function quoteOf({ hourly_rate = 0 }: Group, total_hour: number): RentalBillQuote {
  const total_bill = total_hour * hourly_rate;
  const gst = round((total_bill * GST_PERCENTAGE) / 100, 2);
  const grand_total_bill = round(total_bill + gst, 2);
  return { hourly_rate, total_hour, total_bill, gst_percentage: GST_PERCENTAGE, gst, grand_total_bill };
}
