import { answerWith } from "@/data/backyard/answerWith";
import { reportCsv } from "./reportCsv";

answerWith(reportCsv);
