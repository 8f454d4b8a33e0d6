import {
  mdiBroadcast,
  mdiCctv,
  mdiCog,
  mdiFactory,
  mdiFridge,
  mdiFuel,
  mdiGasStation,
  mdiGauge,
  mdiHomeThermometer,
  mdiHvac,
  mdiLeaf,
  mdiLightningBolt,
  mdiLightningBoltCircle,
  mdiMonitor,
  mdiMoped,
  mdiSnowflake,
  mdiTankerTruck,
  mdiTruck,
  mdiWarehouse,
  mdiWater,
  mdiWaterCheck,
  mdiWaterPump,
  mdiWavesArrowUp,
  mdiWeatherWindy,
} from "@mdi/js";
import { ThingCategoryId } from "../records/codes";

const signs: Record<keyof typeof ThingCategoryId, string> = {
  generator: mdiLightningBolt,
  fuelTank: mdiGasStation,
  compressor: mdiGauge,
  vehicle: mdiTruck,
  electricVehicle: mdiMoped,
  tankerTruck: mdiTankerTruck,
  fuelDispenser: mdiFuel,
  beacon: mdiBroadcast,
  energyMeter: mdiLightningBoltCircle,
  dcEnergyMeter: mdiLightningBoltCircle,
  electricalMachine: mdiCog,
  siteAsset: mdiWarehouse,
  storageRoom: mdiHomeThermometer,
  freezer: mdiFridge,
  chiller: mdiHvac,
  coldStorage: mdiSnowflake,
  cemsStation: mdiFactory,
  aaqmsStation: mdiWeatherWindy,
  eqmsStation: mdiWaterCheck,
  environmentStation: mdiLeaf,
  pellmoraMonitor: mdiWeatherWindy,
  waterStation: mdiWavesArrowUp,
  borewell: mdiWaterPump,
  flowMeter: mdiWater,
  ipCamera: mdiCctv,
  displayBoard: mdiMonitor,
};

const signsById = new Map<number, string>(
  Object.entries(signs).map(([name, sign]) => [ThingCategoryId[name as keyof typeof signs], sign]),
);

/** What stands for things of a category, as a path on a grid of 24 by 24. */
export const signOfKind = (category: number) => signsById.get(category);
