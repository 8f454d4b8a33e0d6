import type { LiveThingsOptions } from "../live-things/options";
import { isTank } from "../pieces/machines/states";
import { prepareMachine } from "../pieces/machines/template-24";
import { switchWords, type HeaderOptions } from "./options";

/** Generator sets without their fuel tanks; the sensor's own reading is their fuel level. */
export const generatorThings: LiveThingsOptions = {
  keep: (thing) => !isTank(thing),
  merge: { mode: "merge", fuel: "always" },
};

export const template24Things: LiveThingsOptions = {
  prepare: (reply) => ({ ...reply, things: reply.things?.map(prepareMachine) }),
};

export const generatorHeader: HeaderOptions = {
  lines: ["make", "model", "kva", "lifetime"],
  hasMode: true,
  status: "alone",
  switches: "all",
};

export const realTimeHeader: HeaderOptions = { ...generatorHeader, hidesSilentSwitch: true };

export const template24RealTimeHeader: HeaderOptions = { ...realTimeHeader, hasMode: false };

export const template24DetailedHeader: HeaderOptions = {
  ...generatorHeader,
  hasMode: false,
  status: "mostly",
};

export const mainsHeader: HeaderOptions = { lines: ["serial", "lifetime"], hasMode: true, status: "always" };

export const compressorHeader: HeaderOptions = { lines: ["make", "model", "lifetime"], status: "mostly" };

export const fuelTankHeader: HeaderOptions = {
  lines: ["make", "model", "kva", "lifetime"],
  status: "always",
  words: switchWords,
  switches: "plain",
};

export const cellTowerHeader: HeaderOptions = { ...fuelTankHeader, lines: [], statusLabel: "DG Status:" };
