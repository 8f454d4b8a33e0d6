/** How things of a category are billed by what they consume. */
export interface RentalCategoryConfig {
  id: number;
  /** The parameter whose daily sum is the consumption. */
  key: string;
  param_name: string;
  unit: string;
  formatted_unit: string;
  /** From the parameter's own unit to `unit`. */
  factor: number;
  fuel_consumption: boolean;
  /** Things without a device take readings by hand. */
  manual_data: boolean;
}

export const rentalCategoryConfigs: readonly [RentalCategoryConfig, ...RentalCategoryConfig[]] = [
  {
    id: 18,
    key: "calculated_runhour",
    param_name: "runhour",
    unit: "Hrs",
    formatted_unit: "HH:MM",
    factor: 1 / 3600,
    fuel_consumption: true,
    manual_data: true,
  },
  {
    id: 78,
    key: "calculated_energy",
    param_name: "energy",
    unit: "kWh",
    formatted_unit: "kWh",
    factor: 1,
    fuel_consumption: false,
    manual_data: false,
  },
];

/** A category that isn't listed is billed like a generator. */
export const categoryConfigOf = (category_id: number | undefined) =>
  rentalCategoryConfigs.find(({ id }) => id === Number(category_id)) ?? rentalCategoryConfigs[0];
