import { uniq } from "es-toolkit";
import { getApplicationThingCategories, getThingCategoryDetails } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { reportPage } from "../framework/ReportPage";
import { machineInfo } from "./machine-info";
import { MachineInfoBody } from "./MachineInfoBody";
import { loadPartnerThings } from "./requests";
import { worker } from "./worker";

/** The forms of every category are kept under generator monitoring. */
const FORMS_APPLICATION = 16;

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
  period: { control: "none" },
  chooser: false,
  host: false,
  async load({ ids }, things) {
    const formOf = async (category: number) => {
      const reply = await replyOf(getThingCategoryDetails(ids.client_id, FORMS_APPLICATION, category));
      return { category, details: reply.thing_category_details ?? {} };
    };
    const [{ things_categories }, forms] = await Promise.all([
      replyOf(getApplicationThingCategories(ids.application_id)),
      Promise.all(uniq(things.map(({ category }) => category)).map(formOf)),
    ]);
    return { categories: listOf(things_categories).map(({ id, name }) => ({ id, name })), forms };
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
