import { answerWith } from "@/data/backyard/answer-with";
import type { Thing } from "@/data/records";
import type { ReportDescriptor } from "@/kit/report/description";
import type { Context, ReportBuilder, Section } from "./builder";
import { describeFile, type FileSettings } from "./file-blocks";
import { type ReportConfig, withSwitches } from "./switches";

export interface SectionsInput<Data = unknown> {
  data: Data;
  things: Thing[];
  context: Context;
  config?: ReportConfig;
}

export const sectionsOf = <Data>(builder: ReportBuilder<Data>, input: SectionsInput<Data>): Section[] =>
  builder
    .build(input.data, input.things, input.context)
    .map((section) => withSwitches(section, input.config));

export interface JobInput extends SectionsInput {
  /** Of the builder. */
  name: string;
  /** With them the answer is the file's description, else the sections. */
  file?: FileSettings;
}

export type ReportJob = (input: JobInput) => Section[] | ReportDescriptor;

/** Makes the calling file the worker of a folder's reports. */
export function answerWithReports(builders: ReportBuilder<unknown>[]) {
  const job: ReportJob = (input) => {
    const builder = builders.find(({ name }) => name === input.name);
    if (!builder) throw new Error(`This worker doesn't know the report "${input.name}".`);
    const sections = sectionsOf(builder, input);
    return input.file ? describeFile(builder, sections, input.context, input.file) : sections;
  };
  answerWith(job);
}
