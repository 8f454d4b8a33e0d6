import { answerWith } from "@/data/backyard/answerWith";
import { reportPdf } from "./reportPdf";

answerWith(reportPdf);
