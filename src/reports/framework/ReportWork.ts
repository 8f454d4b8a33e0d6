import { Backyard } from "@/data/backyard/Backyard";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { ReportDescriptor } from "@/kit/report/description";
import { Ask } from "./Ask";
import type { Context, Section } from "./builder";
import type { ReportDefinition, ReportProps } from "./definition";
import { type JobInput, type ReportJob, type SectionsInput, sectionsOf } from "./job";
import { formatsOf, lookOf, type ReportFile } from "./report-file";
import { mergeParamConfig } from "./switches";

/** What the platform answered for some things. */
export type Loaded = Omit<SectionsInput, "config">;

/** The steps of a report that need no screen. Each rejects when it fails. */
export class ReportWork {
  private readonly jobs = new Set<Backyard<ReportJob>>();

  constructor(
    private readonly definition: ReportDefinition,
    private readonly page: () => ReportProps,
  ) {}

  async load(ids: ClientApplication, things: Thing[], context: Context): Promise<Loaded> {
    const thing_ids = things.map(({ id }) => id);
    const data = await this.definition.load(new Ask(ids, thing_ids, context.range), things, context);
    return { data, things, context };
  }

  /** One thing is built sooner than a worker starts. */
  async sections(loaded: Loaded): Promise<Section[]> {
    if (loaded.things.length > 1) return (await this.onWorker(loaded)) as Section[];
    return sectionsOf(this.definition.builder, { ...loaded, config: this.config() });
  }

  /** `name` is the one that a host asked for. */
  async file(loaded: Loaded, name?: string): Promise<ReportFile> {
    const { texts, file: options = {} } = this.definition;
    const { write, periodLine, header: _header, ...layout } = options;
    const context = { ...loaded.context, isFile: true };
    const file_name = name || (typeof texts.fileName === "string" ? texts.fileName : texts.fileName(context));
    if (write) {
      const blob = await write(await this.sections({ ...loaded, context }), context, this.page());
      return { blob, name: `${file_name}.${formatsOf(this.definition)[0]}` };
    }
    const file = { ...layout, title: texts.fileTitle, period: periodLine?.(context), file_name };
    const description = (await this.onWorker({ ...loaded, context, file })) as ReportDescriptor;
    return { description, look: lookOf(this.definition, this.page()) };
  }

  close() {
    for (const job of this.jobs) job.terminate();
  }

  private config() {
    const { configName } = this.definition;
    return configName && mergeParamConfig(this.page(), configName);
  }

  private async onWorker(input: Omit<JobInput, "name" | "config">) {
    const { builder } = this.definition;
    const job = new Backyard<ReportJob>(this.definition.worker(), {
      ...input,
      name: builder.name,
      config: this.config(),
    });
    this.jobs.add(job);
    return job.answer.finally(() => this.jobs.delete(job));
  }
}
