import { answerWith } from "@/data/backyard/answer-with";
import { reportWorkbook } from "./report-workbook";

answerWith(reportWorkbook);
