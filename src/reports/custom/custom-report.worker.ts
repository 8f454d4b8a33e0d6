/*
 * Runs customReportJob in the worker that makeCustomReport starts for each order.
 */
import { answerWith } from "@/data/backyard/answer-with";
import { customReportJob } from "./custom-report-job";

answerWith(customReportJob);
