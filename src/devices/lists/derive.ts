import type { Application, Device } from "@/data/records";
import { keepEqual, remember, rememberEach } from "@/data/remember";
import { keptRows } from "@/kit/filters/named";
import { awaitClientele, barFilters, type DeviceFilterValues, linkFilters } from "./filters";
import type { ListView } from "./list-view";
import type { Clientele } from "./load";
import { type Catalogue, catalogueOf, deviceRowOf, getFilteredStations, rowsWithIds } from "./rows";

export interface Stock {
  /** Absent until the list that was asked for has arrived. */
  devices?: readonly Device[];
  /** That of the former list stays until another arrives: the filters stand on it. */
  catalogue?: Catalogue;
  clientele?: Clientele;
  isClienteleAwaited?: boolean;
}

const noDevices: readonly Device[] = [];
const noCatalogue = catalogueOf({ status: "success" });
const noClientele: Clientele = { customers: [], applications: [] };

/**
 * From a list's stock and the user's choices to what it shows. Each stage runs only when its own
 * sources have changed: a keystroke is one pass over the serials, a message builds one row.
 */
export function listDeriver() {
  const rowOf = rememberEach(deviceRowOf);
  const rowsOf = remember((devices: readonly Device[], catalogue: Catalogue, applications?: Application[]) =>
    devices.map((device) => rowOf(device, catalogue, applications)),
  );
  const sameValues = keepEqual<DeviceFilterValues>();
  const filtersOf = remember(
    (
      view: ListView,
      catalogue: Catalogue,
      clientele: Clientele,
      values: DeviceFilterValues,
      isAwaited?: boolean,
    ) => {
      const filters = barFilters(view, catalogue, clientele, values);
      const bar = isAwaited ? filters.map(awaitClientele) : filters;
      const ofLink = linkFilters(view, catalogue, clientele);
      return { bar, ofLink, all: [...bar, ...ofLink] };
    },
  );
  const kept = remember(keptRows<ReturnType<typeof deviceRowOf>, keyof DeviceFilterValues>);
  const searched = remember(getFilteredStations);
  const ticked = remember(rowsWithIds);

  return (
    stock: Stock,
    view: ListView,
    chosen: DeviceFilterValues,
    search: string,
    ids: readonly number[],
  ) => {
    const { catalogue = noCatalogue, clientele = noClientele } = stock;
    const values = sameValues(chosen);
    const rows = rowsOf(stock.devices ?? noDevices, catalogue, stock.clientele?.applications);
    const filters = filtersOf(view, catalogue, clientele, values, stock.isClienteleAwaited);
    const found = searched(kept(rows, filters.all, values), search, view.isEmbedded);
    return { view, catalogue, clientele, values, filters, rows, found, selected: ticked(rows, ids) };
  };
}

export type Derived = ReturnType<ReturnType<typeof listDeriver>>;
