import { compact } from "es-toolkit";
import { settings } from "@/data/settings";
import { notifyUser } from "@/kit/feedback/notify-user";
import { phone } from "@/phone";
import { ProductTypeId } from "../items/kinds";
import type { InventoryRow } from "../items/rows";

/** The text for the desktop host, or why there is none. */
export type LabelPrintCommand = { text: string } | { obstacle: string };

function command(word: string, fields: string[]): LabelPrintCommand {
  if (fields.includes("")) return { obstacle: "This item has no code to print." };
  // The host knows no quoting: it would shift all the fields that follow.
  const unfit = fields.find((field) => field.includes(","));
  if (unfit) return { obstacle: `A label cannot hold a comma, as in "${unfit}".` };
  return { text: `${word}::${fields.join(",")}` };
}

export const circuitLabelOf = (code: string) => command("print_circuit_qr_code", [code]);

const namedLabels = new Map<number, { word: string; names: ReadonlyMap<string, string> }>([
  [ProductTypeId.care, { word: "print_care_label", names: settings.CARE_LABEL_NAMES }],
  [ProductTypeId.infra, { word: "print_infra_label", names: settings.INFRA_LABEL_NAMES }],
]);

export function productLabelOf({ sl_no, model, circuits, all_data }: InventoryRow): LabelPrintCommand {
  if (sl_no.includes("ckt_")) return circuitLabelOf(sl_no.replace("ckt_", ""));
  const label = namedLabels.get(all_data.type_id);
  if (!label) return command("print_product_qr_code", [sl_no, ...compact([model, circuits[0]?.version])]);
  const name = label.names.get(model);
  return name ? command(label.word, [name, model, sl_no]) : { obstacle: "There is no label for this model." };
}

/** The host answers nothing, so that all we can tell is whether it has the command. */
export function printLabel(label: LabelPrintCommand): void {
  if ("obstacle" in label) notifyUser("error", label.obstacle);
  else if (phone.postToHost(label.text)) notifyUser("success", "The label was sent to the printer.");
  else notifyUser("error", "There is no label printer here. Labels are printed from the desktop program.");
}
