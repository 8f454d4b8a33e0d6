import { answerWith } from "@/data/backyard/answerWith";
import { reportWorkbook } from "./reportWorkbook";

answerWith(reportWorkbook);
