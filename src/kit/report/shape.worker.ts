import { answerWith } from "@/data/backyard/answer-with";
import { shapeReport } from "./shape-report";

answerWith(shapeReport);
