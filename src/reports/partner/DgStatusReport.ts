import { getTerritoriesList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { ThingCategoryId } from "@/data/records";
import { outcomeOf, replyIn } from "@/data/requests/outcome";
import { reportPage } from "../framework/ReportPage";
import { generatorStatus } from "./dg-status";
import { loadCustomers, loadPartnerThings } from "./requests";
import { worker } from "./worker";

export const DgStatusReport = reportPage({
  id: "iot_status_report",
  texts: {
    header: "DG Status Report",
    documentTitle: "DG Status Report",
    dialog: "DG Status",
    fileTitle: "DG Status Report",
    fileName: "DG Status report",
    details: "Detailed data",
  },
  things: (ids) => loadPartnerThings(ids, { parameters: true }),
  categories: [ThingCategoryId.generator],
  selects: "all",
  shows: "all",
  isFileOfScreen: true,
  isCensus: true,
  period: { control: "none" },
  chooser: false,
  configName: "dg_status_report",
  host: false,
  async load({ ids }) {
    const [customers, territories] = await Promise.all([
      loadCustomers(ids),
      outcomeOf(getTerritoriesList(ids.client_id)),
    ]);
    // They fill one column, and not everybody may see them.
    const known = replyIn(territories);
    return { customers, territories: known && listOf(known.data) };
  },
  builder: generatorStatus,
  worker,
  file: { formats: ["csv", "xlsx"] },
});
