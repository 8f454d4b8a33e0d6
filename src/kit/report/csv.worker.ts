import { answerWith } from "@/data/backyard/answer-with";
import { reportCsv } from "./report-csv";

answerWith(reportCsv);
