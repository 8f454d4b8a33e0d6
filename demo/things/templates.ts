/*
 * Holds the ready-made things and machine details offered for generators; other categories get
 * empty lists. The thing templates point to system templates by `template_id`, and one points to a
 * machine entry by its id, so these numbers must stay in step.
 */
import { ThingCategoryId, type ThingTemplate, type ThingTemplateData } from "@/data/records";

const ratings = (kva: string, capacity: string) => ({
  make: "norval",
  model: `N${kva}`,
  kva,
  capacity,
  dg_type: "diesel",
});

/**
 * The date is present in the first entry and absent from the second, so readers must cope with
 * both.
 */
const machineInfo: ThingTemplate[] = [
  {
    id: 301,
    name: "Norval 125 kVA",
    data: JSON.stringify({ ...ratings("125", "250"), commissioning_date: "2024-03-01T00:00:00.000Z" }),
  },
  { id: 302, name: "Norval 500 kVA", data: JSON.stringify(ratings("500", "990")) },
];

/**
 * One system stands here as a bare object, while `metered` has a list. The machine's details come
 * by reference to 301 here and are written out there.
 */
const standby: ThingTemplateData = {
  parameters: { general: ["mc_st", "rnhr", "vbat", "rpm", "temp", "press", "fuel"] },
  system_details: { template_id: 101, system_id: 1 },
  machine_info_template: 301,
};

const metered: ThingTemplateData = {
  system_details: [
    { template_id: 101, system_id: 1 },
    { template_id: 102, system_id: 2 },
  ],
  machine_info: ratings("250", "450"),
};

/** The platform gives a template's data as an object or as its text. */
const things: ThingTemplate[] = [
  { id: 201, name: "Standby DG 125 kVA", data: standby },
  { id: 202, name: "Metered DG 250 kVA", data: JSON.stringify(metered) },
];

export const thingTemplatesOf = (category: number) => (category === ThingCategoryId.generator ? things : []);
export const machineInfoTemplatesOf = (category: number) =>
  category === ThingCategoryId.generator ? machineInfo : [];
