import type { ComponentType } from "react";
import type { PageProps } from "@/data/access";
import type { HubProps } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { ChosenPeriod } from "@/data/time";
import type { DownloadRequest } from "@/kit/report/headless";
import type { ReportFormat, ReportLook } from "@/kit/report/write-report";
import type { Ask } from "./Ask";
import type { Context, ReportBuilder, Section } from "./builder";
import type { FileLayout } from "./file-blocks";
import type { OwnPeriod, Period } from "./period";
import type { ConfigName } from "./switches";

export type ReportProps = PageProps & HubProps;

/** What a report covers. */
export interface Selection<Choice = unknown> {
  /** A named one is counted for each load. */
  range: ChosenPeriod;
  /** In the order of the tabs. */
  ids: number[];
  /** What a report's own chooser adds. */
  choice: Choice;
}

export interface ChooserProps<Choice = unknown> {
  isOpen: boolean;
  /** All that can be chosen. */
  things: Thing[];
  selection: Selection<Choice>;
  period: Period;
  onApply(selection: Selection<Choice>): void;
  onCancel(): void;
}

export interface BodyProps<Part extends Section = Section, Choice = unknown> {
  /** That of the open tab; without tabs the first. */
  section: Part;
  sections: Part[];
  context: Context<Choice>;
  texts: ReportTexts;
  page: ReportProps;
}

export interface ReportTexts {
  /** A function gets the window's width. */
  header: string | ((width: number) => string);
  /** Of the window, while the report is open. */
  documentTitle?: string;
  /** "Daily" of "… your Daily report."; a report of one format has no such question. */
  dialog?: string;
  /** In the title band; the client's name follows. */
  fileTitle: string;
  /** Without its ending. */
  fileName: string | ((context: Context) => string);
  /** For a host program that names none, where `fileName` has the time in it: that can't be foretold. */
  hostFileName?: string;
  /** Without it the report cannot be scheduled. */
  scheduleType?: string;
  /** The headings on screen: "Summary" and "Detailed Data" unless said; "" for none. */
  summary?: string;
  details?: string;
  /** Above the charts, where they are no part of the summary. */
  charts?: string;
  /** On screen, in place of a summary without items. */
  noSummary?: string;
  /** On screen, in a table without rows. */
  noRows?: string;
}

export interface FileOptions<Part extends Section> extends FileLayout {
  /** All three unless said; a printed report is a PDF. */
  formats?: ReportFormat[];
  isPortrait?: boolean;
  /** The title band's second line (none when empty), in place of "From: … to …" or, printed, "Duration: … to …". */
  periodLine?(context: Context): string;
  /** Above the first page of a PDF. */
  header?(page: ReportProps): ReportLook["header"];
  /** False for a printed report without the client's name. */
  namesClient?: boolean;
  /** For a file that is no report description. It has the first of `formats`. */
  write?(sections: Part[], context: Context, page: ReportProps): Promise<Blob>;
}

/** How a report takes the input of a host program, besides its things, period, format and name. */
export interface HostOptions<Choice> {
  choice?(input: DownloadRequest, things: Thing[]): Choice;
  /** For a host that says whose things are meant. */
  client?(input: DownloadRequest): Partial<ClientApplication>;
}

export interface ReportDefinition<Data = unknown, Choice = unknown, Part extends Section = Section> {
  /** Of the root element. */
  id: string;
  texts: ReportTexts;
  /** The page that the back arrow leads to: "reports" unless said. */
  landing?(page: ReportProps): string;

  /** Without them, things of any category. */
  categories?: number[];
  /** A finer rule; `named` is the id in the address. */
  keeps?(thing: Thing, named: number | undefined): boolean;
  /** In place of the client's list, such as a partner's. */
  things?(ids: ClientApplication, page: ReportProps): Promise<Thing[]>;
  /** The things come with the name of their make in place of its number. */
  namesMakes?: boolean;
  /**
   * What is selected at first. "few" (unless said): the thing in the address, else all, but of a
   * long list none, and the chooser opens. "named-or-all": all, also of a long list.
   * "all": whatever the address or a host says.
   */
  selects?: "few" | "named-or-all" | "all";
  /** A file holds what the screen shows; else all is asked for again, as always for a host. */
  isFileOfScreen?: true;
  /** Of the things, on screen and in files. Unless said: on screen as chosen, in a file as listed. */
  order?: "asChosen" | "byId";
  /**
   * "one" (unless said): a tab for each thing, loaded when it is opened. "each": one load, and a
   * tab for each section. "all": one load, without tabs, and the things are asked for again with
   * it. "nothing": the file is written on opening.
   */
  shows?: "one" | "each" | "all" | "nothing";
  /** Counts the things that there are, once for each visit. Where there are none it says so in figures. */
  isCensus?: true;
  /** The first tab sums up the others: a new period leads back to it. */
  beginsWithSummary?: true;

  /** 31 days unless said. */
  period?: OwnPeriod;
  /** Times are on the user's clock; else always in 24 hours. */
  followsClock?: boolean;
  /** Behind "Customize": `ReportFilterDrawer` unless said. */
  chooser?: ComponentType<ChooserProps<Choice>> | false;
  /** What the chooser starts with, for the things that are selected at first. */
  firstChoice?(things: Thing[]): Choice;
  /** The customer's switches for columns and summary. */
  configName?: ConfigName;
  /** Offers to leave out the days without run time: `context.onlyRunDays`. */
  hasRunSwitch?: boolean;
  /** False where no host may have the file written. */
  host?: HostOptions<Choice> | false;

  /** Sends its requests side by side, and only for the keys that the builder reads. */
  load(ask: Ask, things: Thing[], context: Context<Choice>): Promise<Data>;
  builder: ReportBuilder<Data, NoInfer<Choice>, Part>;
  /** Starts the worker that knows the builder. */
  worker(): Worker;
  /** A screen of another layout. */
  Body?: ComponentType<BodyProps<NoInfer<Part>, NoInfer<Choice>>>;
  file?: FileOptions<Part>;
}
