import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import { mainsKeys } from "../meters";
import { generatorPanel, thingsOf, type SiteOptions } from "../options";
import { generatorParameters, mainsParameters } from "../pop-up/parameters";
import { SiteThings } from "../SiteThings";
import { TEMPERATURE } from "../today";
import { SiteEnergyConsumptionPanel } from "./SiteEnergyConsumptionPanel";
import "./warehouse.css";

const { building, generator, mainMeter, meters } = CustomerSpecificIds.warehouse;
const cold: number[] = [Category.storageRoom, Category.freezer];

const withIds = (things: readonly Thing[], ids: readonly number[]) =>
  ids.flatMap((id) => findByThing(things, id) ?? []);

const options: SiteOptions = {
  cardsOf: (things) => ({
    meters: withIds(things, meters).map((thing) => ({ thing, keys: mainsKeys })),
    thermometers: thingsOf(things, ...cold),
    generators: withIds(things, [generator]),
  }),
  parametersArray(thing) {
    if (thing.category === Category.energyMeter) return mainsParameters;
    if (cold.includes(thing.category)) return [TEMPERATURE];
    return thing.id === generator ? generatorParameters(thing) : [];
  },
  generatorPanel,
  hasRemoteControl: false,
  hidesZeroEnergy: true,
};

/** One warehouse: its energy, its cold rooms, its generator and its meters. */
export const SiteWarehouseView = (page: PageProps) => (
  <SiteThings page={page} options={options}>
    {({ live, cards, notice, meterCard, temperatureCard, generatorCard }) => {
      const heading = findByThing(live.things, building)?.name;
      return (
        <div id="site_warehouse" className="site-page">
          {notice}
          {heading && <h1 className="header-text">{heading}</h1>}
          <div className="site-warehouse">
            <SiteEnergyConsumptionPanel client_id={page.client_id} application_id={page.application_id} />
            <div className="site-cards narrow">{cards.thermometers.map(temperatureCard)}</div>
            <div className="site-cards">
              {cards.meters.filter(({ thing }) => thing.id === mainMeter).map(meterCard)}
              {cards.generators.map((thing) => generatorCard(thing))}
              {cards.meters.filter(({ thing }) => thing.id !== mainMeter).map(meterCard)}
            </div>
          </div>
        </div>
      );
    }}
  </SiteThings>
);
