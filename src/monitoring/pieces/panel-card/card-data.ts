import type { LastFault } from "@/data/generator-figures";
import type { CommandStatus, ThingCommand } from "@/data/records";
import type { Outcome } from "@/data/requests/outcome";

export interface CardFigure {
  key: string;
  name: string;
  value: string;
  /** What it was before, where a page compares. */
  note?: string;
}

export interface CardTrip {
  heading: string;
  date?: string;
  paramDetails?: CardFigure[];
  /** The last run is still being asked for. */
  tripLoad?: boolean;
}

/** Everything that the card of one machine shows, as texts and states: the card computes nothing. */
export interface PanelCardData {
  panelId: number;
  /** Name, and when it last sent data. */
  thingValue: { thing_name: string; date: string };
  /** "(125 KVA)" or empty. */
  kva: string;
  category: number;
  lat?: number;
  lng?: number;
  client_id?: number;

  dgStatus: string;
  runningStatus: string;
  commandStatus?: Partial<Record<ThingCommand, CommandStatus>>;
  dg_lock_status: string;
  isControlEnabled: boolean;
  isThingMechanicalDG: boolean;
  is_moving: boolean;

  tankData: { tank_level?: number; tank_capacity?: number | string };
  tankFigures: CardFigure[];
  lastFuelFilledTime: string;
  /** Empty for a fuel tank. */
  lifetimeRunhour: string;
  parameterValues: CardFigure[];
  maintenance_on?: string;
  /** Absent while it is asked for. */
  last_fault_data?: Outcome<LastFault>;
  lastTripDetails?: CardTrip;

  fuelTankThing: boolean;
  /** "1" while a fuel tank is connected. */
  fuel_tank_status?: string;
}
