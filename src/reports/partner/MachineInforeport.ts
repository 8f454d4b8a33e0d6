import { uniq } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { getApplicationThingCategories, getThingCategoryDetails } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { outcomeOf, replyIn } from "@/data/requests/outcome";
import { reportPage } from "../framework/ReportPage";
import { machineInfo } from "./machine-info";
import { MachineInfoBody } from "./MachineInfoBody";
import { loadPartnerThings } from "./requests";
import { worker } from "./worker";

/** The forms of every category are kept under generator monitoring. */
const FORMS_APPLICATION = ApplicationCode.generatorMonitoring;

export const MachineInforeport = reportPage({
  id: "iot_mi_reports_cont",
  texts: {
    header: "Machine Info Report",
    dialog: "Machine Info",
    fileTitle: "Machine Info Report",
    fileName: "Machine Info report",
  },
  things: (ids) => loadPartnerThings(ids),
  selects: "all",
  shows: "all",
  isFileOfScreen: true,
  isCensus: true,
  period: { control: "none" },
  chooser: false,
  host: false,
  async load({ ids }, things) {
    const formOf = async (category: number) => {
      const reply = await outcomeOf(
        getThingCategoryDetails({
          client_id: ids.client_id,
          application_id: FORMS_APPLICATION,
          category_id: category,
        }),
      );
      const form = replyIn(reply);
      return { category, details: form && (form.thing_category_details ?? {}) };
    };
    // Both only name what things hold: one that can't be had must not hide all of them.
    const [categories, forms] = await Promise.all([
      outcomeOf(getApplicationThingCategories(ids.application_id)),
      Promise.all(uniq(things.map(({ category }) => category)).map(formOf)),
    ]);
    const known = replyIn(categories);
    return {
      categories: known && listOf(known.things_categories).map(({ id, name }) => ({ id, name })),
      forms,
    };
  },
  builder: machineInfo,
  worker,
  Body: MachineInfoBody,
  file: {
    isPortrait: true,
    header: ({ is_white_label, application_name = "", client_name }) => ({
      left: { text: is_white_label ? application_name : `KELVRA for ${application_name}` },
      right: { text: client_name },
    }),
  },
});
