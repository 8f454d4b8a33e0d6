import type { ReactNode } from "react";
import type { Thing } from "@/data/records";
import type { LiveList, PanelOptions } from "@/monitoring";
import type { Meter } from "./meters";
import type { SiteCards } from "./today";

/** How the pages of a site differ, apart from their layout. */
export interface SiteOptions {
  cardsOf(things: readonly Thing[]): SiteCards;
  /** What the pop-up of a thing may offer, in order. */
  parametersArray(thing: Thing): string[];
  generatorPanel: PanelOptions;
  hasRemoteControl: boolean;
  /** The tile of the power is marked from the start. */
  marksFirstKpi?: boolean;
  /** A day without any energy reads "NA". */
  hidesZeroEnergy?: boolean;
}

/** What a page lays out. */
export interface Site {
  live: LiveList;
  cards: SiteCards;
  /** Stands above the cards while some of their figures can't be renewed. */
  notice: ReactNode;
  meterCard(meter: Meter): ReactNode;
  temperatureCard(thing: Thing): ReactNode;
  generatorCard(thing: Thing, isFound?: boolean): ReactNode;
}

export const generatorPanel: PanelOptions = {
  level: "smoothed",
  estimate: "always",
  lastRun: ["rnhr", "fuel_consumption", "enrg", "load_percentage"],
  hasServiceSchedule: true,
};

/** The things of these categories, one category after the other. */
export const thingsOf = (things: readonly Thing[], ...categories: number[]) =>
  categories.flatMap((category) => things.filter((thing) => thing.category === category));
