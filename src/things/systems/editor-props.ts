import type { Catalogue } from "../shared/catalogue";
import type { DeviceSetup, DeviceSystem } from "../shared/configurations";
import type { FetchedTemplate } from "../shared/systems";
import type { SystemSource } from "./SystemSource";

export type SetupChange = (setup: DeviceSetup) => DeviceSetup;

export interface SystemEditorProps {
  setup: DeviceSetup;
  /** Apply it to the setup as it stands then: a template arrives after a wait. Further fields of a setup stay. */
  onChange(change: SetupChange): void;
  catalogue: Catalogue;
  edit_mode: boolean;
  category: number | undefined;
  deviceType?: number;
  templates: readonly { id: number; name: string }[];
  protocols: readonly { id: number; name: string }[];
  /** Keeps what it has fetched, also while the editor is closed. */
  source: SystemSource;
  /** False leaves interface, protocol and settings as the template has them. */
  mayModify?: boolean;
  /** What a chosen template brings: its parameters, by priority, or the values of the three forms. */
  templateFills?: "parameters" | "forms";
  withoutParameters?: boolean;
  withFuelSensor?: boolean;
  /** What else a chosen template changes: it may name a fuel sensor type. */
  onTemplate?(setup: DeviceSetup, template: FetchedTemplate): DeviceSetup;
}

/** What each section gets: the editor's props and the system in view. */
export interface SectionProps extends SystemEditorProps {
  mayModify: boolean;
  number: string;
  system: DeviceSystem;
}
