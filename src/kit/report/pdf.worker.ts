import { answerWith } from "@/data/backyard/answer-with";
import { reportPdf } from "./report-pdf";

answerWith(reportPdf);
