import { sumBy } from "es-toolkit";
import { CustomerSpecificIds } from "@/data/access";
import { type BillingCycleBreakup, type RentalOrder, ThingCategoryId } from "@/data/records";
import { addressOf } from "@/data/page-paths";

const START = 1_664_562_600;
const WEEK = 7 * 86_400;
const variable = { consumption_limit: 56, consumption_price: 12_600, extra_consumption_rate: 120 };
const FIXED = 1000;

type Use = readonly [hours: number, litres: number];

/** One week of as many things as there are uses. */
function weekOf(week: number, uses: readonly Use[]): Required<BillingCycleBreakup> {
  const extraHours = sumBy(uses, ([hours]) => Math.max(0, hours - variable.consumption_limit));
  const extra_bill = extraHours * variable.extra_consumption_rate;
  return {
    cycle_start: START + week * WEEK,
    cycle_end: START + (week + 1) * WEEK - 1,
    total_consumption: sumBy(uses, ([hours]) => hours) * 3600,
    total_fuel_consumption: sumBy(uses, ([, litres]) => litres),
    consumption_limit: variable.consumption_limit * 3600 * uses.length,
    extra_consumption: extraHours * 3600,
    consumption_price: variable.consumption_price * uses.length,
    fixed_bill: FIXED * uses.length,
    extra_bill,
    total_bill: (FIXED + variable.consumption_price) * uses.length + extra_bill,
  };
}

// prettier-ignore
const things: { thing_id: number; thing_name: string; weeks: Use[] }[] = [
  { thing_id: 7287, thing_name: "7287_DG 160KVA [IoT]", weeks: [[58, 464], [54, 432], [60, 480], [55, 432]] },
  { thing_id: 7303, thing_name: "7303_DG 100KVA [IoT]", weeks: [[54, 432], [58, 464], [55, 432], [60, 480]] },
];

export const demoRentalOrder: RentalOrder = {
  order_id: 63,
  custom_order_id: `ID/${CustomerSpecificIds.sampleOrderVendor}/1829/20221130164950`,
  category_id: ThingCategoryId.generator,
  customer_id: 1829,
  customer_name: "Sample Constructions",
  assigned_on: 1_669_807_190,
  start_date: START,
  end_date: 1_666_895_400,
  asset_count: 2,
  billing_cycle: "weekly",
  order_type: "closed",
  bill: 112_240,
  inventory_items: [],
  billing_structure: { one_time: 2000, fixed: FIXED, variable },
  rent_status: "completed",
  dashboard_link: `${addressOf("dg-monitoring", 1829)}rental-summary`,
  order_data: {
    summary: { total_consumption: 1_634_400, total_bill: 112_240, total_fuel_consumption: 3616 },
    thing_wise_breakup: things.map(({ weeks, ...thing }) => ({
      ...thing,
      is_iot_enabled: 1,
      total_consumption: 817_200,
      total_fuel_consumption: 1808,
      total_bill: 55_120,
      thing_billing_cycle_wise_breakup: weeks.map((use, week) => weekOf(week, [use])),
    })),
    billing_cycle_wise_breakup: [0, 1, 2, 3].map((week) =>
      weekOf(
        week,
        things.map(({ weeks }) => weeks[week]!),
      ),
    ),
  },
};

export const withSampleOrder = (orders: RentalOrder[], vendor_id: number) =>
  vendor_id === CustomerSpecificIds.sampleOrderVendor
    ? orders.map((order) => (Number(order.order_id) === demoRentalOrder.order_id ? demoRentalOrder : order))
    : orders;
