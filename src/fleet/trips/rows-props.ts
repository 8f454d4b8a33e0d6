import type { Mission } from "@/data/records";
import type { ReportRecord } from "@/kit/report/description";
import type { Choice } from "./choice";
import type { Paging } from "./list/query";
import type { Tags } from "./list/tags";

/** One page of rows, for the table and for the list. */
export interface RowsProps {
  choice: Choice;
  rows: ReportRecord[];
  /** In the order of the rows; none for days. */
  trips: Mission[];
  tags: Tags;
  total: number;
  paging: Paging;
  isLoading: boolean;
  onPageChange(paging: Paging): void;
  onOpen(trip_id: number): void;
}

export const pageSizeOptions = [10, 20, 25, 50, 100];
