import {
  mdiAngleAcute,
  mdiBatteryHigh,
  mdiCarBattery,
  mdiCoolantTemperature,
  mdiCurrentAc,
  mdiFan,
  mdiGasStationOutline,
  mdiGauge,
  mdiLightningBoltOutline,
  mdiOil,
  mdiOilTemperature,
  mdiPercent,
  mdiPowerPlugOutline,
  mdiSineWave,
  mdiSpeedometer,
  mdiThermometer,
  mdiTimerOutline,
  mdiVectorLine,
} from "@mdi/js";

/** A bolt in a ring: what a meter counts. The library has it as a disc, which outshines its neighbours. */
const energy =
  "M12 2a10 10 0 0 0 0 20 10 10 0 0 0 0-20m0 2a8 8 0 0 1 0 16 8 8 0 0 1 0-16M13 6 7.5 13H11v5l5.5-7H13z";

const signs: Record<string, string | undefined> = {
  fuel: mdiGasStationOutline,
  fuel_litre: mdiGasStationOutline,
  fuel_consumption: mdiGasStationOutline,
  fuel_consumption_per_rnhr: mdiGasStationOutline,
  fuel_consumption_per_enrg: mdiGasStationOutline,

  rnhr: mdiTimerOutline,
  calculated_runhour: mdiTimerOutline,
  mrun_hr: mdiTimerOutline,
  duration: mdiTimerOutline,
  rpm: mdiSpeedometer,
  press: mdiOil,
  oil_temp: mdiOilTemperature,
  temp: mdiCoolantTemperature,
  ain_press: mdiGauge,
  ima_temp: mdiThermometer,
  rm_temp: mdiThermometer,
  fan_cur: mdiFan,

  vbat: mdiCarBattery,
  vbat_percentage: mdiBatteryHigh,
  vbat_consumed: mdiBatteryHigh,
  volt: mdiLightningBoltOutline,
  mvol: mdiLightningBoltOutline,
  curr: mdiCurrentAc,
  mcurr: mdiCurrentAc,
  hz: mdiSineWave,
  mfreq: mdiSineWave,
  watt: mdiPowerPlugOutline,
  mt_power: mdiPowerPlugOutline,
  mt_pf: mdiAngleAcute,
  load_percentage: mdiPercent,
  enrg: energy,
  enrg_per_fuel_consumption: energy,
  mt_energy: energy,

  speed: mdiSpeedometer,
  distance_travelled: mdiVectorLine,
};

/** What stands for a figure wherever it is shown, as a path on a grid of 24 by 24. */
export const signOfFigure = (key: string) => signs[key.includes("bts") ? "vbat" : key];
