import { answerWith } from "@/data/backyard/answer-with";
import { predefinedReportJob } from "./predefined-report-job";

answerWith(predefinedReportJob);
