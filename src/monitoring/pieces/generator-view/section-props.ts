import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import type { Clock } from "./clock";
import type { Units } from "./run-figures";

/** What the sections of a machine's view are given. Each loads what it shows, and may fail alone. */
export interface SectionProps {
  page: PageProps;
  thing: Thing;
  units: Units;
  clock: Clock;
  /** Brings what the machine says. */
  socket: PlatformSocket;
}
