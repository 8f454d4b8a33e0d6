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
