import type { PageProps } from "@/data/access";
import type { Thing, ThingsListResponse } from "@/data/records";

export interface AssetDashboardProps extends PageProps {
  /** The things list with the things of the chosen category alone. */
  totalData: ThingsListResponse;
  filteredThingsByCat: Thing[];
  selectedCat: number;
  /** Key of the chosen page button. */
  pageBtn: string;
}
