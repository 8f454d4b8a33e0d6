import { CustomerSpecificIds } from "@/data/access";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import { matches } from "@/data/searching";
import { assetKeys, mainsKeys } from "../meters";
import { generatorPanel, thingsOf, type SiteOptions } from "../options";
import { assetParameters, generatorParameters, mainsParameters } from "../pop-up/parameters";
import { TEMPERATURE } from "../today";

const equipment: number[] = [Category.freezer, Category.chiller, Category.siteAsset];
const { meters, others, generator } = CustomerSpecificIds.warehouse;
const warehouseThingIds: number[] = [...meters, ...others, generator];
const NEVER = "Data Never Received";

export const offeredCategories = [
  Category.energyMeter,
  ...equipment,
  Category.storageRoom,
  Category.generator,
];

export const panelViewOptions: SiteOptions = {
  cardsOf: (things) => ({
    meters: [
      ...thingsOf(things, Category.energyMeter).map((thing) => ({ thing, keys: mainsKeys })),
      ...thingsOf(things, ...equipment).map((thing) => ({ thing, keys: assetKeys })),
    ],
    thermometers: thingsOf(things, Category.storageRoom),
    generators: thingsOf(things, Category.generator).sort((one, other) => one.name.localeCompare(other.name)),
  }),
  parametersArray(thing) {
    if (thing.category === Category.generator) return generatorParameters(thing);
    if (thing.category === Category.storageRoom) return [TEMPERATURE];
    return thing.category === Category.energyMeter ? mainsParameters : assetParameters;
  },
  generatorPanel: { ...generatorPanel, neverRan: NEVER, neverReceived: NEVER },
  hasRemoteControl: true,
  marksFirstKpi: true,
};

export interface Choice {
  /** "site" is the warehouse. */
  selectedSite: "site" | "all";
  selectedThingCat: number | "all";
  search: string;
}

const isOfWarehouse = ({ id, category }: Thing) =>
  equipment.includes(category) || warehouseThingIds.includes(id);

export const isChosen = (thing: Thing, { selectedSite, selectedThingCat, search }: Choice) =>
  (selectedSite === "all" || isOfWarehouse(thing)) &&
  (selectedThingCat === "all" || thing.category === selectedThingCat) &&
  matches(thing.name, search);
