import { ThingCategoryId as Category } from "../records/codes";

export interface MachineInfoItem {
  key: string;
  label: string;
}

/** What reports say of a generator set or a compressor. */
export const defaultMachineInfo: MachineInfoItem[] = [
  { key: "make", label: "Make" },
  { key: "model", label: "Model" },
  { key: "kva", label: "KVA" },
  { key: "lifetime_runhour", label: "Lifetime Runhour" },
  { key: "address", label: "Local Name" },
];

/** What some reports say of a thing, by its category. It stands here for their workers, which need no whole categories. */
export const machineInfo: Partial<Record<number, MachineInfoItem[]>> = {
  [Category.generator]: [
    { key: "make", label: "Make" },
    { key: "model", label: "Model" },
    { key: "kva", label: "KVA" },
    { key: "capacity", label: "Fuel Tank Capacity (L)" },
    { key: "engine_sl_no", label: "Engine Serial No." },
    { key: "genset_sl_no", label: "Genset Serial No." },
  ],
  [Category.flowMeter]: [
    { key: "make", label: "Make" },
    { key: "model", label: "Model" },
    { key: "serial_no", label: "Serial No." },
  ],
};
