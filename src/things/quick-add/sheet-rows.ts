import type { Customer } from "@/data/records";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import { type Choice, type Offer, type ThingType, thingTypesOf, type TypeOptions } from "./offer";
import { type FormRow, INCOMPLETE } from "./rows";

type Cells = SpreadsheetRecord["cells"];

const textOf = (cells: Cells, title: string) => String(cells[title] ?? "");

/** By its very name, else the first whose name holds the text. Case doesn't count. */
function named<Found extends Choice>(choices: readonly Found[] = [], text: string) {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return undefined;
  return (
    choices.find(({ label }) => label.toLowerCase() === wanted) ??
    choices.find(({ label }) => label.toLowerCase().includes(wanted))
  );
}

export interface Imported {
  /** Found by name, even when the rows are refused. */
  customer?: Customer;
  rows?: FormRow[];
  problem?: string;
}

function customerOf(sheet: readonly Cells[], { customers }: Offer): Imported {
  const [name = "", ...others] = sheet.map((cells) => textOf(cells, "Customer Name"));
  const customer = customers.find((one) => one.name.toLowerCase() === name.trim().toLowerCase());
  if (!customer) return { problem: "Invalid Customer Name at row 1" };
  const isMixed = others.some((other) => other && other !== name);
  return { customer, problem: isMixed ? "Please enter same customer name for all things" : undefined };
}

/** A cell that may be empty: then nothing is chosen, as in the form. `null` where no choice has the name. */
function chosen(choices: readonly Choice[] | undefined, text: string) {
  return text.trim() ? (named(choices, text)?.value ?? null) : undefined;
}

/** A row, or what is invalid in it. */
function rowOf(cells: Cells, type: number, options: TypeOptions, is_rental: boolean): FormRow | string {
  const row = { type, name: textOf(cells, "Thing name") };
  if (is_rental) {
    const make = chosen(options.make, textOf(cells, "Make"));
    return make === null ? "Invalid Make" : { ...row, make, model: textOf(cells, "Model") };
  }
  const machine_info_template = chosen(options.machine_info_template, textOf(cells, "Machine info template"));
  if (machine_info_template === null) return "Invalid MachineInfo Template";
  const thing_template = chosen(options.thing_template, textOf(cells, "Thing template"));
  return thing_template === null
    ? "Invalid Thing Template"
    : { ...row, thing_template, machine_info_template };
}

const needed = ["Customer Name", "Thing type", "Thing name"];

/** Turns the names in a spreadsheet into ids. Rows count from the first below the titles. */
export async function fillExcelData(
  sheet: readonly Cells[],
  offer: Offer,
  optionsOf: (type: ThingType, customer?: Customer) => Promise<TypeOptions>,
): Promise<Imported> {
  if (sheet.length === 0) return { problem: INCOMPLETE };
  const missing = needed.slice(offer.is_rental ? 1 : 0).find((title) => !(title in sheet[0]!));
  if (missing) return { problem: `Please check excel data: there is no column "${missing}"` };
  const { customer, problem } = offer.is_rental ? ({} as Imported) : customerOf(sheet, offer);
  // Without a customer a type can only be judged by the whole catalogue.
  const offered =
    offer.is_rental || customer
      ? thingTypesOf(offer, customer)
      : offer.categories.map(({ id, name }) => ({ value: id, label: name, application_id: 0 }));
  const types = sheet.map((cells) => named(offered, textOf(cells, "Thing type")));
  const unknown = types.lastIndexOf(undefined);
  if (unknown >= 0) return { customer, problem: `Invalid Thing Category at row ${unknown + 1}` };
  if (problem) return { customer, problem };

  const known = types as ThingType[];
  const options = new Map(
    await Promise.all(
      [...new Set(known)].map(async (type) => [type, await optionsOf(type, customer)] as const),
    ),
  );
  const rows: FormRow[] = [];
  for (const [index, type] of known.entries()) {
    const row = rowOf(sheet[index]!, type.value, options.get(type)!, offer.is_rental);
    if (typeof row === "string") return { customer, problem: `${row} at row ${index + 1}` };
    rows.push(row);
  }
  return { customer, rows };
}
