import { ApplicationCode, type PageProps } from "@/data/access";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { accessoryCategories } from "@/data/categories/kinds";
import { replyOf } from "@/data/requests/outcome";

export interface Station {
  id: number;
  name: string;
  params: string[];
}

export interface StationCatalogue {
  /** By the name of their category. */
  all_stations_list: Record<string, Station[] | undefined>;
  /** Names by key; they may hold markup. */
  all_parameters: Record<string, string | undefined>;
}

export const emptyCatalogue: StationCatalogue = { all_stations_list: {}, all_parameters: {} };

export async function getStationList({
  client_id,
  application_id,
}: Pick<PageProps, "client_id" | "application_id">): Promise<StationCatalogue> {
  const [{ applications, things_categories }, { things }] = await Promise.all([
    replyOf(getApplicationThingCategories(ApplicationCode.platformOwner)),
    replyOf(getClientThingsList({ client_id, application_id })),
  ]);
  const own = listOf(
    listOf(applications).find(({ id }) => Number(id) === Number(application_id))?.categories,
  );
  const categories = listOf(things_categories).filter(({ id }) => own.includes(id));
  const all_stations_list: StationCatalogue["all_stations_list"] = {};
  for (const { id, name, category, parameters } of listOf(things)) {
    const type = categories.find((one) => one.id === category)?.name;
    if (type === undefined || accessoryCategories.includes(category)) continue;
    (all_stations_list[type] ??= []).push({ id, name, params: listOf(parameters).map(({ key }) => key) });
  }
  const details = categories.flatMap(({ parameter_details }) => listOf(parameter_details));
  return {
    all_stations_list,
    all_parameters: Object.fromEntries(details.map(({ key, name }) => [key, name])),
  };
}
