import { compact, uniq } from "es-toolkit";
import { onlyOf } from "@/data/only";
import type { Customer } from "@/data/records";
import { forSearch } from "@/data/searching";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import { type Choice, type Offer, type ThingType, thingTypesOf, type TypeOptions } from "./offer";
import { type FormRow, INCOMPLETE } from "./rows";

type Cells = SpreadsheetRecord["cells"];

const textOf = (cells: Cells, title: string) => String(cells[title] ?? "");

/** By its very name, else the first that looks the same, else the first whose name holds the text. Case doesn't count. */
function named<Found extends Choice>(choices: readonly Found[] = [], text: string) {
  const wanted = forSearch(text);
  if (!wanted) return undefined;
  return (
    choices.find(({ label }) => label.toLowerCase() === text.trim().toLowerCase()) ??
    choices.find(({ label }) => forSearch(label) === wanted) ??
    choices.find(({ label }) => forSearch(label).includes(wanted))
  );
}

export interface Imported {
  /** Found by name, even when the rows are refused. */
  customer?: Customer;
  rows?: FormRow[];
  problem?: string;
}

function customerOf(sheet: readonly Cells[], { customers }: Offer, selected?: Customer): Imported {
  const [name = "", ...others] = sheet.map((cells) => textOf(cells, "Customer Name"));
  const namesakes = customers.filter((one) => forSearch(one.name) === forSearch(name));
  const customer = namesakes.find(({ id }) => id === selected?.id) ?? onlyOf(namesakes);
  if (namesakes.length > 1 && !customer)
    return { problem: `Several customers are called "${name.trim()}". Please select one of them first` };
  if (!customer) return { problem: "Invalid Customer Name at row 1" };
  const isMixed = others.some((other) => other && other !== name);
  return { customer, problem: isMixed ? "Please enter same customer name for all things" : undefined };
}

/** A cell that may be empty: then nothing is chosen, as in the form. `null` where no choice has the name. */
const chosen = <Found extends Choice>(choices: readonly Found[] | undefined, text: string) =>
  text.trim() ? (named(choices, text) ?? null) : undefined;

/** A row, or what is invalid in it. */
function rowOf(
  cells: Cells,
  is_rental: boolean,
  type: ThingType | undefined,
  options: ReadonlyMap<ThingType, TypeOptions>,
): FormRow | string {
  const row = {
    type: type?.value,
    name: textOf(cells, "Thing name"),
    ...(is_rental && { model: textOf(cells, "Model") }),
  };
  // Makes and templates belong to a type: in the form, they are chosen after it.
  if (!type) return row;
  const offered = options.get(type)!;
  if (is_rental) {
    const make = chosen(offered.make, textOf(cells, "Make"));
    return make === null ? "Invalid Make" : { ...row, make: make?.value };
  }
  const machine = chosen(offered.machine_info_template, textOf(cells, "Machine info template"));
  if (machine === null) return "Invalid MachineInfo Template";
  const thing = chosen(offered.thing_template, textOf(cells, "Thing template"));
  if (thing === null) return "Invalid Thing Template";
  return { ...row, thing_template: thing?.value, machine_info_template: machine?.value };
}

const needed = ["Customer Name", "Thing type", "Thing name"];

/** Turns the names in a spreadsheet into ids. Rows count from the first below the titles. */
export async function fillExcelData(
  sheet: readonly Cells[],
  offer: Offer,
  optionsOf: (type: ThingType, customer?: Customer) => Promise<TypeOptions>,
  selected?: Customer,
): Promise<Imported> {
  if (sheet.length === 0) return { problem: INCOMPLETE };
  const missing = needed.slice(offer.is_rental ? 1 : 0).find((title) => !(title in sheet[0]!));
  if (missing) return { problem: `Please check excel data: there is no column "${missing}"` };
  const { customer, problem } = offer.is_rental ? ({} as Imported) : customerOf(sheet, offer, selected);
  // Without a customer a type can only be judged by the whole catalogue.
  const offered =
    offer.is_rental || customer
      ? thingTypesOf(offer, customer)
      : offer.categories.map(({ id, name }) => ({ value: id, label: name, application_id: 0 }));
  const types = sheet.map((cells) => chosen(offered, textOf(cells, "Thing type")));
  const unknown = types.lastIndexOf(null);
  if (unknown >= 0) return { customer, problem: `Invalid Thing Category at row ${unknown + 1}` };
  if (problem) return { customer, problem };

  const known = uniq(compact(types));
  const options = new Map(
    await Promise.all(known.map(async (type) => [type, await optionsOf(type, customer)] as const)),
  );
  const rows: FormRow[] = [];
  for (const [index, type] of types.entries()) {
    const row = rowOf(sheet[index]!, offer.is_rental, type ?? undefined, options);
    if (typeof row === "string") return { customer, problem: `${row} at row ${index + 1}` };
    rows.push(row);
  }
  return { customer, rows };
}
