import { listOf, numberOf } from "@/data/lenient";
import type { RentalOrder } from "@/data/records";
import { toDisplayText } from "../rules";
import { limitOf } from "./cycles";
import { categoryOf, consumptionName, convertSectoHHMM, hasDevice, totalText, type Figure } from "./figures";

export interface OrderThing {
  id: number;
  name: string;
  is_non_iot: boolean;
  /** Its run hours are entered by hand. */
  isManual: boolean;
  summary: Figure[];
}

export function createThingsData(order: RentalOrder): OrderThing[] {
  const category = categoryOf(order);
  const limit = limitOf(order);
  const limitRow = {
    name: `${toDisplayText(order.billing_cycle)} ${toDisplayText(category.param_name)} Limit(${category.formatted_unit})`,
    value: convertSectoHHMM(limit, category, 1),
  };
  return listOf(order.order_data?.thing_wise_breakup).map((thing) => {
    const value = convertSectoHHMM(thing.total_consumption, category);
    const consumed =
      hasDevice(thing) && category.fuel_consumption
        ? [
            { name: consumptionName(category), value },
            { name: "Fuel Consumed(L)", value: totalText(numberOf(thing.total_fuel_consumption) || 0) },
          ]
        : [{ name: `Total ${consumptionName(category)}`, value }];
    return {
      id: Number(thing.thing_id),
      name: thing.thing_name || "-",
      is_non_iot: !hasDevice(thing),
      isManual: !hasDevice(thing) && category.manual_data,
      summary: limit ? [...consumed, limitRow] : consumed,
    };
  });
}
