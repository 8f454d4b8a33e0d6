import { answerWith } from "@/data/backyard/answer-with";
import { type PackedReport, unpack } from "./packing";
import { reportCsv } from "./report-csv";

export const csvJob = (packed: PackedReport) => reportCsv(unpack(packed));

answerWith(csvJob);
